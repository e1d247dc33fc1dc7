#include "Cuerpo/Peaton/Paredes.h"

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Autotransfers.h"
#include "Mundo/Suelo/EscenarioParedes.h"

namespace {

constexpr float kSeparacion = 0.1f;
constexpr size_t kMaxBordes = 64;  // that meet at a corner

}  // namespace

// With its back to the edge. False while it has to turn first.
bool MotorPeaton::Paredes::SeArrima(BordeSector& borde, EstadoPeaton girando) {
  m.SueltaAnimacionDelEstado();
  m.ProponEnSuelo(borde.PuntoInterior(borde.PuntoMasCercano(m.Aqui()), kSeparacion), *borde.sector);
  m.ColocaEn(m.propuesta.lugar);
  return !m.giros->DebeGirar(RumboHaciaFuera(borde) + kMediaVuelta, girando);
}

void MotorPeaton::Paredes::ActualizaGirar() {
  m.PasoDeGiro(m.velocidadGiro);
  m.AplicaGiroPropuesta();
  if (ErrorRumbo(m.angulo, m.propuesta.angulo) >= Grados(1)) return;
  m.andares->QuitaGiro();
  if (m.estadoPeaton == EP_GIRAR_HACIA_PARED)
    QuedaPegado();
  else
    QuedaEnBorde();
}

// --- Against a wall ---

void MotorPeaton::PegateAPared(BordeSector& pared) {
  if (Atiende()) paredes->Pega(pared);
}

void MotorPeaton::AndaPegadoAPared(const Vector3& punto) {
  if (Atiende()) paredes->Anda(punto);
}

void MotorPeaton::Paredes::Pega(BordeSector& borde) {
  if (m.modo != MODO_LIBRE || !(borde.opciones & BordeSector::kTramoPared)) return m.FallaMovimiento();
  pared = &borde;
  if (m.clasePaso == ClasePaso::EnTierra) m.posturas->Adopta(EstadoFisico::Andando);
  if (SeArrima(borde, EP_GIRAR_HACIA_PARED)) QuedaPegado();
}

void MotorPeaton::Paredes::QuedaPegado() {
  m.EntraEnEstado(EP_PEGADO_A_PARED);
  m.puedeAndar = false;
  m.velocidad = {};
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::PegadoPared);
  Dueno().estadoFisico = EstadoFisico::PegadoPared;
  if (m.estado == EstadoMotor::EnMarcha) m.estado = EstadoMotor::Hecho;
}

bool MotorPeaton::Paredes::DeEsteLado(Punto2 punto) const {
  return ProductoCruz(pared->direccion, punto - *pared->inicio) >= 0;
}

void MotorPeaton::Paredes::Anda(const Vector3& punto) {
  if (m.modo != MODO_PEGADO_PARED || !pared) return m.FallaMovimiento();
  m.puntoDestino = punto;
  sentidoPared = ProductoEscalar(EnPlanta(punto) - m.Aqui(), pared->direccion) > 0;
  ladoDeLinea = DeEsteLado(EnPlanta(punto));
  puntoEnPared = pared->PuntoMasCercano(m.Aqui());
  m.EntraEnEstado(EP_ANDAR_PEGADO_A_PARED);
  m.peticion.PonQuieto(AnimQuieto::Ninguno);
  m.peticion.PonAvance(sentidoPared ? AnimAvance::ParedDer : AnimAvance::ParedIzq);
  m.estado = EstadoMotor::EnMarcha;
}

// False where the wall ends.
bool MotorPeaton::Paredes::SigueLaPared(Punto2 mira) {
  const float t = ParametroProyeccion(mira, *pared->inicio, pared->direccion);
  if (sentidoPared ? t <= 1 : t >= 0) return true;
  BordeSector* siguiente = ParedContigua(*pared, sentidoPared, kMaxBordes);
  if (siguiente) pared = siguiente;
  return siguiente != nullptr;
}

void MotorPeaton::Paredes::PasoPegadoAPared() {
  const Punto2 mira = puntoEnPared + mates::Unitario(pared->direccion) * (sentidoPared ? 1 : -1);
  m.propuesta.lugar.sector = nullptr;
  if (!SigueLaPared(mira)) return;
  puntoEnPared = pared->PuntoMasCercano(mira);
  Punto2 punto = pared->PuntoInterior(puntoEnPared, kSeparacion);
  if (!pared->sector->ContienePunto(punto)) pared->sector->AcercaPuntoAlCentro(punto = puntoEnPared);
  m.angulo = geometria::Rumbo(pared->Normal());
  m.propuesta.velocidad = punto - m.Aqui();
  m.ProponEnSuelo(punto, *pared->sector);
}

void MotorPeaton::Paredes::ActualizaAndarPegadoAPared() {
  if (!pared) return m.FallaMovimiento();
  const Punto2 meta = EnPlanta(m.puntoDestino);
  const float faltaba2 = Distancia2(meta, puntoEnPared);
  const BordeSector* antes = pared;
  PasoPegadoAPared();
  m.PasoDeGiro(m.velAngularMaxima);
  if (pared != antes) ladoDeLinea = DeEsteLado(meta);
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  const float falta2 = Distancia2(meta, puntoEnPared);
  if (falta2 < Cuadrado(kLlegada) || (falta2 > faltaba2 && ladoDeLinea)) return QuedaPegado();

  const Sector* anterior = &Suelo();
  m.AplicaPropuesta();
  m.AplicaGiroPropuesta();
  if (&Suelo() == anterior || AutotransferDe(anterior) || !m.ProponAutotransfer(&Suelo())) return;
  SaltaPorAutotransfer(Dueno(), m.propuesta.lugar, m.propuesta.angulo);
  m.SalDeEstadoFisico();
}

// --- At a corner ---

void MotorPeaton::ColocaEnBorde(BordeSector& borde, const AnimacionesBorde& cuales) {
  if (Atiende()) paredes->Coloca(borde, cuales);
}

void MotorPeaton::SalvaBorde() {
  if (Atiende() && estadoPeaton == EP_EN_BORDE) paredes->Salva();
}

void MotorPeaton::RetrocedeDeBorde() {
  if (Atiende() && estadoPeaton == EP_EN_BORDE_SALVADO) paredes->Retrocede();
}

void MotorPeaton::DejaBorde() {
  if (!Atiende()) return;
  if (modo != MODO_EN_BORDE) return FallaMovimiento();
  posturas->Adopta(EstadoFisico::Andando);
  estado = EstadoMotor::Hecho;
}

void MotorPeaton::Paredes::Coloca(BordeSector& borde, const AnimacionesBorde& cuales) {
  if (m.modo != MODO_LIBRE || !borde.gemelo) return m.FallaMovimiento();
  animaciones = cuales;
  if (SeArrima(borde, EP_GIRAR_HACIA_BORDE)) QuedaEnBorde();
  puntoBorde = Dueno().GetLugar();
}

void MotorPeaton::Paredes::QuedaEnBorde() {
  m.EntraEnEstado(EP_EN_BORDE);
  m.PonAnimacion(animaciones.espera);
  m.puedeAndar = false;
  Dueno().estadoFisico = EstadoFisico::ApostadoEsquina;
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Paredes::Salva() {
  const DesplazamientoAnim salto = Dueno().GetDesplazamientoAnim(animaciones.asomado);
  EmpiezaVuelta(EP_SALVAR_BORDE, animaciones.salida,
                VectorDe(Dueno().GetAngulo() + salto.angulo) * salto.distancia, animaciones.giroPositivo);
}

void MotorPeaton::Paredes::Retrocede() {
  EmpiezaVuelta(EP_VOLVER_AL_BORDE, animaciones.vuelta, EnPlanta(puntoBorde.punto) - m.Aqui(),
                !animaciones.giroPositivo);
}

void MotorPeaton::Paredes::EmpiezaVuelta(EstadoPeaton estado, IdAnimacion animacion, Punto2 camino,
                                         bool positiva) {
  m.EntraEnEstado(estado);
  m.tipoTransicion = TipoTransicion::Ninguna;
  m.PonAnimacionTemporizada(animacion);
  pasoVuelta = camino * (1 / static_cast<float>(m.ticksAnimacion));
  giroVuelta = kMediaVuelta / static_cast<Angulo>(m.ticksAnimacion);
  if (!positiva) giroVuelta = -giroVuelta;
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Paredes::ActualizaSalvarBorde() {
  if (--m.ticksAnimacion > 0) {
    const Vector3 hasta = Dueno().GetPosicion() + AAltura(pasoVuelta, 0);
    Sector* sector = Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo());
    if (!sector) return;
    m.ProponEnSuelo(EnPlanta(hasta), *sector);
    m.propuesta.velocidad = pasoVuelta;
    m.propuesta.angulo = Dueno().GetAngulo() + (m.propuesta.anguloAvance = giroVuelta);
    if (!m.PropuestaAceptable()) return;
    m.AplicaPropuesta();
    return m.AplicaGiroPropuesta();
  }
  if (m.estadoPeaton == EP_VOLVER_AL_BORDE) {
    m.ColocaEn(puntoBorde);
    QuedaEnBorde();
  } else {
    m.EntraEnEstado(EP_EN_BORDE_SALVADO);
    m.PonAnimacion(animaciones.asomado);
    m.estado = EstadoMotor::Hecho;
  }
  if (m.animacionBloqueada) m.InmovilizaSegunModo();
}

void MotorPeaton::Paredes::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, pared);
  flujo.Campos(sentidoPared, ladoDeLinea, puntoEnPared, pasoVuelta, giroVuelta, animaciones.giroPositivo);
  for (IdAnimacion* cual :
       {&animaciones.salida, &animaciones.vuelta, &animaciones.asomado, &animaciones.espera}) {
    flujo.Campo(*cual);
    if (*cual != kSinAnimacion && !EsAnimacion(*cual)) flujo.Falla("a walker waits with no known animation");
  }
  ::Serializa(flujo, puntoBorde);
}
