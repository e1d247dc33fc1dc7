// How a diver gets about: to a point, over an edge, up to the surface, or as the keys say.
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Mundo.h"

namespace {

constexpr Escalones kSinEscalones{BordeSector::kSinPaso, BordeSector::kSinPaso};
constexpr float kHundimiento = 1.3f;
constexpr float kRoce = 0.7f;  // what a tick leaves of a speed that nothing keeps up
constexpr float kEmpujeVertical = 0.2f, kMaximaVertical = 2;
constexpr Angulo kAceleracionGiro = Grados(1) / 2;

}  // namespace

void MotorPeaton::Buceo::Actualiza() {
  const EstadoPeaton estado = m.estadoPeaton;
  if (estado == EP_HUNDIRSE_BUCEANDO) return SigueHundiendose();
  if (estado != EP_BUCEAR_A_COTA && m.EstaSobrecargado()) {
    m.FallaMovimiento();
    SeHunde();
    return;
  }
  if (estado == EP_BUCEANDO || estado == EP_SUMERGIDO_TRAS_CAIDA) return SigueFlotando();
  PasoHaciaDestino();
  estado == EP_BUCEAR_A_PUNTO    ? SigueAPunto()
  : estado == EP_BUCEAR_POR_RUTA ? SiguePorRuta()
                                 : SigueSubiendo();
  m.cuerpo->ActualizaTorsion();
}

void MotorPeaton::Buceo::Aplica() {
  m.AplicaGiroPropuesta();
  m.AplicaPropuesta();
  Dueno().ColocaObjetoSecundario(Suelo().EnSuelo(m.Aqui()));
}

// --- To a point ---

// Whoever can't dive has fallen in, and only comes up, unless a cage on the bottom holds him.
bool MotorPeaton::Buceo::SoloEmerge() const {
  const EstadoPersonaje* const personaje = Dueno().personaje;
  return personaje && !Dueno().GetPortador() && !(personaje->capacidades & EstadoPersonaje::kBucea);
}

void MotorPeaton::Buceo::BuceaAPunto(const Vector3& punto, float paso) {
  if (!SoloEmerge() && m.Atiende()) Ve(punto, nullptr, paso);
}

void MotorPeaton::Buceo::BuceaPorRuta(const Vector3& punto, BordeSector& tramo, float paso) {
  if (!SoloEmerge() && m.Atiende()) Ve(punto, &tramo, paso);
}

void MotorPeaton::Buceo::Ve(const Vector3& punto, BordeSector* tramo, float velocidad) {
  if (m.modo != MODO_BUCEO || !(velocidad > 0) || m.EstaSobrecargado() ||
      (tramo && (!tramo->vecino || tramo->sector != Dueno().GetSector()))) {
    m.FallaMovimiento();
    SeHunde();
    return;
  }
  if (!tramo && LongitudCuadrada(punto - Dueno().GetPosicion()) <= Cuadrado(kLlegada))
    return m.TerminaEnReposo();
  m.puntoDestino = punto;
  m.cuerpo->ApuntaTorsion(punto);
  tramoRuta = tramo;
  Arranca(tramo ? EP_BUCEAR_POR_RUTA : EP_BUCEAR_A_PUNTO, velocidad);
}

void MotorPeaton::Buceo::Arranca(EstadoPeaton estado, float velocidad) {
  m.SueltaAnimacionDelEstado();
  m.factorVelocidad = velocidad;
  suavizaPaso = false;
  m.EntraEnEstado(estado);
  PonAnimacionBuceo();
  m.estado = EstadoMotor::EnMarcha;
}

// Whoever gets to the edge below its point goes straight up before it.
void MotorPeaton::Buceo::PasoHaciaDestino() {
  const Vector3 aqui = Dueno().GetPosicion(), camino = m.puntoDestino - aqui;
  m.angulo = EnPlanta(camino) == Punto2{} ? Dueno().GetAngulo() : geometria::Rumbo(EnPlanta(camino));
  m.PasoDeGiro(Grados(10));
  Vector3 paso = camino == Vector3{} ? camino : mates::VectorUnitario(camino) * m.factorVelocidad;
  if (std::exchange(suavizaPaso, true)) paso = AAltura(m.velocidad, m.velocidadActual) * 0.8f + paso * 0.2f;

  Vector3 hasta = aqui + paso;
  const auto fin = tramoRuta ? Escenario::LlegaAlBorde(aqui, hasta, &Suelo(), kSinEscalones, *tramoRuta)
                             : Escenario::PasoRectoPosible(aqui, hasta, &Suelo(), kSinEscalones);
  const bool enBorde = tramoRuta && fin && fin.borde == tramoRuta;
  if (enBorde && m.puntoDestino.z > hasta.z + kLlegada) {
    m.propuesta.lugar = {aqui + Vector3{0, 0, m.factorVelocidad}, &Suelo()};
  } else {
    if (enBorde) hasta = AAltura(EnPlanta(fin.parada), hasta.z);
    hasta.z = std::max(hasta.z, (fin ? *fin.sector : Suelo()).GetAltura(EnPlanta(hasta)));
    m.propuesta.lugar = {hasta, fin ? fin.sector : nullptr};
  }
  m.propuesta.velocidad = EnPlanta(paso);
  m.velocidadActual = m.propuesta.lugar.punto.z - aqui.z;
}

bool MotorPeaton::Buceo::HaLlegado() const {
  const Vector3 falta = m.puntoDestino - m.propuesta.lugar.punto,
                faltaba = m.puntoDestino - Dueno().GetPosicion();
  const auto pasa = [](float a, float b) { return a * b < 0 && std::abs(b) > 0.01f; };
  return LongitudCuadrada(falta) < std::max(Cuadrado(kLlegada), LongitudCuadrada(m.propuesta.velocidad)) ||
         pasa(falta.x, faltaba.x) || pasa(falta.y, faltaba.y) || pasa(falta.z, faltaba.z) || falta == faltaba;
}

void MotorPeaton::Buceo::SigueAPunto() {
  if (!m.PropuestaValida()) return m.FallaMovimiento();
  const bool llega = HaLlegado();
  Aplica();
  if (!llega) return Cabecea(m.velocidadActual);
  Flota();
  avanceAnterior = true;
  m.velocidadActual = 0;
  m.estado = EstadoMotor::Hecho;
}

// A step that is refused is tried again without its inertia; next to the point, the edge is simply crossed.
void MotorPeaton::Buceo::SiguePorRuta() {
  Sector* const siguiente = tramoRuta ? tramoRuta->vecino : nullptr;
  if (!siguiente) return m.FallaMovimiento();
  if (m.propuesta.lugar.sector != siguiente && LongitudCuadrada(m.puntoDestino - Dueno().GetPosicion()) <
                                                   Cuadrado(std::max(m.factorVelocidad, kLlegada))) {
    Punto2 dentro = EnPlanta(m.puntoDestino);
    siguiente->AcercaPuntoAlCentro(dentro);
    m.propuesta.lugar = {AAltura(dentro, std::max(m.puntoDestino.z, siguiente->GetAltura(dentro))),
                         siguiente};
  }
  const Sector* const sector = m.propuesta.lugar.sector;
  if (!m.PropuestaValida() || (sector != &Suelo() && sector != siguiente)) {
    suavizaPaso = false;
    m.AplicaGiroPropuesta();
    if (std::exchange(m.velocidad, {}) == Punto2{}) m.FallaMovimiento();
    return;
  }
  Aplica();
  if (sector == siguiente)
    m.TerminaEnReposo();
  else
    Cabecea(m.velocidadActual);
}

void MotorPeaton::Buceo::SigueSubiendo() {
  if (!m.PropuestaValida()) return m.FallaMovimiento();
  const bool llega = m.propuesta.lugar.punto.z > m.puntoDestino.z || HaLlegado();
  Aplica();
  if (!llega) return Cabecea(m.velocidadActual);
  m.velocidadActual = 0;
  m.estado = EstadoMotor::Hecho;
  if (emergerAlLlegar)
    EmergeEn(emersion);
  else
    Flota();
}

// --- With too much to carry ---

bool MotorPeaton::Buceo::SeHunde() {
  if (m.modo != MODO_BUCEO || !m.EstaSobrecargado()) return false;
  m.EntraEnEstado(EP_HUNDIRSE_BUCEANDO);
  m.velocidad = {};
  avanceAnterior = false;
  PonAnimacionQuieto();
  return true;
}

// On a slope it slides down.
void MotorPeaton::Buceo::SigueHundiendose() {
  constexpr float kResbala = 0.5f;
  if (!m.EstaSobrecargado()) return Flota();
  m.ProponQuedarse();
  m.propuesta.velocidad = {};
  if ((m.propuesta.lugar.punto.z -= kHundimiento) < Suelo().GetAltura(m.Aqui())) {
    const Punto2 cuesta = Suelo().Es(Sector::kPlano) ? Punto2{} : Punto2{Suelo().a, Suelo().b};
    const Punto2 abajo = cuesta == Punto2{} ? m.Aqui() : m.Aqui() - mates::Unitario(cuesta) * kResbala;
    m.ProponEnSuelo(Suelo().ContienePunto(abajo) ? abajo : m.Aqui(), Suelo());
  }
  m.AplicaPropuesta();
}

// --- By keys ---

bool MotorPeaton::ActivaControlDirecto(const VelocidadesControl& velocidades) {
  if (animacionBloqueada || !dueno->GetSector() || !SectorNadable(*dueno->GetSector())) return false;
  const bool empieza = IniciaControlDirecto();
  if (!buceo->SeHunde() && empieza) buceo->IniciaControl(velocidades);
  return empieza;
}

bool MotorPeaton::DesactivaControlDirecto() {
  return !animacionBloqueada && Motor::DesactivaControlDirecto();
}
void MotorPeaton::ControlAvanza() { buceo->Avanza(); }
void MotorPeaton::ControlGiraIzquierda() { buceo->Gira(true); }
void MotorPeaton::ControlGiraDerecha() { buceo->Gira(false); }
void MotorPeaton::ControlAccion1() { buceo->Sube(true); }
void MotorPeaton::ControlAccion2() { buceo->Sube(false); }
void MotorPeaton::ControlCorrer() { buceo->marcaRapido = true; }

void MotorPeaton::Buceo::IniciaControl(const VelocidadesControl& velocidades) {
  m.velocidadGiro = velocidades.giro;
  velControlNormal = velocidades.avance;
  velControlRapida = velocidades.carrera;
  marcaGiro = marcaAvance = marcaRapido = false;
  suavizaPaso = true;
  Flota();
}

bool MotorPeaton::Buceo::Teclea() {
  if (m.animacionBloqueada || SeHunde() || !m.controlDirecto || m.modo != MODO_BUCEO) return false;
  Flota();
  return true;
}

void MotorPeaton::Buceo::Avanza() {
  if (!Teclea()) return;
  float& limite = (rapidoEnCurso = marcaRapido) ? velControlRapida : velControlNormal;
  limite = std::abs(limite);
  marcaAvance = true;
}

void MotorPeaton::Buceo::Gira(bool positivo) {
  if (!Teclea()) return;
  const bool adelante = (marcaRapido ? velControlRapida : velControlNormal) >= 0;
  const Angulo cuanto = ErrorRumbo(m.velocidadGiro, 0);
  m.velocidadGiro = positivo == adelante ? cuanto : -cuanto;
  marcaGiro = true;
}

void MotorPeaton::Buceo::Sube(bool arriba) {
  if (!Teclea()) return;
  m.velocidadActual = arriba ? std::min(m.velocidadActual + kEmpujeVertical, kMaximaVertical)
                             : std::max(m.velocidadActual - kEmpujeVertical, -kMaximaVertical);
  marcaVertical = true;
}

// --- Afloat ---

void MotorPeaton::Buceo::Flota() {
  m.EntraEnEstado(EP_BUCEANDO);
  PonAnimacionBuceo();
}

void MotorPeaton::Buceo::PasoConInercia() {
  PropuestaPaso& p = m.propuesta;
  if (!marcaGiro)
    p.anguloAvance = static_cast<Angulo>(static_cast<int32_t>(p.anguloAvance) / 2);
  else if (ErrorRumbo(m.velocidadGiro, m.velocidadAngular) < Grados(2))
    p.anguloAvance = m.velocidadGiro;
  else
    p.anguloAvance = m.velocidadAngular + GiroHacia(m.velocidadAngular, m.velocidadGiro, kAceleracionGiro);
  p.angulo = Dueno().GetAngulo() + p.anguloAvance;

  if (marcaAvance) {
    const float limite = rapidoEnCurso ? velControlRapida : velControlNormal;
    const Punto2 frente = VectorDe(Dueno().GetAngulo());
    Punto2 impulso = m.velocidad + frente * (1.5f * m.aceleracion);
    if (Longitud(impulso) > limite) impulso = mates::Unitario(impulso) * limite;
    p.velocidad = frente * static_cast<float>(ProductoEscalar(impulso, frente));
  } else {
    p.velocidad = p.velocidad * kRoce;
  }
  if (suavizaPaso) p.velocidad = p.velocidad * 0.2f + m.velocidad * 0.8f;

  // Along a wall it slides; a step of the bottom that is higher than the diver is one.
  const Vector3 aqui = Dueno().GetPosicion();
  const auto prueba = [&](Punto2 hasta) {
    const auto filtro = [&](const Sector& s) {
      return SectorNadable(s) && s.GetAltura(hasta) <= aqui.z + kLlegada;
    };
    p.lugar.punto = AAltura(hasta, aqui.z);
    const auto paso = Escenario::PasoRectoPosibleFiltro(aqui, p.lugar.punto, &Suelo(), kSinEscalones, filtro);
    p.lugar.sector = paso ? paso.sector : nullptr;
    return paso.borde;
  };
  if (const BordeSector* pared = prueba(m.Aqui() + p.velocidad); pared && !p.lugar.sector) {
    Punto2 rozando = pared->PuntoMasCercano(m.Aqui() + p.velocidad);
    pared->sector->AcercaPuntoAlCentro(rozando);
    prueba(rozando);
  }
  if (m.PropuestaValida()) return;
  m.ProponQuedarse();
  p.velocidad = {};
}

void MotorPeaton::Buceo::GiraHaciaLoHondo() {
  const PropuestaPaso& p = m.propuesta;
  const auto fondo = [&p](Angulo rumbo) {
    return HastaDondeLlega(p.lugar, EnPlanta(p.lugar.punto) + VectorDe(rumbo)).punto.z;
  };
  const Angulo rumbo = p.angulo, giro = m.velAngularMaxima;
  const float recto = fondo(rumbo), aUnLado = fondo(rumbo + giro), alOtro = fondo(rumbo - giro);
  if (aUnLado < std::min(recto, alOtro))
    m.propuesta.angulo += giro;
  else if (alOtro < std::min(recto, aUnLado))
    m.propuesta.angulo -= giro;
}

// Between a unit above the bottom and the surface.
void MotorPeaton::Buceo::AjustaProfundidad() {
  PosicionMundo& lugar = m.propuesta.lugar;
  const float fondo = lugar.sector->GetAltura(EnPlanta(lugar.punto)) + 1, techo = Techo(lugar);
  const float z = std::max(lugar.punto.z, fondo) + m.velocidadActual;
  if (techo >= fondo - 1) {
    lugar.punto.z = std::max(std::min(z, techo), fondo);
  } else {  // too shallow to get in
    if (m.velocidadActual < 0) GiraHaciaLoHondo();
    m.ProponQuedarse();
  }
  if (lugar.punto.z != z) {
    m.velocidadActual = 0;
    marcaVertical = false;
  }
  Cabecea(m.velocidadActual);
}

// After a plunge it makes for the surface once that has spent itself, as does whoever can't dive.
void MotorPeaton::Buceo::SigueFlotando() {
  constexpr float kQuieto = 0.1f;
  PasoConInercia();
  AjustaProfundidad();
  if (marcaAvance) {
    m.SueltaAnimacion();
  } else {
    if (avanceAnterior && Dueno().TieneAnimacion(ANIM_BUCEANDO_PARAR)) m.PonAnimacion(ANIM_BUCEANDO_PARAR);
    PonAnimacionQuieto();
  }
  if (!marcaVertical) m.velocidadActual *= kRoce;
  Aplica();
  avanceAnterior = marcaAvance;
  const bool sube = m.estadoPeaton == EP_SUMERGIDO_TRAS_CAIDA || SoloEmerge();
  if (!sube || std::abs(m.velocidadActual) >= kQuieto) return;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(Dueno().GetEscenario());
  BuceaHastaEmersion(Dueno().GetPosicion(), true, grafico ? grafico->destinoSalidaBuceo : -1);
}
