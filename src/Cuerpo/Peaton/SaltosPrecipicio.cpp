// The leap off a cliff, which ends in a fall or, over water, in a plunge.
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Saltos.h"

namespace {

// The animations' own measures.
constexpr float kAntesDelFilo = 12, kLargoSalto = 30.2f;
constexpr float kCumbre = 2.5f, kBajadaMaxima = 23.5f, kVelocidadAlCaer = -13;
constexpr int32_t kTicksMinimos = 10;
constexpr float kBordeCorto = 20;
constexpr float kRadioCharcoCaida = 30;

// Whoever stands beyond an end of the edge leaps a little way in from that end.
Punto2 PuntoDelFilo(const BordeSector& borde, Punto2 desde) {
  float t = ParametroProyeccion(desde, *borde.inicio, borde.direccion);
  if (t <= 0 || t >= 1) t = Longitud(borde.direccion) <= kBordeCorto ? 0.5f : t <= 0 ? 0.1f : 0.9f;
  return *borde.inicio + borde.direccion * t;
}

}  // namespace

void MotorPeaton::SaltaPrecipicio(BordeSector& borde) {
  if (Atiende()) saltos->SaltaPrecipicio(borde);
}

void MotorPeaton::Saltos::SaltaPrecipicio(BordeSector& borde) {
  if (m.modo != MODO_LIBRE || !borde.vecino) return m.FallaMovimiento();
  bordeSalto = &borde;
  m.angulo = RumboHaciaFuera(borde);
  m.velocidadGiro = m.velAngularMaxima;
  m.SueltaAnimacionDelEstado();
  m.EntraEnEstado(EP_ORIENTA_SALTO_PRECIPICIO);
  m.andares->PonGiroAlArrancar(m.angulo);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Saltos::ActualizaOrientaSaltoPrecipicio() {
  m.PasoDeGiro(m.velocidadGiro);
  m.AplicaGiroPropuesta();
  if (ErrorRumbo(m.angulo, m.propuesta.angulo) >= Grados(1)) return;
  if (!bordeSalto || !bordeSalto->vecino) return m.FallaMovimiento();
  m.andares->QuitaGiro();
  Sector& arriba = *bordeSalto->sector;
  sectorLlegada = bordeSalto->vecino;

  // Both ends are kept inside their sectors, however narrow.
  const Punto2 filo = PuntoDelFilo(*bordeSalto, m.Aqui()), adentro = bordeSalto->Normal();
  Punto2 desde = filo + adentro * std::clamp(arriba.SalidaRayo(filo, adentro).t, 0.f, kAntesDelFilo);
  const Punto2 vuelo = adentro * -kLargoSalto;
  const float cabe = std::clamp(sectorLlegada->SalidaRayo(desde, vuelo).t * 0.999999f, 0.f, 1.f);
  m.puntoDestino = sectorLlegada->EnSuelo(desde + vuelo * cabe);
  arriba.AcercaPuntoAlCentro(desde);
  Dueno().PonPosicion(despegue = {AAltura(desde, Dueno().GetPosicion().z), &arriba}, m.angulo);

  m.EntraEnEstado(EP_SALTO_PRECIPICIO);
  m.tipoTransicion = TipoTransicion::Precipicio;
  Dueno().estadoFisico = EstadoFisico::Cayendo;
  m.PonAnimacionTemporizada(sectorLlegada->suelo == TipoSuelo::Agua ? ANIM_SALTAR_PRECIPICIO_AGUA
                                                                    : ANIM_SALTAR_PRECIPICIO_TIERRA);
  framesSalto = m.ticksAnimacion = std::max(m.ticksAnimacion, kTicksMinimos);
  pasoSalto = (EnPlanta(m.puntoDestino) - desde) * (1 / static_cast<float>(framesSalto + 1));
  pasoAncla = pasoSalto * (cabe - 1);
  arco = CoeficientesArco(despegue.punto.z,
                          -std::min(std::abs(despegue.punto.z - m.puntoDestino.z), kBajadaMaxima), kCumbre);
}

void MotorPeaton::Saltos::ActualizaSaltoPrecipicio() {
  PasoDeSalto(framesSalto);
  if (!m.propuesta.lugar.sector || !sectorLlegada) return m.caidas->Desiste(despegue);
  Dueno().FijaPuntoInicioAnim(despegue.punto +
                              AAltura(pasoAncla * static_cast<float>(framesSalto - m.ticksAnimacion), 0));
  m.AplicaPropuesta();
  if (m.ticksAnimacion > 1) return;

  Dueno().LiberaPuntoInicioAnim();
  if (&Suelo() != sectorLlegada)  // a leap cut short by a narrow landing may not have cleared the edge
    m.ColocaEn({AAltura(EnPlanta(m.puntoDestino), Dueno().GetPosicion().z), sectorLlegada});
  m.caidas->SeDejaCaer(kVelocidadAlCaer);
  if (Suelo().suelo != TipoSuelo::Agua) return;
  Dueno().FijaAnguloAnim(Dueno().GetAngulo() + Grados(90));
  Dueno().SetZonaSeleccionCharco(kRadioCharcoCaida);
  m.PonAnimacion(ANIM_CAIDA_DE_CABEZA);
  m.caidas->EmpiezaCaida(EP_CAIDA_AL_AGUA);
}
