#include "Cuerpo/Peaton/Cables.h"

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Cuerpo/Peaton/Saltos.h"

namespace {

constexpr float kPasoCable = 2;
constexpr Angulo kGiroCable = Grados(10);
constexpr float kSonda = 80;  // how far to a side one may drop

constexpr Cable::Lado Contrario(Cable::Lado lado) {
  return lado == Cable::kFin ? Cable::kInicio : Cable::kFin;
}

}  // namespace

// --- Requests ---

void MotorPeaton::Cables::VeAlExtremo(const Vector3& punto) {
  if (m.AtiendeEnPalo()) Ve(punto, true);
}

void MotorPeaton::Cables::VeAPunto(const Vector3& punto) {
  if (m.AtiendeEnPalo()) Ve(punto, false);
}

Cable* MotorPeaton::GetCable() const { return modo == MODO_CABLE ? cables->cableEnUso : nullptr; }

// --- Measures ---

float MotorPeaton::Cables::ProyectaEnCable(const Cable& cable, Punto2 punto) const {
  return cable.AlturaEnPunto(punto) - m.posturas->AlturaCuerpo();
}

Angulo MotorPeaton::Cables::Rumbo() const {
  return geometria::Rumbo(cableEnUso->Cuerda()) + (sentidoCable == Cable::kInicio ? kMediaVuelta : 0);
}

Punto2 MotorPeaton::Cables::MasCercano(Punto2 punto) const {
  const Punto2 inicio = cableEnUso->Punta(Cable::kInicio), cuerda = cableEnUso->Cuerda();
  return inicio + cuerda * std::clamp(ParametroProyeccion(punto, inicio, cuerda), 0.f, 1.f);
}

// Where there is no ground under the cable it keeps the sector that it had.
PosicionMundo MotorPeaton::Cables::ColgadoEn(Punto2 punto) const {
  const float z = ProyectaEnCable(*cableEnUso, punto);
  Sector* debajo = Suelo().escenario->GetSectorBajoPunto(AAltura(punto, z + Cable::kColgado));
  return {AAltura(punto, z), debajo ? debajo : &Suelo()};
}

// --- Getting on ---

void MotorPeaton::Cables::CuelgaDe(Cable& cable) {
  if (!m.AtiendeEnPalo()) return;
  if (m.modo != MODO_LIBRE || !Dueno().GetSector() || cable.GetEscenario() != Dueno().GetEscenario())
    return m.FallaMovimiento();
  m.SueltaAnimacion();
  m.ProponQuedarse();
  cableEnUso = &cable;
  sentidoCable = Contrario(cable.LadoMasCercano(m.Aqui()));
  if (!m.giros->DebeGirar(Rumbo(), EP_GIRAR_HACIA_CABLE)) Cuelga();
}

void MotorPeaton::Cables::Cuelga() {
  const PosicionMundo debajo = ColgadoEn(MasCercano(m.Aqui()));
  m.ColocaEn({debajo.sector->EnSuelo(EnPlanta(debajo.punto)), debajo.sector});
  m.EntraEnEstado(EP_COLGARSE_DE_CABLE);
  m.posturas->PonCuerpoEntero();
  Dueno().estadoFisico = EstadoFisico::PasandoCable;
  m.PonAnimacionTemporizada(ANIM_COLGARSE_BARRA);
}

void MotorPeaton::Cables::SaleDelPalo(Cable& cable) {
  cableEnUso = &cable;
  sentidoCable = cable.LadoMasCercano(m.Aqui());
  Dueno().SetAnguloMarcado(m.angulo = Rumbo());
  m.EntraEnEstado(EP_SALIR_PALO_POR_ARRIBA);
  Dueno().estadoFisico = EstadoFisico::PasandoCable;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.PonAnimacionTemporizada(ANIM_SAL_PALO_POR_ARRIBA);
}

void MotorPeaton::Cables::Termina() {
  if (!cableEnUso || !Dueno().GetSector()) return m.FallaMovimiento();
  m.ColocaEn(ColgadoEn(MasCercano(m.Aqui())));
  Engancha(m.estadoPeaton == EP_COLGARSE_DE_CABLE ? EP_QUIETO_EN_CABLE : EP_COLGADO_EN_CABLE,
           EstadoFisico::PasandoCable);
}

void MotorPeaton::Cables::CuelgaDePunta(Cable& cable) {
  cableEnUso = &cable;
  const Cable::Lado cerca = cable.LadoMasCercano(m.Aqui());
  sentidoCable = Contrario(cerca);
  Dueno().PonPosicion(ColgadoEn(cable.Punta(cerca)), m.angulo = Rumbo());
  Engancha(EP_QUIETO_EN_CABLE, EstadoFisico::PasandoCable);
}

void MotorPeaton::Cables::CuelgaEnVentana(Cable& cable) {
  cableEnUso = &cable;
  const Punto2 punto = MasCercano(m.Aqui());
  m.ColocaEn({ColgadoEn(punto).punto, Suelo().ContienePunto(punto) ? &Suelo() : ColgadoEn(punto).sector});
  Engancha(EP_QUIETO_EN_VENTANA, EstadoFisico::PasandoCanalon);
}

// The cable hears of it last, since its current may strike at once.
void MotorPeaton::Cables::Engancha(EstadoPeaton estado, EstadoFisico postura) {
  m.SueltaAnimacion();
  m.EntraEnEstado(estado);
  m.puedeAndar = false;
  m.velocidad = m.propuesta.velocidad = {};
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::EnBarra);
  Dueno().estadoFisico = postura;
  m.estado = EstadoMotor::Hecho;
  if (m.animacionBloqueada)
    m.InmovilizaSegunModo();
  else
    cableEnUso->Sube(Dueno());
}

void MotorPeaton::Cables::SueltaSiSeHaIdo() {
  if (!cableEnUso || m.modo == MODO_CABLE || m.modo == MODO_VENTANA || m.modo == MODO_AGARRANDO_CABLE ||
      m.estadoPeaton == EP_GIRAR_HACIA_CABLE)
    return;
  std::exchange(cableEnUso, nullptr)->Baja(Dueno());
}

// --- On it ---

bool MotorPeaton::Cables::Sostenido() {
  if (m.modo == MODO_CABLE && cableEnUso && Dueno().GetSector()) return true;
  m.FallaMovimiento();
  return false;
}

void MotorPeaton::Cables::QuedaQuieto() {
  const bool avanzaba = m.peticion.AvancePuesto() == AnimAvance::PasarBarra;
  if (cableEnUso) Dueno().SetAnguloMarcado(Rumbo());
  m.andares->QuitaGiro();
  m.EntraEnEstado(EP_QUIETO_EN_CABLE);
  m.velocidad = {};
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::EnBarra);
  if (avanzaba) m.PonAnimacionTemporizada(ANIM_PARAR_EN_BARRA);
  if (m.estado == EstadoMotor::EnMarcha) m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Cables::Ve(const Vector3& punto, bool alExtremo) {
  if (!Sostenido()) return;
  m.SueltaAnimacion();
  m.andares->QuitaGiro();
  Dueno().SetAnguloMarcado(Rumbo());
  m.puntoDestino = AAltura(MasCercano(EnPlanta(punto)), punto.z);
  m.estado = EstadoMotor::EnMarcha;

  const Punto2 camino = EnPlanta(m.puntoDestino) - m.Aqui();
  const bool yaEsta = LongitudCuadrada(camino) < 0.01f;
  const Cable::Lado hacia = yaEsta ? cableEnUso->LadoMasCercano(m.Aqui())
                            : ProductoEscalar(camino, cableEnUso->Cuerda()) < 0 ? Cable::kInicio
                                                                                : Cable::kFin;
  if (hacia != sentidoCable)
    EmpiezaGiro(hacia, alExtremo ? EP_CABLE_GIRAR_A_EXTREMO : EP_CABLE_GIRAR_A_PUNTO);
  else
    Arranca(alExtremo ? EP_CABLE_A_EXTREMO : EP_CABLE_A_PUNTO);
}

void MotorPeaton::Cables::Arranca(EstadoPeaton estado) {
  m.EntraEnEstado(estado);
  m.peticion.PonQuieto(AnimQuieto::EnBarra);
  m.peticion.PonAvance(AnimAvance::PasarBarra);
}

void MotorPeaton::Cables::EmpiezaGiro(Cable::Lado hacia, EstadoPeaton estado) {
  sentidoCable = hacia;
  m.angulo = Rumbo();
  m.EntraEnEstado(estado);
  m.peticion.PonGiro(AnimGiro::Barra180, kMediaVuelta);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::Ninguno);
}

// Always the same way round, which is the animation's.
void MotorPeaton::Cables::SigueGirando() {
  const Angulo falta = Dueno().GetAngulo() - m.angulo;
  const bool acaba = falta < kGiroCable + Grados(1);
  m.propuesta.anguloAvance = acaba ? -falta : -kGiroCable;
  m.propuesta.angulo = Dueno().GetAngulo() + m.propuesta.anguloAvance;
  m.AplicaGiroPropuesta();
  if (!acaba) return;
  m.andares->QuitaGiro();
  if (m.estadoPeaton == EP_CABLE_GIRO) return QuedaQuieto();
  Arranca(m.estadoPeaton == EP_CABLE_GIRAR_A_EXTREMO ? EP_CABLE_A_EXTREMO : EP_CABLE_A_PUNTO);
}

void MotorPeaton::Cables::Avanza() {
  const bool aPunto = m.estadoPeaton == EP_CABLE_A_PUNTO;
  const Punto2 meta = aPunto ? EnPlanta(m.puntoDestino) : cableEnUso->Punta(sentidoCable);
  const bool llega = Distancia2(meta, m.Aqui()) <= Cuadrado(kPasoCable + kLlegada);
  m.propuesta.velocidad = llega ? Punto2{} : mates::Unitario(meta - m.Aqui()) * kPasoCable;
  m.propuesta.lugar = ColgadoEn(llega ? meta : m.Aqui() + m.propuesta.velocidad);
  if (m.HayObstaculoEn(m.propuesta.lugar)) return m.FallaMovimiento();
  m.AplicaPropuesta();
  if (llega && (aPunto || !PasaACableSiguiente())) QuedaQuieto();
}

bool MotorPeaton::Cables::PasaACableSiguiente() {
  Cable* siguiente = cableEnUso->CableEn(sentidoCable);
  if (!siguiente) return false;
  sentidoCable = Contrario(siguiente->LadoMasCercano(cableEnUso->Punta(sentidoCable)));
  std::exchange(cableEnUso, siguiente)->Baja(Dueno());
  Dueno().PonPosicion(ColgadoEn(MasCercano(m.Aqui())), m.angulo = Rumbo());
  siguiente->Sube(Dueno());
  return true;
}

// --- Steered ---

void MotorPeaton::Cables::Gobierna(Angulo rumbo) {
  if (m.estadoPeaton == EP_QUIETO_EN_CABLE || m.estadoPeaton == EP_COLGADO_EN_CABLE ||
      m.estadoPeaton == EP_MOVIMIENTO_FALLIDO) {
    m.SueltaAnimacion();
    Arranca(EP_CABLE_CONTROL_DIRECTO);
  }
  if (m.estadoPeaton != EP_CABLE_CONTROL_DIRECTO) return;
  m.angulo = rumbo;
  controlRecibido = true;
}

void MotorPeaton::Cables::SigueGobernado() {
  if (!std::exchange(controlRecibido, false)) return QuedaQuieto();
  const bool atras = ErrorRumbo(m.angulo, geometria::Rumbo(cableEnUso->Cuerda())) > Grados(90);
  const Cable::Lado hacia = atras ? Cable::kInicio : Cable::kFin;
  if (hacia == sentidoCable)
    Avanza();
  else
    EmpiezaGiro(hacia, EP_CABLE_GIRO);
}

// --- Letting go ---

void MotorPeaton::Cables::Suelta() {
  if (!m.AtiendeEnPalo() || !Sostenido()) return;
  if (Suelo().suelo == TipoSuelo::Agua && m.caidas->SePuedeCaerEn(Suelo())) return m.saltos->CaeDeCabeza();
  const Punto2 largo = mates::Unitario(cableEnUso->Cuerda()) * kSonda, lado{-largo.y, largo.x};
  if (!m.caidas->CaeHaciaUnLado({{}, lado, lado * -1, largo, largo * -1})) m.FallaMovimiento();
}

void MotorPeaton::Cables::SueltaEnVentana() {
  if (!m.Atiende()) return;
  if (m.modo != MODO_VENTANA || !Dueno().GetSector() || !m.caidas->SePuedeCaerEn(Suelo()))
    return m.FallaMovimiento();
  m.caidas->SeDescuelga(ANIM_SALTO_BARANDA_T3);
}

// --- The states ---

void MotorPeaton::Cables::Actualiza() {
  if (!cableEnUso) return m.caidas->SeDejaCaer(0);
  switch (m.estadoPeaton) {
    case EP_GIRAR_HACIA_CABLE: return m.giros->AcabaDeGirar() ? Cuelga() : void();
    case EP_CABLE_A_EXTREMO:
    case EP_CABLE_A_PUNTO: return Avanza();
    case EP_CABLE_CONTROL_DIRECTO: return SigueGobernado();
    default: return SigueGirando();
  }
}

void MotorPeaton::Cables::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, cableEnUso);
  bool haciaElFin = sentidoCable == Cable::kFin;
  flujo.Campos(haciaElFin, controlRecibido);
  sentidoCable = haciaElFin ? Cable::kFin : Cable::kInicio;
}
