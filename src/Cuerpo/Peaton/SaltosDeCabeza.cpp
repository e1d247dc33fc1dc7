// Head first into the water, off a springboard or a cable.
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Saltos.h"
#include "Mundo/Bicho/DatosTrampolin.h"

void MotorPeaton::SaltaConTrampolin(const Bicho& trampolin) {
  constexpr float kLargo = 70, kBajada = 20, kCumbre = 60;
  if (!Atiende()) return;
  const auto* datos = trampolin.Datos<DatosTrampolin>();
  if (modo != MODO_LIBRE || !datos || ErrorRumbo(datos->angulo, dueno->GetAngulo()) >= Grados(5))
    return FallaMovimiento();
  PonAnimacionTemporizada(ANIM_SAL_MURO_POR_VALLA);
  // That one may be measured from a wall's top, below which it begins.
  if (dueno->TieneAnimacion(ANIM_TIRAR_CABEZA_T1)) PonAnimacion(ANIM_TIRAR_CABEZA_T1);
  saltos->EmpiezaArco(EP_TRAMPOLIN_SALTO, {0, kLargo, -kBajada}, kCumbre);
  dueno->estadoFisico = EstadoFisico::SaltandoValla;
}

void MotorPeaton::Saltos::CaeDeCabeza() {
  constexpr DesplazamientoAnim kSinSuAnimacion{0, 16.72f, -82.87f};
  constexpr float kCumbre = 10;
  constexpr IdAnimacion kCual = ANIM_CAER_BARRA_DE_CABEZA;
  m.PonAnimacionTemporizada(kCual);
  m.ticksAnimacion = m.ticksAnimacion < 3 ? 10 : m.ticksAnimacion - 2;
  EmpiezaArco(EP_CAER_DE_CABLE_DE_CABEZA,
              Dueno().TieneAnimacion(kCual) ? Dueno().GetDesplazamientoAnim(kCual) : kSinSuAnimacion,
              kCumbre);
  Dueno().estadoFisico = EstadoFisico::Saltando;
}

void MotorPeaton::Saltos::EmpiezaArco(EstadoPeaton estado, const DesplazamientoAnim& vuelo, float cumbre) {
  framesSalto = std::max(m.ticksAnimacion, 1);
  pasoSalto =
      VectorDe(Dueno().GetAngulo() + vuelo.angulo) * (vuelo.distancia / static_cast<float>(framesSalto));
  arco = CoeficientesArco(Dueno().GetPosicion().z, vuelo.altura, cumbre);
  m.EntraEnEstado(estado);
  m.tipoTransicion = TipoTransicion::DeCabeza;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.estado = EstadoMotor::EnMarcha;
}

// From a cable it drifts only over water. The board's arc is a tick ahead of its animation.
void MotorPeaton::Saltos::ActualizaArco() {
  const bool deCable = m.estadoPeaton == EP_CAER_DE_CABLE_DE_CABEZA;
  PasoDeSalto(framesSalto, deCable ? 0 : 1);
  PosicionMundo& lugar = m.propuesta.lugar;
  if (!lugar.sector || (deCable && (!lugar.sector->EsMojado() || !m.PropuestaAceptable())))
    lugar = {AAltura(m.Aqui(), lugar.punto.z), &Suelo()};
  const bool toca = m.velocidadActual < 0 && TocaSuelo();
  if (toca) m.ProponEnSuelo(EnPlanta(lugar.punto), *lugar.sector);
  m.AplicaPropuesta();
  if (m.ticksAnimacion > 0 && !toca) return;
  m.velocidad = {};
  m.PonAnimacion(ANIM_CAIDA_DE_CABEZA);
  m.caidas->EmpiezaCaida(Suelo().EsAgua() ? EP_CAIDA_AL_AGUA : EP_CAIDA);
  m.caidas->llegadaCorrecta = deCable;
}
