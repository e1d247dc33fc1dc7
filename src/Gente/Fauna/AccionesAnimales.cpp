#include "Gente/Fauna/AccionesAnimales.h"

#include "Cosas/Armas/ComporObjetosMision.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr FilaActuar kLlevarCanelo{.accion = {.id = IdAccion::LlevarCanelo},
                                   .gestos = FilaActuar::De(ANIM_COGER, ANIM_COGER_EN_TIERRA)};

Bicho* CaneloDe(const Bicho& portador) {
  Bicho* perro = RosterAliados::GetBicho(Rol::Canelo);
  return perro && perro->GetPortador() == &portador ? perro : nullptr;
}

}  // namespace

// --- Gestures ---

void AccionGesto::Gesticula(IdAnimacion dePie, IdAnimacion agachado) {
  compor->PararMovimiento();
  compor->LanzarAnimacion(compor->GetAgachado() == Postura::Agachado ? agachado : dePie);
  Entra(Fase::Actuando);
}

void AccionGesto::Actualizar() {
  if (fase == Fase::Actuando) {
    if (!TocaEfecto()) {
      ++ticks;
      return;
    }
    Entra(Fase::Saliendo);
    HazEfecto();
  } else if (!compor->GetAnimacion().EnMarcha()) {
    Deshace();
    Acaba();
  }
}

void AccionGesto::Deshace() { compor->PararAnimacion(); }

void AUSilbato::HazEfecto() {
  LanzaSonidoFisico(TipoSonido::SILB, Actor(), 1, CategoriaSonidoDe(Actor()));
  const Bicho* silbato = Actor().BuscaObjetoDeTipo(TipoBicho::SILBATO);
  const auto* datos = silbato ? silbato->Datos<DatosSilbato>() : nullptr;
  Bicho *canelo = RosterAliados::GetBicho(Rol::Canelo),
        *suyo = datos ? mundo->BuscaBichoPorToken(datos->perro) : nullptr;
  if (canelo && !canelo->GetPortador()) canelo->Mensaje(CodigoMensaje::SILBIDO, Actor());
  if (suyo && suyo != canelo) suyo->Mensaje(CodigoMensaje::SILBIDO, Actor());
}

Bicho* AUUsarComidaPeces::Comida() const { return Actor().BuscaObjetoDeTipo(TipoBicho::COMIDA_PECES); }

void AUUsarComidaPeces::Empieza() {
  if (Objetivo() && Comida()) Gesticula(ANIM_LANZAR_OBJETO, ANIM_LANZAR_OBJETO_EN_TIERRA);
}

void AUUsarComidaPeces::HazEfecto() {
  Bicho *banco = Objetivo(), *comida = Comida();
  if (!banco || !comida) return;
  banco->Mensaje(CodigoMensaje::COMIDA_PECES, Actor());
  comida->Mensaje(CodigoMensaje::USA_COMIDA_PECES, Actor());
}

// --- Carrying the dog ---

AULlevarCanelo::AULlevarCanelo() : AccionActuar(kLlevarCanelo) {}

void AULlevarCanelo::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (CaneloDe(Actor()))
    estado.Aprende(Habilidad::Perro);
  else if (Actor().objetosLlevados)
    estado.clasesRecogibles |= kRecogidaPerro;
}

void AULlevarCanelo::Empieza() {
  if (orden.verbo == VerboOrden::COGE_A_CANELO) {
    if (Objetivo() && (Objetivo()->clasesRecogida & kRecogidaPerro) && Actor().objetosLlevados)
      AccionActuar::Empieza();
  } else if (Bicho* perro = CaneloDe(Actor())) {
    compor->PararMovimiento();
    EmpiezaGesto(*perro);
  }
}

// The order to put it down names no entity.
void AULlevarCanelo::Actualizar() {
  if (orden.verbo == VerboOrden::COGE_A_CANELO || fase != Fase::Actuando) return AccionActuar::Actualizar();
  if (!TocaEfecto()) {
    ++ticks;
    return;
  }
  Entra(Fase::Saliendo);
  SueltaACanelo(Actor());
}

IdAnimacion AULlevarCanelo::Gesto(const Bicho& perro) const {
  if (orden.verbo == VerboOrden::COGE_A_CANELO) return AccionActuar::Gesto(perro);
  return compor->GetAgachado() == Postura::Agachado ? ANIM_SOLTAR_EN_TIERRA : ANIM_SOLTAR;
}

void AULlevarCanelo::HazEfecto(Bicho& perro) {
  if (!Actor().objetosLlevados->Coge(perro)) return;
  if (auto* suyo = UsuarioDe(perro); suyo && suyo->GetAccionEnCurso())
    suyo->GetAccionEnCurso()->Terminar(MotivoFin::OtroMensaje);
  perro.Mensaje(CodigoMensaje::RECOGIDO, Actor());
  Actor().MuestraNodoModelo("canelo");
}

void SueltaACanelo(Bicho& portador) {
  Bicho* perro = CaneloDe(portador);
  const Bicho& junto = portador.GetTransporte() ? *portador.GetTransporte() : portador;
  if (!perro || !junto.GetSector() || junto.GetSector()->suelo == TipoSuelo::Submarino) return;
  const PosicionMundo sitio = BuscaPosLibreJuntoABicho(junto, *perro).value_or(junto.GetLugar());
  if (!portador.objetosLlevados->Suelta(*perro, sitio)) return;
  if (perro->motor) perro->MueveA(sitio, perro->GetAngulo(), false);
  perro->Mensaje(CodigoMensaje::SOLTADO, portador);
  portador.OcultaNodoModelo("canelo");
}

// --- Noises ---

AULadrarDistraer::AULadrarDistraer()
    : AccionReclamo({.id = IdAccion::LadrarDistraer,
                     .ruido = TipoRuido::CANE,
                     .gesto = {ANIM_LADRAR_SENTADO, ANIM_LADRAR_SENTADO}}) {}

AUTocarFlauta::AUTocarFlauta()
    : AccionReclamo({.id = IdAccion::TocarFlauta,
                     .ruido = TipoRuido::ROBL,
                     .gesto = {ANIM_TOCAR_TROMPETILLA, ANIM_TOCAR_TROMPETILLA_EN_TIERRA},
                     .antes = {ANIM_SACAR_TROMPETILLA, ANIM_SACAR_TROMPETILLA_EN_TIERRA},
                     .despues = {ANIM_GUARDAR_TROMPETILLA, ANIM_GUARDAR_TROMPETILLA_EN_TIERRA}}) {}

void AccionReclamo::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  ruido.Serializa(flujo);
}

void AccionReclamo::Haz(const std::array<IdAnimacion, 2>& gestos, Fase nueva) {
  compor->PararAnimacion();
  compor->LanzarAnimacion(gestos[compor->GetAgachado() == Postura::Agachado]);
  Entra(nueva);
}

void AccionReclamo::Empieza() {
  compor->PararMovimiento();
  if (SeRepite())
    Haz(reclamo.antes, Fase::Esperando);
  else
    Entra(Fase::Esperando);
}

void AccionReclamo::Actualizar() {
  if (compor->GetAnimacion().EnMarcha()) return;
  if (fase == Fase::Saliendo || (fase == Fase::Mantenida && !SeRepite()))
    return AccionFases::Terminar(MotivoFin::OtraOrden);
  if (!ruido) IniciaRuidoYSonidoContinuos(reclamo.ruido, ruido, Actor().GetLugar(), &Actor());
  Haz(reclamo.gesto, Fase::Mantenida);
}

bool AccionReclamo::ProcesarOrden(const Orden& nueva) {
  if (nueva.verbo == VerboOrden::DEJA_DE_IR) {
    Terminar(MotivoFin::OtraOrden);
    return true;
  }
  return TablaVerboAccion(nueva.verbo) == reclamo.id && fase != Fase::Saliendo;
}

// Unless he is in a hurry he puts it away first, and the next order waits.
void AccionReclamo::Terminar(MotivoFin motivo) {
  if (motivo != MotivoFin::OtraOrden || !SeRepite() || !EstaEnCurso()) return AccionFases::Terminar(motivo);
  TerminaRuidoYSonidoContinuos(ruido);
  if (fase != Fase::Saliendo) Haz(reclamo.despues, Fase::Saliendo);
}

void AccionReclamo::Deshace() {
  TerminaRuidoYSonidoContinuos(ruido);
  compor->PararAnimacion();
}

void AccionReclamo::Desvincular() {
  if (ruido) TerminaRuidoYSonidoContinuos(ruido);
  AccionFases::Desvincular();
}
