#include "Gente/Criaturas/GestorMovimiento.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Programa = ProgramaMovimiento;

// What a step waits for decides how it is broken off.
enum class Espera { Nada, Accion, Arma, Motor, Postura, Camino, Aproximacion };

Espera EsperaDe(PasoMovimiento paso) {
  using enum PasoMovimiento;
  switch (paso) {
    case Nula:
    case EsperaSecTr:
    case EsperaTiempo:
    case Cumple: return Espera::Nada;
    case EsperaDisparador: return Espera::Arma;
    case EsperaMotor:
    case EsperaFSTChungo: return Espera::Motor;
    case EsperaPostura:
    case EsperaPosturaSF: return Espera::Postura;
    case PegateACulo:
    case EsperaPathTool:
    case EsperaPathToolParaSiVesDestino:
    case EsperaFrenadaPT: return Espera::Camino;
    case EsperaLlegaATr:
    case EsperaPuntoManejo:
    case EsperaFrenadaPM: return Espera::Aproximacion;
    default: return Espera::Accion;
  }
}

constexpr bool MueveAlMotor(Espera espera) { return espera >= Espera::Motor; }

Marcha SinOpcion(Marcha marcha) {
  marcha.camino.opcionMotor = false;
  return marcha;
}

}  // namespace

void GestorMovimiento::AsignarDueno(Bicho& b) {
  bicho = &b;
  camino.AsignaBicho(b);
}

void GestorMovimiento::QuitarDueno() {
  TerminaRuidoContinuo(ruido);
  ruido = nullptr;
  camino.QuitaBicho();
  bicho = nullptr;
}

void GestorMovimiento::Actualizar() {
  camino.Actualiza();
  aproximacion.Actualizar();
  CorrePasos();
  SueltaEscala();
  ActualizaRuido();
  if (const Bicho* ventana = bicho->GetObjetoUsado(Bicho::Uso::Ventana); ventana && bicho->dummy)
    bicho->dummy->anguloExtra = mates::kMediaVuelta + bicho->GetAngulo() - ventana->GetAngulo();
}

// Whoever was stopped on a ladder has no business there. Only a player's character and his allies may be told
// to hold still on one. That waits for the next tick, so that a deadly hit still finds him climbing.
void GestorMovimiento::SueltaEscala() {
  if (HaTerminado() && bicho->estadoFisico == EstadoFisico::Escalando && !bicho->personaje &&
      !(bicho->estado & Bicho::kFueraDeJuego) && Peaton() && Peaton()->GetEstado() != EstadoMotor::EnMarcha)
    Peaton()->Escalas().SeSuelta();
}

// --- Its noise ---

TipoRuido GestorMovimiento::RuidoDeMarcha() const {
  using enum PasoMovimiento;
  const PasoMovimiento paso = PasoActual();
  const bool anda = paso == PegateACulo || paso == EsperaPathTool || paso == EsperaPathToolParaSiVesDestino ||
                    paso == EsperaPuntoManejo || paso == EsperaLlegaATr;
  if (!EnMarcha() || !anda || !marcha.camino.corre || sinRuido || bicho->GetBando() != Bando::Aliado ||
      bicho->GetTransporte() || (bicho->marcas & (kMarcaDetenido | kMarcaConVestido)) ||
      (bicho->cautiverio & Bicho::kSinRuido))
    return TipoRuido::Ninguno;
  const MarchasAliado& marchas = GetFilaMarchas(
      RosterAliados::IndiceDeBicho(*bicho), bicho->personaje ? bicho->personaje->traje : TipoTraje::Ninguno);
  switch (bicho->estadoFisico) {
    case EstadoFisico::Andando:
    case EstadoFisico::LlevandoAlgo: return marchas.correr;
    case EstadoFisico::Nadando: return marchas.nadarDeprisa;
    case EstadoFisico::Agachado: return marchas.arrastrarse;
    default: return TipoRuido::Ninguno;
  }
}

void GestorMovimiento::ActualizaRuido() {
  const TipoRuido tipo = bicho->GetSector() ? RuidoDeMarcha() : TipoRuido::Ninguno;
  if (tipo != (ruido ? ruido->tipo : TipoRuido::Ninguno)) {
    TerminaRuidoContinuo(ruido);
    ruido = IniciaRuidoContinuo(tipo, bicho->GetLugar(), bicho);
  }
  if (ruido) ruido->lugar = bicho->GetLugar();
}

// --- Running a program ---

void GestorMovimiento::Prepara(Programa nuevo) {
  QuitaSecLibre();
  bicho->DesasociaPuerta();
  aproximacion.Abandona();
  programa = nuevo;
  posicion = 0;
  estado = EstadoMovimiento::EnMarcha;
}

bool GestorMovimiento::Pide(Programa nuevo) {
  Prepara(nuevo);
  return CorrePasos();
}

bool GestorMovimiento::CorrePasos() {
  while (EnMarcha()) switch (Ejecuta(PasoActual())) {
      case Resultado::Espera: return true;
      case Resultado::Siguiente: ++posicion; break;
      case Resultado::Cumplido: estado = EstadoMovimiento::Completado; break;
      case Resultado::Fallido: estado = EstadoMovimiento::Fallido; break;
    }
  return estado != EstadoMovimiento::Fallido;
}

PeticionCamino GestorMovimiento::ConHolgura(PeticionCamino peticion) const {
  peticion.holgura = holgura;
  return peticion;
}

MotorPeaton* GestorMovimiento::Peaton() const { return PeatonDe(*bicho); }

// --- Requests ---

bool GestorMovimiento::PideMarcha(Programa nuevo, const PosicionMundo& donde, const Marcha& como) {
  destino = donde;
  marcha = como;
  despacio = false;
  return Pide(nuevo);
}

bool GestorMovimiento::IrAPos(const PosicionMundo& donde, const Marcha& como) {
  return PideMarcha(Programa::IrAPos, donde, como);
}

bool GestorMovimiento::Acercarse(const PosicionMundo& donde, const Marcha& como) {
  constexpr float kMerecePena = 10;
  const auto cerca = LoMasCerca(donde, como);
  const auto hasta = [&donde](const Vector3& p) { return Distancia(donde.punto, p); };
  return cerca && hasta(cerca->punto) + kMerecePena < hasta(bicho->GetPosicion()) && IrAPos(*cerca, como);
}

bool GestorMovimiento::IrAPosYMirar(const PosicionMundo& donde, const Marcha& como) {
  return PideMarcha(Programa::IrAPosYMirar, donde, como);
}

bool GestorMovimiento::IrAPosYGirar(const PosicionMundo& donde, Angulo final, const Marcha& como) {
  angulo = final;
  return PideMarcha(Programa::IrAPosYGirar, donde, como);
}

bool GestorMovimiento::SalirDelAguaA(const PosicionMundo& donde, const Marcha& como) {
  return PideMarcha(Programa::SalirDelAgua, donde, como);
}

bool GestorMovimiento::IrNadandoYBucear(const PosicionMundo& donde, const Marcha& como) {
  return PideMarcha(Programa::IrNadandoYBucear, donde, como);
}

bool GestorMovimiento::IrAPuntoManejo(Bicho& otro, ModoAproximacion modo, const Marcha& como) {
  objetivo = &otro;
  modoAproximacion = modo;
  marcha = como;
  marcha.camino.opcionMotor = true;
  return Pide(Programa::IrAPuntoManejo);
}

bool GestorMovimiento::PegarseACulo(Bicho& otro, Movilidad movilidad, uint32_t flags) {
  objetivo = &otro;
  cuentaAtras = 0;
  return PideMarcha(Programa::PegarseACulo, otro.GetLugar(), {{.movilidad = movilidad, .flags = flags}});
}

std::optional<size_t> GestorMovimiento::IrAPosPorCamino(std::span<const PosicionMundo> candidatos,
                                                        const Marcha& como) {
  const std::optional<size_t> mejor = CaminoAlMasCercano(candidatos, como);
  if (mejor) IrAPos(candidatos[*mejor], SinOpcion(como));
  return mejor;
}

std::optional<int> GestorMovimiento::IrAPosConPeticion(const PosicionMundo& a, const PosicionMundo& b,
                                                       const Marcha& como) {
  const std::optional<int> cual =
      camino.BuscaCaminoAlternativo(a, b, como.camino.movilidad, como.camino.flags);
  if (cual) IrAPos(*cual == 0 ? a : b, SinOpcion(como));
  return cual;
}

bool GestorMovimiento::PideGiro(Programa nuevo, Angulo hacia, bool lento) {
  angulo = hacia;
  despacio = lento;
  return Pide(nuevo);
}

bool GestorMovimiento::Girar(Angulo hacia, bool lento) {
  return PideGiro(bicho->GetTransporte() ? Programa::GirarEnHabitaculo : Programa::Girar, hacia, lento);
}

bool GestorMovimiento::GirarRelativo(Angulo giro, bool lento) {
  return Girar(bicho->GetAngulo() + giro, lento);
}

// At a window the point is on the far side, and it turns by as much as its dummy there has to.
bool GestorMovimiento::GirarHaciaPos(const Vector3& punto, bool lento) {
  const DummyBicho* dummy = bicho->GetObjetoUsado(Bicho::Uso::Ventana) ? bicho->dummy.get() : nullptr;
  const bool asomado = dummy && dummy->Activo();
  const Angulo rumbo = geometria::Rumbo((asomado ? dummy->GetLugar() : bicho->GetLugar()).punto, punto);
  return asomado ? GirarRelativo(rumbo - dummy->GetAngulo() - dummy->anguloExtra, lento)
                 : Girar(rumbo, lento);
}

bool GestorMovimiento::SalirDeVentanaYGirar(Angulo giro, bool lento) {
  return PideGiro(Programa::SalirDeVentanaYGirar, bicho->GetAngulo() + giro, lento);
}

bool GestorMovimiento::CambiarPostura(Postura postura, Bicho* objeto) {
  marcha.postura = postura;
  objetoPostura = objeto;
  return Pide(Programa::CambiarPostura);
}

bool GestorMovimiento::CambiarPosturaASaco(Postura postura, Bicho* objeto) {
  marcha.postura = postura;
  objetoPostura = objeto;
  return Pide(Programa::CambiarPosturaASaco);
}

bool GestorMovimiento::EsperarTiempo(int32_t ticks) {
  cuentaAtras = ticks;
  return Pide(Programa::EsperarTiempo);
}

// --- Breaking off ---

void GestorMovimiento::Parar() {
  if (!HaTerminado()) {
    const Espera espera = EsperaDe(PasoActual());
    if (bicho->motor && (espera == Espera::Motor || espera == Espera::Postura)) bicho->motor->Para();
    if (espera == Espera::Postura) ConfirmaPostura();
    if (espera == Espera::Arma && arma) arma->GuardaArmaYa();
    if (espera == Espera::Aproximacion) aproximacion.Cancela();
  }
  // Also the way of a request that another one has replaced since.
  if (camino.GetEstado() == EstadoCamino::Siguiendo) camino.Detiene();
  Pide(Programa::Parar);
  ActualizaRuido();  // nobody may tick it any more
}

bool GestorMovimiento::Detener() {
  switch (EsperaDe(PasoActual())) {
    case Espera::Nada: return CorrePasos();
    case Espera::Camino: return Pide(Programa::Frenar);
    case Espera::Aproximacion: return Pide(Programa::FrenarPuntoManejo);
    default: return Pide(Programa::Ninguno);
  }
}

void GestorMovimiento::Suspender() {
  if (HaTerminado()) return;
  const Espera espera = EsperaDe(PasoActual());
  if (bicho->motor && MueveAlMotor(espera)) bicho->motor->Pausa();
  if (espera == Espera::Postura) ConfirmaPostura();
  if (espera == Espera::Arma && arma) arma->GuardaArmaYa();
  estado = EstadoMovimiento::Inactivo;
}

void GestorMovimiento::Reanudar() {
  if (estado != EstadoMovimiento::Inactivo) return;
  if (bicho->motor && MueveAlMotor(EsperaDe(PasoActual()))) bicho->motor->Reanuda();
  estado = EstadoMovimiento::EnMarcha;
}

// --- Questions ---

bool GestorMovimiento::PermiteReaccion() const {
  return !EnMarcha() || (programa != Programa::CambiarPostura && !saliendoDeApuro);
}

float GestorMovimiento::LongitudCamino(const PosicionMundo& donde, Movilidad movilidad, uint32_t flags) {
  const auto mejor = camino.MejorCandidato(
      {&donde, 1}, ConHolgura({.movilidad = movilidad, .flags = flags, .corre = true, .opcionMotor = false}));
  return mejor ? mejor->longitud : kSinCamino;
}

std::optional<size_t> GestorMovimiento::CaminoAlMasCercano(std::span<const PosicionMundo> candidatos,
                                                           const Marcha& como) {
  const auto mejor = camino.MejorCandidato(candidatos, ConHolgura(SinOpcion(como).camino));
  return mejor ? std::optional(mejor->indice) : std::nullopt;
}

void GestorMovimiento::Serializa(FlujoMemoria& flujo, Bicho& b) {
  flujo.Etiqueta("GMOV");
  bicho = &b;
  SerializaIndice(flujo, estado, EstadoMovimiento::Fallido, "a state of movement");
  flujo.Campos(programa, posicion, saliendoDeApuro, holgura);
  if (posicion >= PasosDe(programa).size()) {
    flujo.Falla("a step of movement that there isn't");
    programa = Programa::Ninguno;
    posicion = 0;
  }
  SerializaRef(flujo, objetivo);
  SerializaRef(flujo, objetoPostura);
  SerializaRef(flujo, nombrada);
  SerializaRef(flujo, ruido);
  flujo.Campo(sinRuido);
  ::Serializa(flujo, marcha.camino);
  SerializaIndice(flujo, marcha.postura, Postura::BuscandoEnVentana, "a posture");
  ::Serializa(flujo, destino);
  flujo.Campos(modoAproximacion, angulo, despacio, cuentaAtras, animando);
  camino.Serializa(flujo);
  if (camino.GetBicho() != bicho) flujo.Falla("a creature with somebody else's way");
  aproximacion.Serializa(flujo);
  flujo.Etiqueta("GMOV");
}
