// Up and down a ladder or a wall, and off it at either end.
#include <algorithm>

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Ventanas.h"

// --- Requests ---

void MotorPeaton::Escalas::Sube() { Dirige(true); }
void MotorPeaton::Escalas::Baja() { Dirige(false); }

void MotorPeaton::Escalas::Dirige(bool arriba) {
  if (m.animacionBloqueada) return;
  if (m.EstadoEspecialTerminable()) m.TerminaEstadoEspecial();
  if ((!Trepando() && !Parado()) || !Sostenido()) return;
  if (arriba && !subiendo && Trepando() && !Es(&DatosEscala::sobreValla) &&
      (Es(&DatosEscala::automatica) || Es(&DatosEscala::accesoEscotilla)))
    alturaSalidaArriba = Datos()->arriba.punto.z - kBajoLaValla;
  subiendo = arriba;
  Trepa(arriba && Trepando() ? Estado() : EP_ESCALANDO);
}

void MotorPeaton::Escalas::SubeHastaLaSalida() {
  if (m.animacionBloqueada) return;
  const DatosEscala* datos = Colgado() ? Datos() : nullptr;
  if (!datos || (!datos->destinoSubida.sector && !datos->colgadaDeVentana)) return m.FallaMovimiento();
  if (Estado() != EP_ESCALANDO && !Parado()) return;
  subiendo = true;
  Trepa(EP_ESCALANDO_HASTA_ALTURA);
  if (!datos->colgadaDeVentana) alturaFinalEscalada = datos->puntoSalidaSubida.z;
}

void MotorPeaton::Escalas::SeSuelta() {
  if (m.animacionBloqueada) return;
  const bool agarrandose =
      m.estadoPeaton == EP_INC_GANCHO_DESDE_ABAJO || m.estadoPeaton == EP_INC_GANCHO_POR_VALLA;
  if (!Trepando() && !Parado() && !agarrandose) return m.FallaMovimiento();
  m.caidas->SeDejaCaer(0);
  m.estado = EstadoMotor::EnMarcha;
}

bool MotorPeaton::Escalas::Detiene() {
  if (m.EnTransito() || !Sostenido()) return false;
  switch (EnEscala(m.EstadoSinPausa())) {
    case EP_INC_ESCALA_DESDE_ARRIBA:
    case EP_INC_ESCALA_POR_VALLA:
    case EP_SAL_ESCALA_POR_ARRIBA: SalePorArriba(); break;
    case EP_SAL_ESCALA_A_DESTINO_ARRIBA:
    case EP_INC_ESCALA_DESDE_DESTINO_ARRIBA:
    case EP_INC_ESCALA_DESDE_ABAJO:
    case EP_INC_ESCALA_DESDE_DESTINO_ABAJO:
    case EP_SAL_ESCALA_A_DESTINO_ABAJO: QuedaEnTierra(); break;
    default: QuedaQuieto();
  }
  return true;
}

bool MotorPeaton::Escalas::SigueColgado() {
  const EstadoPeaton estado = EnEscala(m.EstadoSinPausa());
  const bool sobreValla = estado == EP_SAL_ESCALA_POR_VALLA && m.ticksAnimacion > tickCambio;
  const bool baja = estado == EP_SAL_ESCALA_POR_ARRIBA || estado == EP_ESCALA_A_VENTANA_1 || sobreValla;
  if (!baja || !Sostenido()) return false;
  SueltaAnclas();
  m.SueltaAnimacion();
  Dueno().estadoFisico = muro ? EstadoFisico::EscalandoMuro : Postura();
  QuedaQuieto();
  return true;
}

// --- On it ---

void MotorPeaton::Escalas::Trepa(EstadoPeaton estado) {
  using enum AnimAvance;
  const auto elige = [this](AnimAvance sube, AnimAvance baja) { return subiendo ? sube : baja; };
  m.peticion.PonAvance(muro ? (m.andares->Tiene(Andares::kMuro) ? elige(SubirMuro, BajarMuro) : Ninguno)
                       : !m.andares->Tiene(Andares::kEscala) ? Escalar
                       : Cuerda()                            ? elige(SubirGarfio, BajarGarfio)
                                                             : elige(SubirEscala, BajarEscala));
  Dueno().estadoFisico = muro ? EstadoFisico::EscalandoMuro : Postura();
  alturaFinalEscalada = subiendo ? alturaSalidaArriba : AlturaDelPie();
  Cuenta(subiendo ? DatosEscala::kSubiendo : DatosEscala::kBajando);
  EntraEn(estado);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Escalas::QuedaQuieto() {
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(muro ? AnimQuieto::EnMuro : Cuerda() ? AnimQuieto::EnGarfio : AnimQuieto::EnEscala);
  Cuenta(DatosEscala::kQuieto);
  EntraEn(EP_QUIETO_EN_ESCALA);
  m.puedeAndar = false;
}

void MotorPeaton::Escalas::Avanza() {
  m.velocidadActual = subiendo ? pasoEscalada : -pasoEscalada;
  m.ProponQuedarse();
  m.propuesta.velocidad = {};
  const float z = m.propuesta.lugar.punto.z += m.velocidadActual;
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  if (subiendo ? z <= alturaFinalEscalada - kLlegada : z >= alturaFinalEscalada + kLlegada)
    return m.AplicaPropuesta();
  if (Estado() == EP_ESCALANDO) return subiendo ? LlegaArriba() : LlegaAbajo();
  m.AplicaPropuesta();
  QuedaQuieto();
  m.estado = EstadoMotor::Hecho;
}

// --- Getting off ---

// The animations of getting off are anchored at the top, and reach down from there.
void MotorPeaton::Escalas::LlegaArriba() {
  const DatosEscala* datos = Datos();
  if (datos && datos->colgadaDeVentana) {
    m.propuesta.lugar.punto.z = alturaFinalEscalada;
    m.AplicaPropuesta();
    if (!m.ventanas->EntraDesdeFuera(datos->ventana, EsGancho())) m.FallaMovimiento();
    return;
  }
  if (!Cima().sector) return m.FallaMovimiento();
  m.AplicaPropuesta();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::Andando;
  const bool porValla = datos ? datos->sobreValla : !SectorTransitable(*muro->vecino);
  const IdAnimacion animacion =
      porValla ? Segun(ANIM_SAL_ESCALA_POR_VALLA, ANIM_SAL_MURO_POR_VALLA, ANIM_SAL_GARFIO_POR_VALLA)
               : Segun(ANIM_SAL_ESCALA_POR_ARRIBA, ANIM_SAL_MURO_POR_ARRIBA, ANIM_SAL_GARFIO_POR_ARRIBA);
  const float subida = porValla && datos ? kBajoLaValla : AlturaDe(animacion);
  Dueno().FijaPosicionAnim(AAltura(m.Aqui(), alturaFinalEscalada + subida));
  if (porValla)
    AnimaConMarca(EP_SAL_ESCALA_POR_VALLA, animacion);
  else
    Anima(EP_SAL_ESCALA_POR_ARRIBA, animacion);
  m.velocidadActual = subida / static_cast<float>(porValla ? framesValla : m.ticksAnimacion);
}

void MotorPeaton::Escalas::LlegaAbajo() {
  if (EsGancho() && (!Datos()->llegaAlSuelo || !SectorTransitable(Suelo()))) {
    QuedaQuieto();
    m.estado = EstadoMotor::Hecho;
    return;
  }
  if (Cuelga() && !Datos()->llegaAlSuelo) return m.FallaMovimiento();
  m.propuesta.lugar.punto.z = alturaFinalEscalada;
  if (Suelo().suelo == TipoSuelo::Agua) return m.EmpiezaANadar();
  m.AplicaPropuesta();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::Andando;
  Anima(EP_SAL_ESCALA_POR_ABAJO,
        Segun(ANIM_SAL_ESCALA_POR_ABAJO, ANIM_SAL_MURO_POR_ABAJO, ANIM_SAL_GARFIO_POR_ABAJO));
}

void MotorPeaton::Escalas::Eleva() {
  m.ProponQuedarse();
  m.propuesta.lugar.punto.z += m.velocidadActual;
  m.AplicaPropuesta();
}

// False when the end that the climber is at leads nowhere else.
bool MotorPeaton::Escalas::PasaAlDestino() {
  const DatosEscala* datos = Datos();
  const bool abajo = Estado() == EP_SAL_ESCALA_POR_ABAJO;
  if (!datos || !(abajo ? datos->destinoBajada : datos->destinoSubida).sector) return false;
  const Angulo rumbo = abajo ? datos->anguloBajada : datos->anguloSubida;
  Dueno().PonPosicion(datos->Salida(!abajo), rumbo);
  Dueno().FijaPosicionAnim(Dueno().GetPosicion() - AAltura(VectorDe(rumbo) * (abajo ? 0 : kFondoSalida), 0));
  EntraEn(abajo ? EP_SAL_ESCALA_A_DESTINO_ABAJO : EP_SAL_ESCALA_A_DESTINO_ARRIBA);
  return true;
}

// Where the climber stands after getting off at the top; without a sector when there is no such place.
PosicionMundo MotorPeaton::Escalas::Cima() const {
  const DatosEscala* datos = Datos();
  if (datos && (datos->sobreValla || datos->destinoSubida.sector || !datos->bordeArriba))
    return datos->Salida(true);
  const BordeSector* borde = datos ? datos->bordeArriba : muro->gemelo;
  if (!datos && !SectorTransitable(*borde->sector)) {  // over a parapet, onto what lies behind it
    Punto2 dentro = borde->PuntoMasCercano(m.Aqui());
    borde->sector->AcercaPuntoAlCentro(dentro);
    const BordeSector* detras = borde->sector->SalidaRayo(dentro, borde->Normal()).borde;
    if (!detras || !detras->gemelo || !SectorTransitable(*detras->vecino)) return {};
    borde = detras->gemelo;
  }
  const Punto2 cerca = borde->PuntoMasCercano(m.Aqui()), adentro = borde->Normal();
  Punto2 punto = m.Aqui() + adentro * kFondoSalida;
  if (!borde->sector->ContienePunto(punto)) punto = borde->PuntoInterior(cerca, kFondoSalida / 2);
  return {borde->sector->EnSuelo(punto), borde->sector};
}

// The animation ends as high as it is anchored. Behind a fence that stands free that is above the ground.
PosicionMundo MotorPeaton::Escalas::TrasLaValla() const {
  PosicionMundo cima = Cima();
  if (Datos()) cima.punto.z = std::max(cima.punto.z, alturaFinalEscalada + kBajoLaValla);
  return cima;
}

void MotorPeaton::Escalas::SaltaDeLaValla() {
  constexpr float kSinSalto = 1;
  const PosicionMundo detras = TrasLaValla();
  if (!detras.sector || detras.punto.z < Cima().punto.z + kSinSalto) return SalePorArriba();
  m.ColocaEn(detras);
  SueltaAnclas();
  m.velocidadActual = 0;
  m.caidas->SigueSaltando();
}

void MotorPeaton::Escalas::SalePorArriba() {
  if (const PosicionMundo cima = Cima(); !PasaAlDestino() && cima.sector) m.ColocaEn(cima);
  QuedaEnTierra();
}

void MotorPeaton::Escalas::QuedaEnTierra() {
  Dueno().estadoFisico = EstadoFisico::Andando;
  m.caidas->TerminaAnimacionTemporizada();
}
