#include "Cuerpo/Peaton/Buceo.h"

#include <numbers>

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Motores/EstadoBusquedaPathTool.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr float kSobreElFondo = 20;  // at least, where a dive begins
constexpr float kPi = std::numbers::pi_v<float>;

bool EnAguaPropia(const MotorPeaton& motor, const Sector* sector) {
  return sector && SectorNadable(*sector) &&
         (!sector->Es(Sector::kSoloCanijos) || (motor.Dueno()->estado & Bicho::kCanijo));
}

}  // namespace

// --- Where ---

bool MotorPeaton::Buceo::Admite(const Sector* sector) const {
  return sector && m.PuedeCambiarAPosturaEn(EstadoFisico::Buceando, sector);
}

Sector* MotorPeaton::Buceo::GetSectorInmersion(const Vector3& punto, int32_t indice) const {
  const Escenario* escenario = mundo->GetEscenario(indice);
  Sector* sector = escenario ? escenario->GetSectorBajoPunto(punto) : nullptr;
  if (escenario && !sector) sector = escenario->GetSectorSobrePunto(punto);
  return Admite(sector) ? sector : nullptr;
}

Sector* MotorPeaton::Buceo::GetPuntoEmersion(Vector3& punto, int32_t indice) const {
  const Escenario* escenario = mundo->GetEscenario(indice);
  Sector* sector = escenario ? escenario->GetSectorEnPuntoSinDoble(EnPlanta(punto)) : nullptr;
  if (!sector || Admite(sector)) return sector;
  const ObstaculoSector* obstaculo = sector->GetObstaculoEnPunto(EnPlanta(punto));
  if (const Bicho* otro = obstaculo ? obstaculo->GetBicho() : nullptr; otro && otro->forma && Dueno().forma) {
    const auto sitio = BuscaSitioJuntoABicho(
        PatronSitio::Transitable, *otro, {&Dueno()},
        otro->forma->RadioEnvolvente() + Dueno().forma->RadioEnvolvente(), Dueno().GetAngulo());
    if (sitio && EnAguaPropia(m, sitio->sector)) {
      punto = AAltura(EnPlanta(sitio->punto), punto.z);
      return sitio->sector;
    }
  }
  return EnAguaPropia(m, sector) ? sector : nullptr;
}

float MotorPeaton::Buceo::Techo(const PosicionMundo& lugar) const {
  const Escenario& escenario = *lugar.sector->escenario;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario.indice);
  return grafico ? grafico->AlturaSuelo(lugar.sector, EnPlanta(lugar.punto)) : escenario.alturaMaxima;
}

// --- Down ---

void MotorPeaton::Buceo::Sumerge(const Vector3& punto, int32_t escenario, float vertical) {
  if (!m.Atiende()) return;
  Sector* sector = GetSectorInmersion(punto, escenario);
  if (!sector) return m.FallaMovimiento();
  const float z = std::max(punto.z, sector->GetAltura(EnPlanta(punto)) + kSobreElFondo);
  SumergeEn({AAltura(EnPlanta(punto), z), sector}, Dueno().GetAngulo(), vertical);
  m.peticion.Aplica(Dueno());
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Buceo::SumergeEn(const PosicionMundo& lugar, Angulo rumbo, float vertical) {
  Dueno().PonPosicion(lugar, rumbo);
  m.propuesta = {.angulo = rumbo, .anguloAvance = 0, .lugar = lugar, .velocidad = {}};
  m.posturas->Adopta(EstadoFisico::Buceando);
  m.velocidadActual = vertical;
  inclinacionFiltrada = vertical < 0 ? kPi : 0;
  Dueno().SetInclinacionModelo(inclinacionFiltrada);
}

// Whoever has jumped in, or can't dive, comes up again by himself, and the move lasts until then.
bool MotorPeaton::Buceo::SumergeTrasCaida(float altura, bool deCabeza, bool seQueda) {
  constexpr float kImpulso = 1.5f, kImpulsoMaximo = 35;
  const float vertical = std::clamp(kImpulso * m.velocidadActual, -kImpulsoMaximo, kImpulsoMaximo);
  if (m.animacionBloqueada || !parametrosGlobales ||
      altura < parametrosGlobales->Dato("DISTANCIA_CAIDA_SUMERGIRSE").ComoReal())
    return false;
  const int32_t debajo = mundo->EscenarioBuceoDeSector(Suelo());
  if (debajo == -1) return false;
  m.posturas->Adopta(EstadoFisico::Nadando);
  PosicionMundo lugar{Dueno().GetPosicion(), GetSectorInmersion(Dueno().GetPosicion(), debajo)};
  if (!lugar.sector) return false;
  lugar.punto.z = std::max(Techo(lugar), lugar.sector->GetAltura(m.Aqui()));
  SumergeEn(lugar, Dueno().GetAngulo(), vertical);
  seQueda = seQueda && Dueno().personaje && (Dueno().personaje->capacidades & EstadoPersonaje::kBucea);
  m.estado = seQueda ? EstadoMotor::Hecho : EstadoMotor::EnMarcha;
  if (seQueda) return true;
  m.EntraEnEstado(EP_SUMERGIDO_TRAS_CAIDA);
  inclinacionFiltrada = deCabeza ? -kPi / 2 : kPi / 2;
  Dueno().SetInclinacionModelo(inclinacionFiltrada);
  return true;
}

// --- Up ---

void MotorPeaton::Buceo::Emerge(Vector3 punto, int32_t escenario) {
  if (!m.Atiende()) return;
  Sector* sector = GetPuntoEmersion(punto, escenario);
  EmergeEn({punto, sector});
}

void MotorPeaton::Buceo::EmergeAqui() {
  if (m.Atiende()) EmergeEn(Dueno().GetLugar());
}

void MotorPeaton::Buceo::BuceaYEmerge(const Vector3& punto, int32_t escenario) {
  if (m.Atiende()) BuceaHastaEmersion(punto, true, escenario);
}

void MotorPeaton::Buceo::BuceaACotaDeSuelo() {
  if (m.Atiende()) BuceaHastaEmersion(Dueno().GetPosicion(), false, Dueno().GetEscenario());
}

bool MotorPeaton::Buceo::EmergeEn(const PosicionMundo& lugar) {
  if (!Admite(lugar.sector)) {
    m.FallaMovimiento();
    return false;
  }
  if (lugar.sector != Dueno().GetSector())
    Dueno().PonPosicion({lugar.sector->EnSuelo(EnPlanta(lugar.punto)), lugar.sector}, Dueno().GetAngulo());
  m.posturas->Adopta(EstadoFisico::Nadando);
  m.DetieneEnModo();
  m.cuerpo->EnderezaModelo();
  inclinacionFiltrada = 0;
  m.peticion.Aplica(Dueno());
  m.estado = EstadoMotor::Hecho;
  return true;
}

void MotorPeaton::Buceo::BuceaHastaEmersion(Vector3 punto, bool emerger, int32_t escenario) {
  Sector* sector = m.modo == MODO_BUCEO && Dueno().GetSector() ? GetPuntoEmersion(punto, escenario) : nullptr;
  if (!sector) return m.FallaMovimiento();
  emersion = {punto, sector};
  emergerAlLlegar = emerger;
  m.puntoDestino = AAltura(m.Aqui(), Techo(Dueno().GetLugar()));
  tramoRuta = nullptr;
  if (LongitudCuadrada(m.puntoDestino - Dueno().GetPosicion()) > Cuadrado(kLlegada))
    return Arranca(EP_BUCEAR_A_COTA, VelocidadPreset(Dueno(), TipoVelocidad::Bucear));
  if (emerger)
    EmergeEn(emersion);
  else
    m.estado = EstadoMotor::Hecho;
}

// --- What is seen and heard of it ---

void MotorPeaton::Buceo::PonAnimacionBuceo() {
  m.andares->QuitaGiro();
  m.peticion.PonQuieto(AnimQuieto::Ninguno);
  m.peticion.PonAvance(m.cuerpo->BuceoAnimal().value_or(
      m.GetVelocidad() > velControlNormal ? AnimAvance::BucearRapido : AnimAvance::Bucear));
}

void MotorPeaton::Buceo::PonAnimacionQuieto() {
  m.andares->QuitaGiro();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::Buceando);
  m.puedeAndar = false;
}

void MotorPeaton::Buceo::Cabecea(float vertical) {
  constexpr float kMaximo = 70 * kPi / 180;
  const auto seno = static_cast<float>(mates::SenoDe(mates::DeGrados(std::clamp(vertical, -2.f, 2.f) * 45)));
  inclinacionFiltrada = 0.9f * inclinacionFiltrada + 0.1f * kMaximo * seno;
  Dueno().SetInclinacionModelo(inclinacionFiltrada);
}

// Each diver begins at a count of its own, so that two don't bubble together.
void MotorPeaton::Buceo::Burbujea() {
  constexpr int32_t kTicks = 75;
  if (Dueno().estadoFisico != EstadoFisico::Buceando) return;
  if (ticksBurbujas < 0) ticksBurbujas = static_cast<int32_t>(RumboPropio(Dueno().token) % kTicks);
  if (--ticksBurbujas >= 0) return;
  ticksBurbujas = kTicks;
  if (const Bando bando = Dueno().GetBandoInicial(); bando != Bando::Neutral)
    LanzaSonidoFisico(bando == Bando::Aliado ? TipoSonido::BUZ1 : TipoSonido::BUZ3, Dueno(), 0.75f);
}

void MotorPeaton::Buceo::TerminaTick() {
  if (m.modo != MODO_BUCEO) return;
  Dueno().SetModoRecorte(Cuerpo::kSinRecorte);
  if (m.GetVelocidad() > 1 || marcaAvance) PonAnimacionBuceo();
  rapidoEnCurso = std::exchange(marcaRapido, false);
  marcaAvance = marcaGiro = marcaVertical = false;
}

void MotorPeaton::Buceo::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, tramoRuta);
  ::Serializa(flujo, emersion);
  flujo.Campos(suavizaPaso, emergerAlLlegar, inclinacionFiltrada, ticksBurbujas);
  flujo.Campos(velControlNormal, velControlRapida, marcaAvance, marcaGiro, marcaVertical, marcaRapido,
               rapidoEnCurso, avanceAnterior);
}
