#include "Cuerpo/Motores/MotorRuedas.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Motores/MotorOrugas.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr float kInerciaRuedas = 0.7f;
using mates::kMediaVuelta;
constexpr int32_t kTopeVolante = 8, kVolanteQueDerrapa = 7, kTicksDerrape = 12;

}  // namespace

bool SectorAptoRuedas(const Sector& sector) {
  return SectorAptoOrugas(sector) && !sector.Es(Sector::kSoloAgachado);
}

MotorRuedas::MotorRuedas() : MotorVehiculo({.filtro = SectorAptoRuedas, .aceleracion = 0.1f, .pasadas = 2}) {}

bool MotorRuedas::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  maniobrabilidad = definicion.GetReal("MANIOBRABILIDAD", 0.5f);
  return MotorVehiculo::LeerDefinicion(definicion, bicho);
}

void MotorRuedas::Serializa(FlujoMemoria& flujo) {
  MotorVehiculo::Serializa(flujo);
  flujo.Campos(maniobrabilidad, acercandose, distanciaPrevia, derrape, ticksDerrape, volante, umbralDerrape);
  if (derrape < -1 || derrape > 1 || volante < -kTopeVolante || volante > kTopeVolante || ticksDerrape < 0)
    flujo.Falla("a skid that can't be");
}

void MotorRuedas::Actualiza() {
  volante -= (volante > 0) - (volante < 0);
  if (volante == 0) derrape = 0;
  MotorVehiculo::Actualiza();
}

void MotorRuedas::IrAPuntoDirecto(const PosicionMundo& punto) {
  if (PonDestino(punto.punto, 2) && !Encara()) EmpiezaAVirar();
}

void MotorRuedas::EmpiezaAVirar() {
  acercandose = false;
  distanciaPrevia = LongitudCuadrada(HaciaDestino(dueno->GetPosicion()));
  CambiaModo(Modo::Virando);
}

void MotorRuedas::CalculaPose() {
  switch (modo) {
    case Modo::Virando:
      Desplaza(pose, Adelante() * crucero, kInerciaRuedas);
      return Vira(geometria::Rumbo(HaciaDestino(dueno->GetPosicion())) + (crucero > 0 ? 0 : kMediaVuelta));
    case Modo::Control:
      Desplaza(pose, Adelante() * (mandos.avance ? marchas[Marcha()] : 0), kInerciaRuedas);
      Vira(rumboObjetivo);
      if (mandosPrevios.extra) Derrapa();
      return;
    case Modo::Girando: return GiraEnSitio();
    default:
      pose.anguloAvance = 0;
      return Desplaza(pose, Adelante() * (modo == Modo::Recto ? crucero : 0), kInerciaRuedas);
  }
}

void MotorRuedas::Vira(Angulo hacia) { Vira(hacia, Longitud(pose.velocidad)); }

void MotorRuedas::Vira(Angulo hacia, float andado) {
  const float grados = andado * maniobrabilidad;
  rumboObjetivo = pose.angulo =
      geometria::Acerca(pose.angulo, hacia, mates::DeGrados(std::min(grados, 180.0f)));
  pose.anguloAvance = pose.angulo - dueno->GetAngulo();
}

// Here the turn of a step is its size, whichever the side.
void MotorRuedas::GiraEnSitio() {
  if (geometria::Separacion(pose.angulo, rumboObjetivo) <= geometria::Separacion(pose.anguloAvance, 0)) {
    pose.angulo = rumboObjetivo;
    return;
  }
  giro = geometria::Separacion(giro, 0);
  pose.anguloAvance = GiroHacia(velocidadGiro, mates::DeGrados(1));
  pose.angulo = geometria::Acerca(pose.angulo, rumboObjetivo, pose.anguloAvance);
}

void MotorRuedas::Aplica() {
  if (modo == Modo::Rodando) return AplicaRodando();
  if (modo == Modo::Virando)
    SigueVirando();
  else if (modo == Modo::Recto ? HaLlegado() : modo == Modo::Girando && Alineados(pose.angulo, rumboObjetivo))
    CambiaModo(Modo::Llegado);
  AplicaPose();
}

void MotorRuedas::SigueVirando() {
  const Punto2 falta = HaciaDestino(pose.lugar.punto);
  const float distancia = LongitudCuadrada(falta);
  if (distancia < 4) return CambiaModo(Modo::Llegado);
  const float previa = std::exchange(distanciaPrevia, distancia);
  if (!acercandose)
    acercandose = distancia < previa;
  else if (Alineados(geometria::Rumbo(falta) + (crucero < 0 ? kMediaVuelta : 0), pose.angulo))
    CambiaModo(Modo::Recto);
  else if (distancia > previa)
    CambiaModo(Modo::Fallido);
}

// --- Direct control ---

bool MotorRuedas::ActivaControlDirecto(const VelocidadesControl& velocidades) {
  if (!MotorVehiculo::ActivaControlDirecto(velocidades)) return false;
  umbralDerrape = velocidades.extra * 0.975f;
  return true;
}

void MotorRuedas::Volantazo(int32_t lado) {
  if (ObedeceMandos()) rumboObjetivo += mates::DeGrados(MarchaAtrasAlGirar() ? -2 * lado : 2 * lado);
  volante = std::clamp(volante + 2 * lado, -kTopeVolante, kTopeVolante);
}

void MotorRuedas::Derrapa() {
  if (derrape == 0) {
    const int32_t lado = static_cast<int32_t>(pose.anguloAvance) < 0 ? -1 : 1;
    if (!(umbralDerrape > 0 && GetVelocidad() > umbralDerrape) || volante * lado < kVolanteQueDerrapa) return;
    derrape = lado;
    ticksDerrape = kTicksDerrape;
    volante = 0;
    return;
  }
  // The nose swings into the bend while the whole car slides out of it.
  const float fuerza = Longitud(pose.velocidad) / umbralDerrape * static_cast<float>(derrape);
  pose.velocidad = pose.velocidad * 0.99f;
  pose.angulo += mates::DeGrados(fuerza * 2.5f);
  rumboObjetivo = pose.angulo + mates::DeGrados(fuerza * 2.5f);
  const Punto2 adelante = Adelante();
  ResbalaHasta(EnPlanta(pose.lugar.punto) + Punto2{adelante.y, -adelante.x} * (6 * fuerza));

  const int32_t aFavor = volante * derrape;
  ticksDerrape = aFavor > 0 ? kTicksDerrape : ticksDerrape - (aFavor < 0 ? 3 * std::abs(volante) : 1);
  if (ticksDerrape <= 0) derrape = ticksDerrape = volante = 0;
}

void MotorRuedas::ResbalaHasta(Punto2 punto) {
  const Vector3& desde = dueno->GetPosicion();
  const PasoRecto paso = Escenario::PasoRectoPosible(desde, {punto.x, punto.y, desde.z}, dueno->GetSector(),
                                                     {escalonMaximo, bajadaMaxima});
  pose.lugar.sector = paso.sector;
  if (!paso) {
    punto = EnPlanta(paso.parada);
    const Punto2 falta = HaciaDestino(paso.parada);
    if (LongitudCuadrada(falta) >= 4 && ProductoEscalar(falta, EnPlanta(desde) - punto) < 0)
      pose.lugar.sector = nullptr;
  }
  if (pose.lugar.sector) pose.lugar.punto = pose.lugar.sector->EnSuelo(punto);
}
