#include "Cuerpo/Peaton/Empujes.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr float kMargen = 0.1f;
constexpr float kHondoQueAtropella = 4.5f;  // how far a vehicle gets into a body in one tick
constexpr float kVelocidadQueAtropella = 4, kVelocidadSiempreAtropella = 1.6f;
constexpr int32_t kTicksSobreAgua = 20;  // of a slide, when the water takes the body
constexpr std::array kExplosiones{ANIM_EXPLOSION_0, ANIM_EXPLOSION_1, ANIM_EXPLOSION_2, ANIM_EXPLOSION_3};

float RadioDeCilindro(const Bicho& bicho) {
  return bicho.forma && bicho.forma->Tipo() == TipoForma::Cilindro ? bicho.forma->RadioEnvolvente() : 0;
}

}  // namespace

void MotorPeaton::Empujes::Actualiza() {
  const bool empujadoTickAnterior = std::exchange(empujadoEsteTick, false);
  if (!m.ContactosSolidos().empty() || !m.Explosiones().empty()) AplicaEmpujes();
  if (m.estadoPeaton == EP_INICIO_EMPUJE && empujadoTickAnterior &&
      (!empujadoEsteTick || m.ticksAnimacion == 0))
    EmpiezaEmpujado();
}

void MotorPeaton::Empujes::AplicaEmpujes() {
  if (m.estadoPeaton == EP_TENDIDO || m.modo == MODO_HABITACULO || m.modo == MODO_TRANSPORTADO ||
      !Dueno().GetSector())
    return;
  Suma suma;
  for (Bicho* otro : m.ContactosSolidos())
    if (otro && otro->motor && otro->forma && !otro->GetTransporte() &&
        otro->tipoColision < Dueno().tipoColision)
      SumaContacto(*otro, suma);
  for (const ExplosionSentida& explosion : m.Explosiones()) {
    if (explosion.enDummy)
      suma.derriba = true;
    else
      SumaExplosion(explosion, suma);
  }
  // Nobody gets up from that, so it spares whoever survived it: a child, the squad's dog, an invulnerable.
  if (suma.derriba && !m.animacionBloqueada && (Dueno().estado & Bicho::kFueraDeJuego)) Derriba();
  if (suma.numEmpujes == 0 || EnElAire() || m.estadoPeaton == EP_EXPLOSION || m.estadoPeaton == EP_LANZADO)
    return;

  m.PasoRecto(suma.total * (1.f / static_cast<float>(suma.numEmpujes)));
  if (!m.PropuestaAceptable() || (!m.Explosiones().empty() && !CabeTendido(suma.total))) return;
  m.AplicaPropuesta();
  empujadoEsteTick = true;
  if (m.estadoPeaton == EP_REPOSO || m.estadoPeaton == EP_SEPARARSE || m.modo == MODO_HERIDO) return;
  if (m.animacionBloqueada)
    m.InmovilizaSegunModo();  // a body lands, and then lies
  else
    m.FallaMovimiento();
}

// --- What pushes ---

bool MotorPeaton::Empujes::Atropella(const Bicho& otro, Punto2 separacion) const {
  const float velocidad = std::abs(otro.motor->GetFactorVelocidad());
  return &otro == bichoQueEmpuja ||
         (velocidad > kVelocidadQueAtropella &&
          LongitudCuadrada(separacion) >= Cuadrado(kHondoQueAtropella)) ||
         (velocidad > kVelocidadSiempreAtropella && otro.motor->AtropellaSiempre());
}

void MotorPeaton::Empujes::SumaContacto(Bicho& otro, Suma& suma) {
  if (LongitudCuadrada(otro.GetPosicion() - Dueno().GetPosicion()) <= 1e-6f)  // no way out is the shortest
    m.ColocaEn(HastaDondeLlega(Dueno().GetLugar(), m.Aqui() + VectorDe(RumboPropio(Dueno().token))));
  const Punto2 separacion = VectorEmpujeForma(m.Aqui(), RadioDeCilindro(Dueno()), *otro.forma,
                                              {otro.GetPosicion(), otro.GetAngulo()}, kMargen);
  if (separacion != Punto2{} && !m.animacionBloqueada && Atropella(otro, separacion)) {
    Dueno().SetAnguloMarcado(geometria::Rumbo(separacion));
    bichoQueEmpuja = &otro;
    suma.derriba = true;
    EnviaImpacto(Dueno(),
                 {.impacto = Impacto(TipoImpacto::Caida), .atacante = &otro, .lugar = otro.GetLugar()});
    if (otro.habitaculo) otro.habitaculo->ExpulsaMarcados(Dueno());
  }
  const Punto2 desdeEl = m.Aqui() - EnPlanta(otro.GetPosicion());
  if (LongitudCuadrada(desdeEl) >= LongitudCuadrada(desdeEl + separacion)) return;
  suma.total = suma.total + separacion;
  ++suma.numEmpujes;
}

// To the rim of the blast, and facing it; each a little differently.
void MotorPeaton::Empujes::SumaExplosion(const ExplosionSentida& explosion, Suma& suma) {
  const Angulo propio = RumboPropio(Dueno().token);
  const Punto2 desdeElla = m.Aqui() - EnPlanta(explosion.lugar.punto);
  const float distancia = Longitud(desdeElla);
  const bool enElCentro = distancia < kMargen;
  const Angulo salida = enElCentro ? propio : geometria::Rumbo(desdeElla);
  suma.total = suma.total + VectorDe(salida) * (explosion.radio + kMargen +
                                                (enElCentro ? 0 : RadioDeCilindro(Dueno()) - distancia));
  ++suma.numEmpujes;
  suma.derriba = true;
  Dueno().SetAnguloMarcado(salida + kMediaVuelta + static_cast<Angulo>(static_cast<int32_t>(propio) / 18));
}

// --- Knocked down ---

uint32_t MotorPeaton::Empujes::ValorPropio() const {
  const Vector3& p = Dueno().GetPosicion();
  const std::string_view token = Dueno().token;
  const auto letras = static_cast<uint32_t>(token.size());
  const auto inicial = static_cast<uint32_t>(token.empty() ? 0 : static_cast<int8_t>(token[0]));
  return static_cast<uint32_t>(mates::Suelo(19 * p.z + 13 * p.y + 3 * p.x + 0.5)) +
         inicial * (letras * (letras - 1) / 2);
}

bool MotorPeaton::Empujes::EnElAire() const {
  return Dueno().GetPosicion().z > Suelo().GetAltura(m.Aqui()) + kAlturaSinCaida;
}

std::optional<PoseMotor> MotorPeaton::Empujes::Abertura() const {
  constexpr float kCerca = 50;
  const Bicho* paso = Dueno().GetObjetoSituado();
  PoseMotor salida;
  if (const auto* puerta = paso ? paso->Datos<DatosPuerta>() : nullptr)
    salida.lugar = puerta->acceso, salida.angulo = puerta->anguloAcceso;
  else if (const Transfer* ventana = GetTransferDeBicho(paso))
    salida.lugar = ventana->lugar, salida.angulo = ventana->angulo;
  const auto& [punto, sector] = salida.lugar;
  if (!sector || sector->escenario != Suelo().escenario ||
      Distancia2(EnPlanta(punto), m.Aqui()) > Cuadrado(kCerca) ||
      std::abs(punto.z - Dueno().GetPosicion().z) > kEscalonesPeaton.normal ||
      m.ObstaculoEn(salida.lugar).EsValido())
    return {};
  return salida;
}

void MotorPeaton::Empujes::Derriba() {
  const bool bucea = m.modo == MODO_BUCEO, cae = !bucea && EnElAire(), junto = !bucea && !cae && Abertura();
  uint32_t cuantas = kExplosiones.size();
  while (cuantas > 1 && !Dueno().TieneAnimacion(kExplosiones[cuantas - 1])) --cuantas;
  Dueno().PideAnimHerido(false);
  m.PonAnimacionTemporizada(m.animacionLibreActual = kExplosiones[junto ? 0 : ValorPropio() % cuantas]);
  ticksEmpuje = ++m.ticksAnimacion;
  if (bucea) return m.caidas->QuedaEnElAgua();
  if (cae) return m.caidas->CaeDerribado();
  m.EntraEnEstado(junto ? EP_EXPLOSION : EP_INICIO_EMPUJE);
  m.Bloquea();
}

// --- Beside a window or a door: the blast throws it back into the room from there ---

void MotorPeaton::Empujes::ActualizaExplosion() {
  constexpr int32_t kTicksJunto = 5;
  if (--m.ticksAnimacion > 0 && ticksEmpuje - m.ticksAnimacion <= kTicksJunto) return;
  const auto salida = Abertura();
  if (!salida) return EmpiezaEmpujado();
  constexpr float kImpulso = 10;
  Dueno().PonPosicion(salida->lugar, salida->angulo + kMediaVuelta);
  Dueno().SetObjetoSituado(nullptr);
  empuje = VectorDe(salida->angulo) * kImpulso;
  ticksEmpuje = m.ticksAnimacion + 1;
  m.velocidadActual = -1;
  m.EntraEnEstado(EP_LANZADO);
}

void MotorPeaton::Empujes::ActualizaLanzado() {
  const float z = Dueno().GetPosicion().z + m.velocidadActual;
  m.velocidadActual -= kGravedad;
  Resbala();
  if (z > Dueno().GetPosicion().z) m.ColocaEn({AAltura(m.Aqui(), z), &Suelo()});
  if (--m.ticksAnimacion > 0) return;
  if (EnElAire())
    m.caidas->CaeDerribado();
  else if (Suelo().EsAgua())
    m.caidas->CaeLanzadoAlAgua();
  else
    m.caidas->Yace();
}

// --- Everywhere else it slides on ---

void MotorPeaton::Empujes::ActualizaInicioEmpuje() {
  if (m.ticksAnimacion > 0) --m.ticksAnimacion;
  if (empujadoEsteTick) return;
  EmpiezaEmpujado();
  Resbala();
}

void MotorPeaton::Empujes::EmpiezaEmpujado() {
  empuje =
      bichoQueEmpuja && bichoQueEmpuja->motor ? bichoQueEmpuja->motor->GetVectorVelocidad() : m.velocidad;
  ticksEmpuje = m.ticksAnimacion + 1;
  m.EntraEnEstado(EP_EMPUJADO);
  m.Bloquea();
}

// False when the ground drops within half a body beyond the place proposed: it would lie half in the air. A
// wall as near moves the place away from it.
bool MotorPeaton::Empujes::CabeTendido(Punto2 rumbo) {
  constexpr float kMedioCuerpo = 20;
  const auto& [punto, sector] = m.propuesta.lugar;
  const Vector3 medio = AAltura(mates::Unitario(rumbo) * kMedioCuerpo, 0);
  const auto paso = Escenario::PasoRectoPosible(punto, punto + medio, sector, kEscalonesPeaton);
  if (paso) return true;
  const Sector* const detras = paso.borde ? paso.borde->vecino : nullptr;
  if (detras && detras->GetAltura(EnPlanta(paso.cruce)) < punto.z) return false;
  if (m.animacionBloqueada)  // whoever survives a blast stands
    m.propuesta.lugar = HastaDondeLlega(m.propuesta.lugar, EnPlanta(paso.parada - medio));
  return true;
}

void MotorPeaton::Empujes::Resbala() {
  const float queda = static_cast<float>(m.ticksAnimacion) / static_cast<float>(std::max(ticksEmpuje, 1));
  m.PasoRecto(empuje * (queda * queda * queda));
  if (m.PropuestaValida() && CabeTendido(empuje) &&
      (!m.HayObstaculoEn(m.propuesta.lugar) || (bichoQueEmpuja && m.bichoQueEstorba == bichoQueEmpuja)))
    m.AplicaPropuesta();
}

void MotorPeaton::Empujes::ActualizaEmpujado() {
  Resbala();
  if (Suelo().EsAgua() && m.ticksAnimacion < kTicksSobreAgua) {
    m.caidas->CaeLanzadoAlAgua();
  } else if (m.ticksAnimacion <= 0) {
    m.ColocaEn({Suelo().EnSuelo(m.Aqui()), &Suelo()});
    m.caidas->Yace();
  } else {
    --m.ticksAnimacion;
  }
}

void MotorPeaton::Empujes::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bichoQueEmpuja);
  flujo.Campos(empuje, ticksEmpuje, empujadoEsteTick);
}
