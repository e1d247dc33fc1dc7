#include "Cuerpo/Motores/MotorVehiculo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr TipoSonido kChirrido = TipoSonido::SCHZ;

// A push in the direction that it already goes takes over only if it is the faster.
float Combina(float propia, float empuje) {
  if (propia > 0 && empuje > 0) return std::max(propia, empuje);
  if (propia <= 0 && empuje <= 0) return std::min(propia, empuje);
  return propia + empuje;
}

}  // namespace

MotorVehiculo::MotorVehiculo(const Clase& c) : clase(c), aceleracion(c.aceleracion) {
  solido = true;
  filtroSector = clase.filtro;
  escalonMaximo = clase.escalon;
  bajadaMaxima = clase.bajada;
}

bool MotorVehiculo::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  if (!Motor::LeerDefinicion(definicion, bicho)) return false;
  aceleracionAngular = mates::DeGrados(definicion.GetReal("ACELANGULAR", clase.aceleracionAngular));
  velocidadMaxima = definicion.GetReal("VELMAX", clase.velocidadMaxima);
  aceleracion = definicion.GetReal("ACEL", aceleracion);
  bicho.estadoFisico = EstadoFisico::Andando;
  if (clase.choque > 0) PrecargaSonidoFisico(kChirrido);
  return true;
}

void MotorVehiculo::IniciaEnMundo() {
  pose = {dueno->GetAngulo(), 0, dueno->GetLugar(), {}};
  giro = 0;
}

void MotorVehiculo::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  flujo.Campos(modo, modoSuspendido, desactivado, autotransferArmado, suavizado);
  for (const Modo m : {modo, modoSuspendido})
    if (m < Modo::Parado || m > Modo::Fallido) flujo.Falla("a vehicle's motor in a mode that there isn't");
  for (Mandos* m : {&mandos, &mandosPrevios}) flujo.Campos(m->avance, m->giro, m->correr, m->extra);
  flujo.Campos(pose.angulo, pose.anguloAvance, pose.velocidad);
  ::Serializa(flujo, pose.lugar);
  flujo.Campos(rumboObjetivo, velocidadGiro, giro, aceleracionAngular, destino, velocidad, crucero);
  flujo.Campos(marchas[0], marchas[1], marchas[2], velocidadMaxima, aceleracion, empuje, empujes);
  if (empujes < 0 || empujes > 1000000) flujo.Falla("a vehicle's motor with a wrong count of pushes");
}

// --- Modes and orders ---

void MotorVehiculo::CambiaModo(Modo nuevo) {
  modo = nuevo;
  if (modo == Modo::Empujado) suavizado = false;
  if (modo == Modo::Llegado) estado = EstadoMotor::Hecho;
  if (modo == Modo::Fallido) estado = EstadoMotor::Fallo;
  if (modo == Modo::Parado || modo == Modo::Llegado || modo == Modo::Fallido) {
    crucero = 0;
    velocidad = pose.velocidad = {};
    giro = pose.anguloAvance = 0;
  }
}

bool MotorVehiculo::SeMueve() const { return modo != Modo::Parado && modo < Modo::Llegado; }

bool MotorVehiculo::EnMovimientoLibre() const {
  if (modo == Modo::Control) return mandosPrevios.avance || mandosPrevios.giro;
  return SeMueve() && modo != Modo::Empujado && modo != Modo::Rodando;
}

void MotorVehiculo::Detiene(EstadoMotor queda) {
  if (desactivado) return;
  CambiaModo(Modo::Parado);
  estado = queda;
}

void MotorVehiculo::Desactiva() {
  Para();
  desactivado = true;
}

void MotorVehiculo::Pausa() {
  if (!desactivado && modo != Modo::Suspendido) modoSuspendido = std::exchange(modo, Modo::Suspendido);
}

void MotorVehiculo::Reanuda() {
  if (modo == Modo::Suspendido) modo = modoSuspendido;
}

void MotorVehiculo::SetFactorVelocidad(float v) {
  if (!desactivado) crucero = v;
}

float MotorVehiculo::GetFactorVelocidad() const {
  return modo != Modo::Control ? crucero : EnMovimientoLibre() ? marchas[Marcha()] : 0;
}

float MotorVehiculo::GetVelocidad() const { return Longitud(velocidad); }

void MotorVehiculo::IrConVelocidad(const PosicionMundo& punto, float v) {
  SetFactorVelocidad(v);
  IrAPuntoDirecto(punto);
}

bool MotorVehiculo::Alineados(Angulo a, Angulo b) {
  return geometria::Separacion(a, b) <= mates::DeGrados(2);
}

bool MotorVehiculo::PonDestino(const Vector3& punto, float cerca) {
  if (desactivado) return false;
  const Punto2 hacia = EnPlanta(punto - dueno->GetPosicion());
  if (LongitudCuadrada(hacia) <= cerca * cerca) {
    CambiaModo(Modo::Llegado);
    return false;
  }
  destino = punto;
  const bool detras =
      geometria::Separacion(dueno->GetAngulo(), geometria::Rumbo(hacia)) > mates::DeGrados(90);
  crucero = detras ? -std::abs(crucero) : std::abs(crucero);
  estado = EstadoMotor::EnMarcha;
  return true;
}

bool MotorVehiculo::Encara() {
  const Angulo rumbo = geometria::Rumbo(HaciaDestino(dueno->GetPosicion()));
  if (!Alineados(rumbo, dueno->GetAngulo())) return rumboObjetivo = rumbo, false;
  pose.angulo = rumbo;
  pose.anguloAvance = 0;
  AplicaOrientacion(pose);
  CambiaModo(Modo::Recto);
  return true;
}

void MotorVehiculo::GiraHaciaAngulo(Angulo a) {
  if (desactivado) return;
  if (Alineados(a, dueno->GetAngulo())) return CambiaModo(Modo::Llegado);
  rumboObjetivo = a;
  CambiaModo(Modo::Girando);
  estado = EstadoMotor::EnMarcha;
}

bool MotorVehiculo::SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) {
  return AtraviesaTransfer(lugar, a, valida, 0);
}

bool MotorVehiculo::AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int) {
  if (desactivado) return false;
  pose.lugar = lugar;
  pose.angulo = a;
  const bool cabe = !valida || (PoseValida(pose) && !ChocaConBichos(pose));
  CambiaModo(cabe ? Modo::Llegado : Modo::Fallido);
  if (cabe) dueno->PonPosicion(lugar, a);
  return cabe;
}

// --- Direct control ---

bool MotorVehiculo::ActivaControlDirecto(const VelocidadesControl& velocidades) {
  if (desactivado || !IniciaControlDirecto()) return false;
  SetVelocidadGiro(velocidades.giro);
  marchas = {velocidades.avance, velocidades.carrera, velocidades.extra};
  mandos = {};
  rumboObjetivo = dueno->GetAngulo();
  suavizado = true;
  CambiaModo(Modo::Control);
  return true;
}

bool MotorVehiculo::ObedeceMandos() {
  if (!controlDirecto || desactivado) return false;
  CambiaModo(Modo::Control);
  return true;
}

void MotorVehiculo::Acelera(float sentido) {
  if (!ObedeceMandos()) return;
  mandosPrevios.correr = mandos.correr;
  mandosPrevios.extra = mandos.extra;
  marchas[Marcha()] = std::abs(marchas[Marcha()]) * sentido;
  mandos.avance = true;
}

// --- The step ---

void MotorVehiculo::Actualiza() {
  CruzaAutotransfer();
  if (!SeMueve() && empujes > 0) CambiaModo(Modo::Empujado);
  if (SeMueve() && dueno->GetSector()) Paso();
  AnulaEmpuje();
  Motor::Actualiza();
}

void MotorVehiculo::CruzaAutotransfer() {
  Sector* sector = dueno->GetSector();
  const bool encima = sector && sector->Es(Sector::kAutotransferVehiculos);
  if (!std::exchange(autotransferArmado, !encima) || !encima) return;
  const Autotransfer* salto = mundo->Caminos().autotransfers.BuscaPorClave(sector);
  if (!salto || !salto->destino.sector || !salto->vehiculos) return;
  dueno->SetObjetoDestino(sector);
  const Vector3 desde = dueno->GetPosicion();
  const Angulo girado = salto->anguloDestino - salto->anguloOrigen;
  if (!SituaEn(salto->destino, dueno->GetAngulo() + girado, true) || !dueno->habitaculo) return;
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    VisorSigueABicho(*pasajero->bicho, desde, girado);
}

void MotorVehiculo::EmpiezaPaso() {
  pose.angulo = dueno->GetAngulo();
  pose.lugar = dueno->GetLugar();
  if (modo == Modo::Empujado)
    PoseEmpujada(pose);
  else
    CalculaPose();
  if (modo == Modo::Control) mandosPrevios = std::exchange(mandos, {});
}

void MotorVehiculo::Paso() {
  EmpiezaPaso();
  NuevaConsultaColision();
  for (int i = 0; i < std::max(clase.pasadas, 1); ++i)
    if (!Pasa()) return PasoBloqueado();
  Acepta();
}

bool MotorVehiculo::Pasa() {
  if (clase.pasadas > 0 && pose.lugar.sector && pose.lugar.punto != dueno->GetPosicion())
    CorrigeContraParedes(pose, geometria::Rumbo(EnPlanta(pose.lugar.punto - dueno->GetPosicion())),
                         rumboObjetivo);
  return PoseValida(pose) && !ChocaConAlguien(pose);
}

// Whatever it ran into may have wrecked it meanwhile.
void MotorVehiculo::Acepta() {
  if (!SeMueve()) return;
  if (modo != Modo::Empujado) return Aplica();
  if (empujes == 0) CambiaModo(Modo::Rodando);
  AplicaPosicion(pose);
  suavizado = true;
}

void MotorVehiculo::PasoBloqueado() {
  if (ResuelveMovimiento(pose)) {
    Chirria(Distancia(pose.lugar.punto, dueno->GetPosicion()), clase.roce, 35);
    if (!ChocaConAlguien(pose) && PoseValida(pose)) {
      Acepta();
      return AplicaOrientacion(pose);
    }
  } else {
    Chirria(Distancia(dueno->GetPosicion(), posicionAnterior), clase.choque, 15);
  }
  if (modo == Modo::Control)
    SeAtasca();
  else
    CambiaModo(Modo::Fallido);
}

void MotorVehiculo::SeAtasca() {
  rumboObjetivo = dueno->GetAngulo();
  velocidad = pose.velocidad = {};
}

void MotorVehiculo::Chirria(float distancia, float umbral, int32_t silencio) {
  if (cuentaAtras > 0 || umbral == 0 || !(distancia > umbral)) return;
  LanzaSonidoFisico(kChirrido, *dueno, std::clamp(0.15f * distancia, 0.5f, 1.0f));
  cuentaAtras = silencio;
}

Punto2 MotorVehiculo::Adelante() const { return geometria::Direccion(dueno->GetAngulo()); }

void MotorVehiculo::Desplaza(PoseMotor& p, Punto2 deseada, float inercia) const {
  if (empujes > 0) deseada = {Combina(deseada.x, empuje.x), Combina(deseada.y, empuje.y)};
  p.velocidad = suavizado ? velocidad * inercia + deseada * (1 - inercia) : deseada;
  Lleva(p, p.velocidad);
}

void MotorVehiculo::Lleva(PoseMotor& p, Punto2 paso) const {
  const Punto2 desde = EnPlanta(dueno->GetPosicion()), hasta = desde + paso;
  Sector* sector = dueno->GetSector();
  if (sector) sector = sector->escenario->GetSectorAlFinalDeSegmento(desde, hasta, sector);
  p.lugar = {sector ? sector->EnSuelo(hasta) : Vector3{hasta.x, hasta.y, dueno->GetPosicion().z}, sector};
}

void MotorVehiculo::PoseEmpujada(PoseMotor& p) {
  giro = 0;
  p.angulo = dueno->GetAngulo();
  Desplaza(p, p.velocidad, clase.inerciaEmpujado);
}

Angulo MotorVehiculo::GiroHacia(Angulo deseado, Angulo holgura) const {
  if (geometria::Separacion(deseado, giro) <= holgura) return deseado;
  return static_cast<int32_t>(deseado - giro) > 0 ? giro + aceleracionAngular : giro - aceleracionAngular;
}

bool MotorVehiculo::HaLlegado() const {
  const Punto2 falta = HaciaDestino(pose.lugar.punto);
  return LongitudCuadrada(falta) < 4 ||
         ProductoEscalar(EnPlanta(pose.lugar.punto - dueno->GetPosicion()), falta) <= 0;
}

void MotorVehiculo::AplicaRodando() {
  if (GetVelocidad() < 0.01f) {
    CambiaModo(Modo::Parado);
    if (estado == EstadoMotor::EnMarcha) estado = EstadoMotor::Fallo;  // the push has ended its way
    suavizado = false;
  }
  AplicaPose();
}

void MotorVehiculo::AplicaPose() {
  AplicaOrientacion(pose);
  AplicaPosicion(pose);
}

void MotorVehiculo::AplicaPosicion(const PoseMotor& p) {
  velocidad = p.velocidad;
  dueno->Coloca(p.lugar.sector ? p.lugar.sector->escenario->indice : dueno->GetEscenario(), p.lugar);
}

void MotorVehiculo::AplicaOrientacion(const PoseMotor& p) {
  giro = p.anguloAvance;
  dueno->SetAnguloMarcado(p.angulo);
}

// --- What is in the way ---

bool MotorVehiculo::PoseValida(const PoseMotor& p) const {
  if (!p.lugar.sector) return false;
  return dueno->forma ? FormaCabe(*dueno->forma, p.lugar, p.angulo) : filtroSector(*p.lugar.sector);
}

bool MotorVehiculo::FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const {
  return lugar.sector && SectoresBajoForma(forma, lugar, a, filtroSector, clase.escalon, false);
}

bool MotorVehiculo::PuedeEntrarEnSector(const BordeSector& borde) const {
  return borde.vecino && filtroSector(*borde.vecino);
}

bool MotorVehiculo::ChocaConBicho(const PoseMotor& p, const Bicho& otro) const {
  return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
}

// The pose's own scenario counts, which is another one behind an autotransfer.
bool MotorVehiculo::ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde,
                                  Angulo a) const {
  const Sector* propio = p.lugar.sector ? p.lugar.sector : dueno->GetSector();
  return dueno->forma && otro.forma && propio && otro.GetSector() &&
         propio->escenario == otro.GetSector()->escenario &&
         ChocanFormas(*dueno->forma, {p.lugar.punto, p.angulo}, *otro.forma, {donde, a});
}

bool MotorVehiculo::PuedeOcupar(PoseMotor& p) {
  PoseEmpujada(p);
  return PoseValida(p) ? !ChocaConAlguien(p) : ResuelveMovimiento(p);
}

// It rolls so fast that its motion along the push equals the push.
void MotorVehiculo::RecibeEmpuje(const RegistroEmpuje& registro) {
  ++empujes;
  const double aFavor = ProductoEscalar(Adelante(), registro.velocidad);
  const float k = aFavor == 0 ? 0 : static_cast<float>(aFavor) / LongitudCuadrada(registro.velocidad);
  if (std::abs(k) > 0.09f) empuje = empuje + Adelante() * (1 / k);
  CambiaModo(Modo::Empujado);
}

void MotorVehiculo::EmpujadoPor(Bicho& quien, float fuerza) {
  RecibeEmpuje({&quien, quien.GetPosicion(), geometria::Direccion(quien.GetAngulo()) * fuerza});
}

void MotorVehiculo::AnulaEmpuje() {
  empujes = 0;
  empuje = {};
}
