// What each step of the movement manager's programs does.
#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Caminos/Orillas.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

Angulo DentroDeVentana(const Bicho* ventana, Angulo angulo) {
  constexpr auto kGiroMaximo = static_cast<int32_t>(mates::DeGrados(35));
  if (!ventana) return angulo;
  const Angulo fuera = ventana->GetAngulo() + mates::kMediaVuelta;
  return fuera +
         static_cast<Angulo>(std::clamp(static_cast<int32_t>(angulo - fuera), -kGiroMaximo, kGiroMaximo));
}

// A window is one creature's, from when it takes a posture at it until it takes one elsewhere. False when
// somebody else has it.
bool CambiaDeVentana(const Bicho& bicho, Postura postura, const Bicho* objeto) {
  const EstadoLogico& logico = bicho.estadoLogico;
  const bool enVentana = EstadoLogico::EsEstadoVentana(postura) || postura == Postura::MediaAltura;
  if (Transfer* suya = logico.EnVentana() ? GetTransferDeBicho(logico.Objeto()) : nullptr) {
    if (!enVentana) suya->Libera(&bicho);
  } else if (Transfer* nueva = enVentana ? GetTransferDeBicho(objeto) : nullptr) {
    if (nueva->EstaOcupado()) return false;
    nueva->Ocupa();
  }
  return true;
}

// Where somebody walks who is stuck to its back.
PosicionMundo DetrasDe(Bicho& bicho, Movilidad movilidad) {
  constexpr float kDistancia = 25;
  const Punto2 p = geometria::PuntoADistancia(EnPlanta(bicho.GetPosicion()), -kDistancia, bicho.GetAngulo());
  return lugares::PasoPorElSuelo(bicho.GetLugar(), p, movilidad, &bicho).Lugar();
}

}  // namespace

GestorMovimiento::Resultado GestorMovimiento::Ejecuta(PasoMovimiento paso) {
  using P = PasoMovimiento;
  using enum Resultado;
  switch (paso) {
    case P::Nula: return Fallido;
    case P::Cumple: AjustaPostura(); return Cumplido;
    case P::LiberaPosicion: bicho->LiberaPosicion(); return Siguiente;

    case P::ReservaPosicion: return nombrada && bicho->OcupaPosicion(*nombrada) ? Siguiente : Fallido;
    case P::OcupaPosicion:
      if (nombrada) nombrada->Ocupa();
      return Siguiente;
    case P::Teleport: return bicho->MueveA(destino, angulo) ? Siguiente : Fallido;
    case P::CambiaPosturaPos:
      return nombrada ? EstableceEstadoLogico(nombrada->postura, objetoPostura) : Fallido;

    case P::EnfundaArma:
      if (arma) arma->GuardaArma();
      return Siguiente;
    case P::CambiaPostura: return EstableceEstadoLogico(marcha.postura, nullptr);
    case P::CambiaPosturaTr: return EstableceEstadoLogico(marcha.postura, objetoPostura);
    case P::SalDeVentana: return EstableceEstadoLogico(Postura::Arrodillado, nullptr);
    case P::CambiaPosASaco: return CambiaPosASaco();
    case P::SalDeFSTChungo: return SalDeFSTChungo();
    case P::SalDelAgua: return SalDelAgua();
    case P::Sumerge: return Sumerge();
    case P::Emerge: return Emerge();

    case P::VeADescPos: return VeA(destino);
    case P::VeAAndar: return VeAAndar();
    case P::VeANadar: return VeANadar();
    case P::Zambullete:
      if (MotorPeaton* peaton = Peaton()) peaton->Zambullete(bicho->GetLugar(), bicho->GetAngulo());
      return Siguiente;
    case P::VeAPuntoManejo:
      return objetivo && aproximacion.Inicia(*objetivo, modoAproximacion, ConHolgura(marcha.camino))
                 ? Siguiente
                 : Fallido;
    case P::Gira: return Gira(angulo);
    case P::GiraEnHabitaculo:
      if (MotorPeaton* peaton = Peaton()) peaton->GiraEnHabitaculo(angulo, despacio);
      return Peaton() ? Siguiente : Fallido;
    case P::GiraHaciaPos: return Gira(geometria::Rumbo(bicho->GetPosicion(), destino.punto));
    case P::Frena:
      camino.Suspende();
      AjustaPostura();
      return Siguiente;
    case P::FrenaPuntoManejo:
      aproximacion.Frena();
      AjustaPostura();
      return Siguiente;

    case P::EsperaLlegaATr: return EsperaLlegaATr();
    case P::LanzaSecTr: return LanzaSecTr();
    case P::AtraviesaTr: return AtraviesaTr();
    case P::NotificaTr: return NotificaTr();

    case P::EsperaSecTr:
    case P::EsperaTiempo:
      if (cuentaAtras <= 0) return Siguiente;
      --cuentaAtras;
      return Espera;
    case P::EsperaMotor: return EsperaMotor();
    case P::EsperaFSTChungo: return EsperaFSTChungo();
    case P::EsperaPostura: return EsperaPostura(Fallido);
    case P::EsperaPosturaSF: return EsperaPostura(Siguiente);
    case P::EsperaDisparador: return EsperaDisparador();
    case P::PegateACulo: return PegateACulo();
    case P::EsperaPathTool:
    case P::EsperaFrenadaPT: return EsperaPathTool();
    case P::EsperaPathToolParaSiVesDestino: return EsperaHastaVerDestino();
    case P::EsperaPuntoManejo:
    case P::EsperaFrenadaPM: return EsperaPuntoManejo();
  }
  return Fallido;
}

// --- Named positions ---

bool GestorMovimiento::PidePosicion(ProgramaMovimiento nuevo, PosicionNombrada& cual, const Marcha& como) {
  nombrada = &cual;
  objetoPostura = cual.transfer;
  angulo = DentroDeVentana(cual.transfer, cual.angulo);
  return PideMarcha(nuevo, cual.lugar, como);
}

bool GestorMovimiento::OcuparPosicion(PosicionNombrada& cual, const Marcha& como) {
  if (bicho->GetLugar() == cual.lugar) return OcuparPosicionSinAndar(cual);
  return PidePosicion(ProgramaMovimiento::OcuparPosicion, cual, como);
}

bool GestorMovimiento::OcuparPosicionSinAndar(PosicionNombrada& cual) {
  return PidePosicion(ProgramaMovimiento::OcuparPosicionSinAndar, cual, marcha);
}

bool GestorMovimiento::TeletransportarAPosicion(PosicionNombrada& cual) {
  return PidePosicion(ProgramaMovimiento::TeletransportarAPosicion, cual, {marcha.camino, cual.postura});
}

// --- Postures ---

// The motor changes posture by itself where the ground asks for it.
void GestorMovimiento::AjustaPostura() {
  EstadoLogico& logico = bicho->estadoLogico;
  const Postura actual = logico.Actual();
  if (bicho->estadoFisico == EstadoFisico::Andando && actual != Postura::Normal)
    logico.CambiaEstado(Postura::Normal);
  if (bicho->estadoFisico == EstadoFisico::Agachado && actual != Postura::Agachado &&
      actual != Postura::Tumbado)
    logico.CambiaEstado(Postura::Agachado);
}

GestorMovimiento::Resultado GestorMovimiento::EstableceEstadoLogico(Postura postura, Bicho* objeto) {
  EstadoLogico& logico = bicho->estadoLogico;
  if (postura == logico.Actual() && objeto == logico.Objeto()) return Resultado::Siguiente;
  MotorPeaton* peaton = Peaton();
  if (!peaton || !CambiaDeVentana(*bicho, postura, objeto)) return Resultado::Fallido;
  logico.PideEstado(postura, objeto);
  peaton->CambiaPostura(EstadoLogico::PosturaMotor(postura), objeto);
  return Resultado::Siguiente;
}

void GestorMovimiento::ConfirmaPostura() {
  EstadoLogico& logico = bicho->estadoLogico;
  if (logico.Actual() == Postura::VigilandoVentana) bicho->DejaObjeto(Bicho::Uso::Ventana);
  logico.AplicaEstado();
  if (logico.Actual() == Postura::VigilandoVentana && logico.Objeto())
    bicho->OcupaObjeto(Bicho::Uso::Ventana, *logico.Objeto());
}

GestorMovimiento::Resultado GestorMovimiento::EsperaPostura(Resultado siFalla) {
  if (!bicho->estadoLogico.Cambiando()) return Resultado::Siguiente;
  const Resultado motor = EsperaMotor();
  if (motor == Resultado::Siguiente) ConfirmaPostura();
  if (motor != Resultado::Fallido) return motor;
  bicho->estadoLogico.RevierteEstado();
  return siFalla;
}

GestorMovimiento::Resultado GestorMovimiento::CambiaPosASaco() {
  CambiaDeVentana(*bicho, marcha.postura, objetoPostura);
  bicho->estadoLogico.CambiaEstado(marcha.postura, objetoPostura);
  if (MotorPeaton* peaton = Peaton())
    peaton->CambiaPosicionASaco(EstadoLogico::PosturaMotor(marcha.postura), objetoPostura);
  return Resultado::Siguiente;
}

GestorMovimiento::Resultado GestorMovimiento::SalDeFSTChungo() {
  using enum EstadoFisico;
  constexpr auto kLibres =
      std::to_array({Andando, Nadando, Buceando, Agachado, Encorvado, Arrodillado, Tumbado, VentanaAbajo,
                     VentanaLateral, AndandoDeLado, ParapetadoLateral, ParapetadoAbajo, LlevandoAlgo,
                     ApostadoEsquina, ParapetadoAlto, VigilandoVentana, BuscandoEnVentana});

  constexpr auto kPasajeros =
      std::to_array({Escalando, Cayendo, SaltandoValla, Encaramandose, PegadoPared, CogiendoEscala,
                     SoltandoEscala, SaltandoTransfer, Saltando, SaliendoHabitaculo, EnGancho, EnParacaidas});
  const EstadoFisico fisico = bicho->estadoFisico;
  saliendoDeApuro = std::ranges::count(kPasajeros, fisico) > 0;
  if (saliendoDeApuro) camino.Abandona();
  if (MotorPeaton* peaton = Peaton(); peaton && fisico == PegadoPared) peaton->SalDeEstadoFisico();
  return saliendoDeApuro || std::ranges::count(kLibres, fisico) ? Resultado::Siguiente : Resultado::Fallido;
}

GestorMovimiento::Resultado GestorMovimiento::EsperaFSTChungo() {
  if (!saliendoDeApuro) return Resultado::Siguiente;
  const Resultado motor = EsperaMotor();
  saliendoDeApuro = motor == Resultado::Espera;
  // He was asked to walk, and has come down in the water.
  if (!saliendoDeApuro && bicho->estadoFisico == EstadoFisico::Nadando &&
      marcha.camino.movilidad == Movilidad::Aliado)
    marcha.camino.movilidad = Movilidad::AliadoAnfibio;
  return motor;
}

GestorMovimiento::Resultado GestorMovimiento::SalDelAgua() {
  MotorPeaton* peaton = Peaton();
  if (!peaton) return Resultado::Fallido;
  if (marcha.postura == Postura::Agachado)
    peaton->SalDelAgua();
  else
    peaton->PasaADePie();
  return Resultado::Siguiente;
}

// --- The motor ---

GestorMovimiento::Resultado GestorMovimiento::Gira(Angulo hacia) {
  hacia = DentroDeVentana(bicho->GetObjetoUsado(Bicho::Uso::Ventana), hacia);
  if (MotorPeaton* peaton = Peaton())
    peaton->Gira(hacia, despacio);
  else if (bicho->motor)
    bicho->motor->GiraHaciaAngulo(hacia);
  return Resultado::Siguiente;
}

GestorMovimiento::Resultado GestorMovimiento::EsperaMotor() const {
  switch (bicho->motor ? bicho->motor->GetEstado() : EstadoMotor::Fallo) {
    case EstadoMotor::EnMarcha: return Resultado::Espera;
    case EstadoMotor::Hecho: return Resultado::Siguiente;
    default: return Resultado::Fallido;
  }
}

GestorMovimiento::Resultado GestorMovimiento::EsperaDisparador() const {
  return arma && arma->ArmaEnUso() ? Resultado::Espera : Resultado::Siguiente;
}

// --- Diving ---

GestorMovimiento::Resultado GestorMovimiento::Sumerge() {
  MotorPeaton* peaton = Peaton();
  if (!peaton || !bicho->GetSector() || bicho->estadoFisico == EstadoFisico::Buceando)
    return Resultado::Fallido;
  const int32_t fondo = mundo->EscenarioBuceoDeSector(*bicho->GetSector());
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(fondo);
  Vector3 punto = bicho->GetPosicion();
  const Sector* sector = grafico ? peaton->Buceo().GetSectorInmersion(punto, fondo) : nullptr;
  if (!sector) return Resultado::Fallido;
  punto.z = grafico->AlturaSuelo(sector, EnPlanta(punto));
  peaton->Buceo().Sumerge(punto, fondo, 0);
  return EsperaMotor();
}

GestorMovimiento::Resultado GestorMovimiento::Emerge() {
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(bicho->GetEscenario());
  if (!Peaton() || !grafico || bicho->estadoFisico != EstadoFisico::Buceando) return Resultado::Fallido;
  Peaton()->Buceo().Emerge(bicho->GetPosicion(), grafico->destinoSalidaBuceo);
  return EsperaMotor();
}

// --- Paths ---

GestorMovimiento::Resultado GestorMovimiento::VeA(const PosicionMundo& donde) {
  return donde.sector && camino.BuscaCamino(donde, ConHolgura(marcha.camino)) ? Resultado::Siguiente
                                                                              : Resultado::Fallido;
}

GestorMovimiento::Resultado GestorMovimiento::VeAAndar() {
  constexpr float kPaso = 1;
  const PosicionMundo& aqui = bicho->GetLugar();
  if (aqui.sector && aqui.sector->EsAgua()) {
    const BordeSector* orilla = BuscaOrillaEnRecta(aqui, destino.punto);
    if (!orilla) orilla = BuscaOrillaDesdeAgua(aqui);
    if (!orilla) return Resultado::Fallido;
    const Punto2 fuera = ProyectaEnBorde(EnPlanta(aqui.punto), *orilla) - orilla->Normal() * kPaso;
    return VeA({orilla->vecino->EnSuelo(fuera), orilla->vecino});
  }
  const auto tierra =
      CorrigePosicionEnSectorPisable(destino, *bicho, marcha.camino.movilidad, marcha.camino.flags);
  return tierra ? VeA(*tierra) : Resultado::Fallido;
}

GestorMovimiento::Resultado GestorMovimiento::VeANadar() {
  const auto orilla = destino.sector ? PuntoZambullida(*bicho, destino) : std::nullopt;
  if (!orilla) return Resultado::Fallido;
  angulo = orilla->mirada;
  return VeA(orilla->lugar);
}

GestorMovimiento::Resultado GestorMovimiento::EsperaPathTool() {
  switch (camino.GetEstado()) {
    case EstadoCamino::Siguiendo: return Resultado::Espera;
    case EstadoCamino::Llegado: return Resultado::Siguiente;
    case EstadoCamino::Invalidado:
      return VeA(destino) == Resultado::Fallido ? Resultado::Fallido : Resultado::Espera;
    default: return Resultado::Fallido;
  }
}

GestorMovimiento::Resultado GestorMovimiento::EsperaHastaVerDestino() {
  const Resultado resultado = EsperaPathTool();
  const EstadoFisico fisico = bicho->estadoFisico;
  const bool enEscala = fisico == EstadoFisico::Escalando || fisico == EstadoFisico::CogiendoEscala ||
                        fisico == EstadoFisico::SoltandoEscala;
  const Vista* vista = bicho->vista.get();
  if (resultado != Resultado::Espera || enEscala || !vista || !vista->Activa() ||
      !vista->VePuntoCercanoEnCono(destino))
    return resultado;
  camino.Detiene();
  return Resultado::Siguiente;
}

GestorMovimiento::Resultado GestorMovimiento::EsperaPuntoManejo() const {
  switch (aproximacion.GetEstado()) {
    case AproximacionManejo::Estado::Acercandose: return Resultado::Espera;
    case AproximacionManejo::Estado::Llegado: return Resultado::Siguiente;
    default: return Resultado::Fallido;
  }
}

// A new goal every seventh tick, at the speed that would reach it in eight.
GestorMovimiento::Resultado GestorMovimiento::PegateACulo() {
  constexpr int32_t kTicksEntreMetas = 6;
  constexpr float kPartePorTick = 0.125f;
  if (!objetivo || !objetivo->GetSector()) {
    camino.Detiene();
    return Resultado::Fallido;
  }
  if (cuentaAtras > 0) {
    --cuentaAtras;
    return Resultado::Espera;
  }
  cuentaAtras = kTicksEntreMetas;

  PeticionCamino& peticion = marcha.camino;
  const PosicionMundo meta = DetrasDe(*objetivo, peticion.movilidad);
  if (meta == destino) return Resultado::Espera;
  destino = meta;
  const MotorPeaton* suyo = PeatonDe(*objetivo);
  peticion.corre = suyo && suyo->LlegoCorriendo();
  peticion.velocidad = LongitudCamino(destino, peticion.movilidad, peticion.flags) * kPartePorTick;
  return VeA(destino) == Resultado::Fallido ? Resultado::Fallido : Resultado::Espera;
}
