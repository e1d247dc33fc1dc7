#include "Gente/Acciones/AccionesAndar.h"

#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/Transitabilidad.h"

// --- Going to a point ---

void AccionAndar::Empieza() {
  if (Punto())
    EntraSi(VeHacia(*compor, *Punto(), orden.modificador), Fase::Yendo);
  else if (orden.verbo == VerboOrden::USA_TRANSFER_ACUATICO)
    EntraSi(Objetivo() && compor->UsarTransfer(*Objetivo(), orden.modificador), Fase::Yendo);
  else
    compor->DetenerMovimiento();
}

std::optional<PosicionMundo> PisableJuntoA(const ComporUsuario& compor, const PosicionMundo& punto,
                                           bool deprisa) {
  const PeticionCamino como = compor.MarchaHacia(punto.sector, deprisa).camino;
  return CorrigePosicionEnSectorPisable(punto, *compor.Dueno(), como.movilidad, como.flags);
}

bool VeHacia(ComporUsuario& compor, const PosicionMundo& punto, bool deprisa) {
  if (!punto.sector) return false;
  if (compor.IrAPos(punto, deprisa)) return true;
  const auto cerca = PisableJuntoA(compor, punto, deprisa);
  return (cerca && *cerca != punto && compor.IrAPos(*cerca, deprisa)) ||
         compor.AcercarseAPos(cerca.value_or(punto), deprisa);
}

// From one walk into the next without stopping; a click on where it can't go leaves it on its way.
bool AccionAndar::ProcesarOrden(const Orden& nueva) {
  const bool suya = TablaVerboAccion(nueva.verbo) == GetIdAccion();
  // Any other may be one that he doesn't carry out, and then he still goes on once the vehicle has passed.
  if (fase == Fase::Esperando && (suya || nueva.verbo == VerboOrden::DEJA_DE_IR)) Entra(Fase::Yendo);
  if (!suya) return AccionFases::ProcesarOrden(nueva);
  const Orden anterior = orden;
  const bool iba = fase == Fase::Yendo;
  Inicia(nueva);
  if (EstaEnCurso() || !iba || !Punto()) return true;
  compor->PararAnimacion();
  Arranca(anterior);
  return true;
}

bool AccionAndar::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::AVISO_ATROPELLO) return AccionFases::RecibeMensaje(codigo, parametro);
  const auto* const refugio = parametro.Como<PosicionMundo>();
  const bool seAparta =
      fase == Fase::Esperando && compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
  if (!refugio || !Punto() || (fase != Fase::Yendo && fase != Fase::Esperando) || seAparta) return true;
  if (compor->Apartarse(*refugio))
    Entra(Fase::Esperando);
  else if (fase == Fase::Esperando)  // he would be run over where he waits
    EntraSi(VeHacia(*compor, *Punto(), orden.modificador), Fase::Yendo);
  return true;
}

void AccionAndar::Actualizar() {
  constexpr int kHastaQuePase = 15;
  const EstadoMovimiento como = compor->GetEstadoMovimiento();
  if (como == EstadoMovimiento::EnMarcha) return;
  if (fase == Fase::Esperando && Punto()) {
    if (++ticks > kHastaQuePase) EntraSi(VeHacia(*compor, *Punto(), orden.modificador), Fase::Yendo);
    return;
  }
  // A door that was shut meanwhile has ended his way: asked anew, he opens it. Or one that he has opened
  // covers the place with its leaf: then he goes beside that.
  const bool cortado = como == EstadoMovimiento::Fallido && Punto() && PrimeraVez();
  if (cortado && VeHacia(*compor, *Punto(), orden.modificador)) return;
  Acaba();
  AvisaVentanaCruzada(orden, Actor(), como);
}

void AvisaVentanaCruzada(const Orden& orden, Bicho& quien, EstadoMovimiento como) {
  const bool cruza =
      orden.verbo == VerboOrden::USA_TRANSFER_ACUATICO || orden.verbo == VerboOrden::USA_TRANSFER_SUMERGIDO;
  if (!cruza || como != EstadoMovimiento::Completado) return;
  if (Bicho* paso = std::get<operandos::Objetivo>(orden.operandos).bicho;
      paso && paso->tipo == TipoBicho::VENTANA)
    paso->Mensaje(CodigoMensaje::USA_TRANSFER, quien);
}

bool SigueLaPalanca(ComporUsuario& compor, const Orden& orden) {
  const Bicho& bicho = *compor.Dueno();
  MotorPeaton* const peaton = PeatonDe(bicho);
  if (orden.verbo != VerboOrden::AVANZA_SEGUN_PAD || !peaton) return false;
  if (compor.GetEstadoMovimiento() == EstadoMovimiento::EnMarcha) compor.PararMovimiento();
  const bool corre = compor.PuedeCorrer() && orden.modificador;
  peaton->AndaConControl(static_cast<Angulo>(std::get<operandos::Entero>(orden.operandos).valor),
                         compor.VelocidadPostura(corre), corre);
  return true;
}

AUGoTo::AUGoTo() : AccionAndar({IdAccion::GoTo}) {}

void AUGoTo::Empieza() {
  if (orden.verbo == VerboOrden::GIRA_HACIA_POSICION && Punto()) {
    compor->PararMovimiento();
    return EntraSi(compor->GirarHaciaPos(Punto()->punto), Fase::Girando);
  }
  if (orden.verbo != VerboOrden::AVANZA_SEGUN_PAD)
    AccionAndar::Empieza();
  else if (SigueLaPalanca(*compor, orden))
    Entra(Fase::Mantenida);
}

void AUGoTo::Actualizar() {
  if (fase != Fase::Mantenida)
    AccionAndar::Actualizar();
  else if (!PrimeraVez())
    Acaba();
}

void AUGoTo::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (fase == Fase::Mantenida) estado.accion |= EstadoPersonaje::kMoviendose;
}

AUNadar::AUNadar() : AccionAndar({.id = IdAccion::Nadar, .capacidades = EstadoPersonaje::kNada}) {}

// A single click brings him out crawling, a double one on his feet; the dog stays as it is.
void AUNadar::Empieza() {
  AccionAndar::Empieza();
  if (EstaEnCurso() && !compor->EsElPerro() && orden.verbo == VerboOrden::SAL_DEL_AGUA_EN_PUNTO)
    Actor().estado = orden.modificador ? Actor().estado & ~Bicho::kTumbado : Actor().estado | Bicho::kTumbado;
}

// --- Back to the master ---

AUVolverDueno::AUVolverDueno() : AccionFases({.id = IdAccion::VolverDueno, .persistente = true}) {}

void AUVolverDueno::IniciaPorMensaje(CodigoMensaje, ParametroMensaje parametro) {
  Inicia({VerboOrden::VUELVE_CON_DUENO, true, 0, operandos::Objetivo{parametro.Como<Bicho>()}});
}

bool AUVolverDueno::EstaCerca(const Bicho& amo) const {
  constexpr float kDistancia = 60;
  return amo.GetEscenario() == Actor().GetEscenario() &&
         LongitudCuadrada(amo.GetPosicion() - Actor().GetPosicion()) <= kDistancia * kDistancia;
}

void AUVolverDueno::Empieza() {
  Bicho* amo = Objetivo();
  EntraSi(amo && !EstaCerca(*amo) && compor->IrAPuntoManejo(*amo, true), Fase::Yendo);
}

void AUVolverDueno::Actualizar() {
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) return Acaba();
  if (Objetivo() && EstaCerca(*Objetivo())) Terminar(MotivoFin::OtraOrden);
}

void AUVolverDueno::ActualizaEstadoDueno(EstadoPersonaje& estado) const { estado.dueno = compor->GetAmo(); }

// --- Down and up ---

AUCambiarPostura::AUCambiarPostura() : AccionFases({.id = IdAccion::CambiarPostura, .persistente = true}) {}

void AUCambiarPostura::Empieza() { Cambia(orden.verbo, compor->GetAgachado()); }

void AUCambiarPostura::Cambia(VerboOrden verbo, Postura desde) {
  const bool abajo =
      verbo == VerboOrden::AGACHATE || (verbo == VerboOrden::AGACHA_LEVANTA && desde == Postura::Normal);
  pedida = abajo ? Postura::Agachado : Postura::Normal;
  EntraSi(compor->CambiarPostura(pedida), Fase::Actuando);
}

// The movement manager lets the change under way end before it begins the next.
bool AUCambiarPostura::ProcesarOrden(const Orden& nueva) {
  if (TablaVerboAccion(nueva.verbo) != GetIdAccion()) return AccionFases::ProcesarOrden(nueva);
  orden = nueva;
  Cambia(nueva.verbo, pedida);
  return true;
}

void AUCambiarPostura::Actualizar() {
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) Acaba();
}

void AUCambiarPostura::Terminar(MotivoFin motivo) {
  if (motivo != MotivoFin::OtraOrden) AccionFases::Terminar(motivo);
}

void AUCambiarPostura::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  SerializaIndice(flujo, pedida, Postura::Agachado, "a posture");
}
