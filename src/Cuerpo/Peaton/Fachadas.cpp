#include "Cuerpo/Peaton/Fachadas.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

constexpr float kSobreElSuelo = 15;  // a floor so far above its feet is still under it

Vector3 Girado(const Vector3& punto, Punto2 centro, Angulo giro) {
  const Punto2 v = EnPlanta(punto) - centro, u = VectorDe(giro);
  return AAltura(centro + Punto2{v.x * u.x - v.y * u.y, v.x * u.y + v.y * u.x}, punto.z);
}

}  // namespace

// --- Requests ---

void MotorPeaton::Fachadas::IrAPuntoFinal(const Vector3& punto) {
  if (!m.animacionBloqueada) Ve(punto, nullptr, {}, false);
}

void MotorPeaton::Fachadas::IrAPunto(const Vector3& punto, DatosFachada& siguiente, const Vector3& transito,
                                     bool esquina) {
  if (!m.animacionBloqueada) Ve(punto, &siguiente, transito, esquina);
}

void MotorPeaton::Fachadas::SubeASalida() { VeAlExtremo(true); }
void MotorPeaton::Fachadas::BajaAPie() { VeAlExtremo(false); }

void MotorPeaton::Fachadas::AnulaCambio() {
  if (!m.animacionBloqueada) Vuelve();
}

void MotorPeaton::Fachadas::CompletaCambio() {
  if (!m.animacionBloqueada) Pasa();
}

DatosFachada* MotorPeaton::GetFachada() const {
  return modo == MODO_FACHADA ? fachadas->fachadaActual : nullptr;
}

// --- Holding on ---

bool MotorPeaton::Fachadas::Pegado() {
  if (m.GetFachada() && Dueno().GetSector() && !m.EnTransito()) return true;
  if (!m.EnTransito()) m.FallaMovimiento();
  return false;
}

void MotorPeaton::Fachadas::Asienta(DatosFachada* fachada) {
  if (fachadaActual) fachadaActual->QuitaBicho(Dueno());
  if ((fachadaActual = fachada)) fachada->AnadeBicho(Dueno());
  consultado = Sentido::Ninguno;
}

void MotorPeaton::Fachadas::PonRadio(float radio) {
  if (!Dueno().animador) return;
  if (!parametroDibujoInicial) parametroDibujoInicial = Dueno().animador->GetRadioVolumen();
  Dueno().animador->SetRadioVolumen(radio);
}

void MotorPeaton::Fachadas::SueltaAnclas() {
  Dueno().LiberaPuntoInicioAnim();
  Dueno().LiberaAnguloAnim();
  Dueno().LiberaPosicionAnim();
}

void MotorPeaton::Fachadas::SueltaSiSeHaIdo() {
  const bool saliendo =
      m.estadoPeaton == EP_FACHADA_ENCARAMARSE_VALLA || m.estadoPeaton == EP_FACHADA_SALIR_POR_ARRIBA;
  if (!fachadaActual || m.modo == MODO_FACHADA || saliendo) return;
  Asienta(nullptr);
  SueltaAnclas();
  if (parametroDibujoInicial) PonRadio(*parametroDibujoInicial);
  parametroDibujoInicial.reset();
}

void MotorPeaton::Fachadas::QuedaQuieto() {
  m.EntraEnEstado(EP_QUIETO_EN_FACHADA);
  m.velocidad = {};
  m.velocidadActual = 0;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::EnFachada);
  Dueno().estadoFisico = EstadoFisico::EnFachada;
}

bool MotorPeaton::Fachadas::Detiene() {
  if (m.EnTransito()) return false;
  if (m.EstadoFachadaTerminable()) TerminaAcceso();
  TerminaCambio();
  if (m.modo == MODO_FACHADA) QuedaQuieto();
  return true;
}

bool MotorPeaton::Fachadas::SigueColgado() {
  const EstadoPeaton estado = m.EstadoSinPausa();
  if ((estado != EP_FACHADA_ENCARAMARSE_VALLA && estado != EP_FACHADA_SALIR_POR_ARRIBA) || !fachadaActual ||
      colocadoAlSalir)
    return false;
  SueltaAnclas();
  m.SueltaAnimacion();
  QuedaQuieto();
  return true;
}

Sector* MotorPeaton::Fachadas::SectorEn(const Vector3& punto) const {
  return fachadaActual->SueloBajo(punto, kSobreElSuelo).sector;
}

// --- To a point, around the windows ---

bool MotorPeaton::Fachadas::Cerca(const Vector3& punto) const {
  return LongitudCuadrada(punto - Dueno().GetPosicion()) <= Cuadrado(kLlegada);
}

void MotorPeaton::Fachadas::Ve(const Vector3& punto, DatosFachada* siguiente, const Vector3& transito,
                               bool esquina) {
  if (!Pegado()) return;
  if (m.EstadoFachadaTerminable()) TerminaAcceso();
  TerminaCambio();
  const FachadaMap& mapa = fachadaActual->Mapa();
  m.puntoDestino = mapa.PuntoDelante(mapa.CoordenadasEnFachada(punto));
  m.factorVelocidad = kPaso;
  fachadaSiguiente = siguiente;
  puntoTransito = transito;
  giroEnEsquina = esquina;
  consultado = Sentido::Ninguno;
  SueltaAnclas();
  m.SueltaAnimacion();
  if (Cerca(m.puntoDestino)) return siguiente ? CambiaDeFachada() : Llega();
  if (!Apunta(Dueno().GetPosicion())) return;
  m.EntraEnEstado(siguiente ? EP_FACHADA_A_PUNTO : EP_FACHADA_A_PUNTO_FINAL);
  m.estado = EstadoMotor::EnMarcha;
}

// At the next point of the way; false, and the move fails, when there is none.
bool MotorPeaton::Fachadas::Apunta(const Vector3& desde) {
  const auto punto = fachadaActual->RodeaObstaculos(desde, m.puntoDestino);
  if (!punto) {
    m.FallaMovimiento();
    return false;
  }
  puntoFachada = *punto;
  const FachadaMap& mapa = fachadaActual->Mapa();
  const Punto2 d = mapa.CoordenadasEnFachada(puntoFachada) - mapa.CoordenadasEnFachada(Dueno().GetPosicion());
  using enum AnimAvance;
  m.peticion.PonAvance(std::abs(d.y) > std::abs(d.x) ? (d.y > 0 ? FachadaArriba : FachadaAbajo)
                                                     : (d.x > 0 ? FachadaDer : FachadaIzq));
  return true;
}

// False, and the move fails, when the step is refused.
bool MotorPeaton::Fachadas::PasoHacia(const Vector3& punto) {
  const Vector3 aqui = Dueno().GetPosicion();
  Vector3 hasta = punto == aqui ? aqui : aqui + mates::VectorUnitario(punto - aqui) * kPaso;
  if (LongitudCuadrada(punto - hasta) <= 2) hasta = punto;
  m.propuesta.velocidad = EnPlanta(hasta - aqui);
  m.velocidadActual = hasta.z - aqui.z;
  m.propuesta.lugar = {hasta, SectorEn(hasta)};
  const bool atrapado = m.ObstaculoEn(Dueno().GetLugar()).EsValido();  // what he is in already lets him out
  if (!(atrapado ? m.PropuestaValida() : m.PropuestaAceptable())) {
    m.FallaMovimiento();
    return false;
  }
  m.AplicaPropuesta();
  return true;
}

void MotorPeaton::Fachadas::SigueAPunto() {
  if (!PasoHacia(puntoFachada) || !Cerca(puntoFachada)) return;
  if (LongitudCuadrada(m.puntoDestino - puntoFachada) >= Cuadrado(kLlegada))
    Apunta(puntoFachada);
  else if (m.estadoPeaton == EP_FACHADA_A_PUNTO)
    CambiaDeFachada();
  else
    Llega();
}

// The gait stays on for a tick more, in case the way goes on.
void MotorPeaton::Fachadas::Llega() {
  m.EntraEnEstado(EP_FACHADA_LLEGADA);
  m.estado = EstadoMotor::Hecho;
}

// --- Straight on, as far as it goes ---

// False when it is already past the end of that way.
bool MotorPeaton::Fachadas::Consulta(Sentido hacia) {
  const Vector3 aqui = Dueno().GetPosicion();
  consultado = hacia;
  salida.reset();
  fachadaSiguiente = nullptr;
  pieAlcanzable = false;
  if (hacia == Sentido::Derecha || hacia == Sentido::Izquierda) {
    const auto lado = fachadaActual->AvanzaLateral(
        aqui, hacia == Sentido::Derecha ? DatosFachada::kDerecha : DatosFachada::kIzquierda);
    m.puntoDestino = lado.punto;
    fachadaSiguiente = lado.vecina;
    giroEnEsquina = lado.dobla;
    puntoTransito = lado.dobla ? lado.enVecina : lado.punto;
    return !lado.detras;
  }
  const auto tope = fachadaActual->AvanzaVertical(Dueno(), aqui, hacia == Sentido::Arriba);
  m.puntoDestino = tope ? tope->punto : aqui;
  if (hacia == Sentido::Abajo) {
    pieAlcanzable = tope && tope->libre;
    return true;
  }
  if (tope && tope->elemento) salida = *tope->elemento;
  return aqui.z < m.puntoDestino.z;
}

// Goes on by whatever is there; false when that is nothing.
bool MotorPeaton::Fachadas::LlegaAlExtremo() {
  if (salida)
    Sal(ElementoFachada(*salida));
  else if (pieAlcanzable && SobreSueloFirme())
    m.caidas->SaltaDeFachada();
  else if (fachadaSiguiente && (fachadaSiguiente->opciones & DatosFachada::kEnJuego))
    CambiaDeFachada();
  else
    return false;
  return true;
}

void MotorPeaton::Fachadas::VeAlExtremo(bool arriba) {
  if (m.animacionBloqueada || !Pegado()) return;
  if (m.EstadoFachadaTerminable()) TerminaAcceso();
  TerminaCambio();
  Consulta(arriba ? Sentido::Arriba : Sentido::Abajo);
  m.factorVelocidad = kPaso;
  m.peticion.PonAvance(arriba ? AnimAvance::FachadaArriba : AnimAvance::FachadaAbajo);
  m.EntraEnEstado(arriba ? EP_FACHADA_A_SALIDA : EP_FACHADA_A_PIE);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Fachadas::Mueve(bool vertical, bool positivo) {
  if (m.animacionBloqueada || !m.GetFachada()) return;
  switch (m.estadoPeaton) {
    case EP_MOVIMIENTO_FALLIDO:
    case EP_QUIETO_EN_FACHADA:
    case EP_FACHADA_A_PUNTO_FINAL:
    case EP_FACHADA_A_SALIDA:
    case EP_FACHADA_A_PIE:
    case EP_FACHADA_LLEGADA:
    case EP_FACHADA_CONTROL_DIRECTO: break;
    default: return;
  }
  using enum AnimAvance;
  m.peticion.PonAvance(vertical ? (positivo ? FachadaArriba : FachadaAbajo)
                                : (positivo ? FachadaDer : FachadaIzq));
  pedido = vertical ? (positivo ? Sentido::Arriba : Sentido::Abajo)
                    : (positivo ? Sentido::Derecha : Sentido::Izquierda);
  m.factorVelocidad = kPaso;
  m.EntraEnEstado(EP_FACHADA_CONTROL_DIRECTO);
  if (pedido == consultado || Consulta(pedido)) return;
  if (Sector* sector = SectorEn(m.puntoDestino)) m.ColocaEn({m.puntoDestino, sector});
}

void MotorPeaton::Fachadas::SigueGobernado() {
  if (std::exchange(pedido, Sentido::Ninguno) == Sentido::Ninguno) {
    if (m.estado == EstadoMotor::EnMarcha) m.estado = EstadoMotor::Hecho;
    return QuedaQuieto();
  }
  if (Cerca(m.puntoDestino))
    LlegaAlExtremo();
  else
    PasoHacia(m.puntoDestino);
}

// --- Onto the next facade ---

// The entity stays where it is until the end; only its picture swings round the corner.
void MotorPeaton::Fachadas::CambiaDeFachada() {
  constexpr float kAlPivote = 16.970562f;
  if (!fachadaSiguiente || !(fachadaSiguiente->opciones & DatosFachada::kEnJuego)) return m.FallaMovimiento();
  inicioCambio = Dueno().GetLugar();
  anguloInicioCambio = Dueno().GetAngulo();
  m.EntraEnEstado(EP_FACHADA_CAMBIO);
  const ConexionFachada* conexion = fachadaActual->ConexionCon(*fachadaSiguiente);
  if (!giroEnEsquina || !conexion) return Pasa();

  const bool derecha = fachadaActual->EsVecinaDerecha(*fachadaSiguiente);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.PonAnimacionTemporizada(
      derecha ? (conexion->convexa ? ANIM_FACHADA_CAMBIO_FACHADA2_DRH : ANIM_FACHADA_CAMBIO_FACHADA_DRH)
              : (conexion->convexa ? ANIM_FACHADA_CAMBIO_FACHADA2_IZQ : ANIM_FACHADA_CAMBIO_FACHADA_IZQ));
  ticksCambio = m.ticksAnimacion;
  // The animation itself turns a quarter.
  const Angulo resto = fachadaSiguiente->Rumbo() - fachadaActual->Rumbo() +
                       (derecha != conexion->convexa ? -Grados(90) : Grados(90));
  giroPorTick = static_cast<Angulo>(static_cast<int32_t>(resto) / ticksCambio);
  pivoteCambio = m.Aqui() + VectorDe(anguloInicioCambio + (derecha ? -Grados(45) : Grados(45))) * kAlPivote;
  const Angulo arco =
      geometria::Rumbo(EnPlanta(puntoTransito) - pivoteCambio) - geometria::Rumbo(m.Aqui() - pivoteCambio);
  pivotePorTick =
      derecha ? arco / static_cast<Angulo>(ticksCambio) : -(-arco / static_cast<Angulo>(ticksCambio));

  Dueno().estadoFisico = EstadoFisico::CambiandoDeFachada;
  Dueno().FijaPuntoInicioAnim(inicioCambio.punto);
  Dueno().FijaAnguloAnim(anguloInicioCambio);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Fachadas::SigueCambiando() {
  const Angulo hechos = static_cast<Angulo>(ticksCambio) - static_cast<Angulo>(m.ticksAnimacion);
  if (--m.ticksAnimacion <= 0) return Pasa();
  Dueno().FijaPuntoInicioAnim(Girado(inicioCambio.punto, pivoteCambio, giroPorTick * hechos));
  Dueno().FijaAnguloAnim(anguloInicioCambio + giroPorTick * hechos);
  Dueno().FijaPosicionAnim(Girado(inicioCambio.punto, pivoteCambio, pivotePorTick * hechos));
}

void MotorPeaton::Fachadas::Vuelve() {
  if (m.estadoPeaton != EP_FACHADA_CAMBIO) return;
  m.SueltaAnimacion();
  SueltaAnclas();
  Dueno().estadoFisico = EstadoFisico::EnFachada;
  Llega();
}

void MotorPeaton::Fachadas::Pasa() {
  if (m.estadoPeaton != EP_FACHADA_CAMBIO) return;
  Vuelve();
  Sector* sector =
      fachadaSiguiente ? fachadaSiguiente->SueloBajo(puntoTransito, kSobreElSuelo).sector : nullptr;
  if (!sector) return m.FallaMovimiento();
  Asienta(fachadaSiguiente);
  Dueno().PonPosicion({puntoTransito, sector}, fachadaActual->Rumbo());
}

void MotorPeaton::Fachadas::TerminaCambio() {
  if (ticksCambio / 2 < m.ticksAnimacion)
    Vuelve();
  else
    Pasa();
}

// --- The states ---

void MotorPeaton::Fachadas::Actualiza() {
  if (!fachadaActual) return m.caidas->SeDejaCaer(0);
  switch (m.estadoPeaton) {
    case EP_FACHADA_A_PUNTO:
    case EP_FACHADA_A_PUNTO_FINAL: return SigueAPunto();
    case EP_FACHADA_CAMBIO: return SigueCambiando();
    case EP_FACHADA_CONTROL_DIRECTO: return SigueGobernado();
    case EP_FACHADA_LLEGADA: return QuedaQuieto();
    default:
      if (PasoHacia(m.puntoDestino) && Cerca(m.puntoDestino) && !LlegaAlExtremo()) Llega();
  }
}

void MotorPeaton::Fachadas::RestauraTrasCarga() {
  if (fachadaActual) fachadaActual->AnadeBicho(Dueno());
}

void MotorPeaton::Fachadas::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, fachadaActual);
  SerializaRef(flujo, fachadaSiguiente);
  flujo.Campos(puntoFachada, puntoTransito, giroEnEsquina, parametroDibujoInicial, pieAlcanzable);
  for (Sentido* sentido : {&consultado, &pedido})
    SerializaIndice(flujo, *sentido, Sentido::Izquierda, "a direction on a facade");
  ::Serializa(flujo, salida);
  ::Serializa(flujo, inicioCambio);
  flujo.Campos(pivoteCambio, anguloInicioCambio, giroPorTick, pivotePorTick, ticksCambio);
  flujo.Campos(tickCambio, colocadoAlSalir);
}
