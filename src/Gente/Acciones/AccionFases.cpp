#include "Gente/Acciones/AccionFases.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"

bool AccionFases::Preparar(const ElementoNotacion&) { return preparada = true; }

void AccionFases::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(preparada);
  if (!preparada) return;
  SerializaIndice(flujo, fase, Fase::Saliendo, "a phase of an action");
  flujo.Campo(ticks);
  ::Serializa(flujo, orden);
}

void AccionFases::Inicia(const Orden& nueva) {
  Arranca(nueva);
  if (EstaEnCurso())
    Responde(Actor(), nueva,
             nueva.verbo == VerboOrden::VETE_A_PUNTO ? TipoVoz::Movimiento : TipoVoz::Empezar);
  else
    compor->SeNiega(nueva);
}

void AccionFases::HazAlMomento(const Orden& nueva) {
  const Orden anterior = std::exchange(orden, nueva);
  const Fase suya = fase;
  const int32_t cuenta = ticks;
  Empieza();
  orden = anterior;
  fase = suya;
  ticks = cuenta;
}

void AccionFases::Arranca(const Orden& nueva) {
  orden = nueva;
  Acaba();
  Empieza();
}

void AccionFases::DaParte(bool sinCamino) const {
  if (sinCamino)
    compor->SeNiega(orden);
  else if (ultima == Fase::Saliendo)
    Responde(Actor(), orden, TipoVoz::OrdenCumplida);
}

bool AccionFases::ProcesarOrden(const Orden& nueva) {
  if (nueva.verbo == VerboOrden::DEJA_DE_IR) {
    if (fase == Fase::Yendo || fase == Fase::Girando) {
      compor->DetenerMovimiento();
      Deshace();
      Acaba();
    }
    return true;
  }
  if (TablaVerboAccion(nueva.verbo) != fila.id || !EsInterrumpible()) return false;
  if (fase == Fase::Saliendo && nueva.modificador && MismoEncargo(orden, nueva)) return true;
  Terminar(MotivoFin::OtraOrden);
  Inicia(nueva);
  return true;
}

bool AccionFases::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = codigo == CodigoMensaje::IMPACTO ? parametro.Como<const Golpe>() : nullptr;
  if (golpe) compor->AplicarImpacto(*golpe);
  return golpe != nullptr;
}

void AccionFases::Terminar(MotivoFin) {
  if (!EstaEnCurso()) return;
  compor->PararMovimiento();
  Deshace();
  Acaba();
}

void AccionFases::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  estado.clasesUsables |= fila.clasesUsables;
  estado.clasesRecogibles |= fila.clasesRecogibles;
  estado.capacidades |= fila.capacidades;
  estado.accion2 |= fila.accion2;
}

void AccionFases::Entra(Fase nueva) {
  if (nueva == Fase::Ninguna && fase != nueva) ultima = fase;
  fase = nueva;
  ticks = 0;
}

// But nobody is to stay beside another bomb that ticks.
void AccionFases::OlvidaLoSiguiente() {
  if (!BombaQueCorreJuntoA(Actor())) compor->SacaPendiente();
}

bool AccionFases::SeSenala(VerboOrden verbo) {
  // By then the pointer is elsewhere, or the button that he was to fire by has been let go.
  if (verbo == VerboOrden::APUNTA_A_DIRECCION || verbo == VerboOrden::DISPARA_LANZALLAMAS) return false;
  using enum TipoOperandos;
  constexpr TipoOperandos kSenalan[] = {Punto, Bicho,      SaltoValla, Borde,
                                        Trepa, TrepaCable, TrepaValla, DosPuntos};
  return std::ranges::count(kSenalan, BuscaVerbo(verbo)->operandos) > 0;
}

bool AccionFases::TocaEfecto() const {
  constexpr int32_t kTicksSinGesto = 12;  // so that nothing is instant for whoever lacks the animation
  const TemporizadorEventoAnimacion& gesto = compor->GetAnimacion();
  if (!gesto.EnMarcha()) return ticks >= kTicksSinGesto;
  return gesto.TieneEvento() ? gesto.EsFrameEvento() : ticks >= gesto.GetNumFrames() / 2;
}

Bicho& AccionFases::Actor() const { return *compor->Dueno(); }

Bicho* AccionFases::Objetivo() const {
  const auto* operandos = std::get_if<operandos::Objetivo>(&orden.operandos);
  return operandos ? operandos->bicho.Get() : nullptr;
}

const PosicionMundo* AccionFases::Punto() const {
  const auto* operandos = std::get_if<operandos::Punto>(&orden.operandos);
  return operandos ? &operandos->punto : nullptr;
}

Bicho* AccionFases::DuenoDelDoble() const {
  const auto* doble = std::get_if<operandos::Dummy>(&orden.operandos);
  return doble && doble->dueno && doble->dueno->dummy ? doble->dueno.Get() : nullptr;
}

const PosicionMundo* AccionFases::LugarApuntado() const {
  if (const Bicho* asomado = DuenoDelDoble()) return &asomado->dummy->GetLugar();
  return Objetivo() ? &Objetivo()->GetLugar() : Punto();
}
