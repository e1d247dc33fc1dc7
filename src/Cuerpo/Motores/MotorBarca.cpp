#include "Cuerpo/Motores/MotorBarca.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

bool SeFlota(const Sector& sector) {
  using enum TipoSuelo;
  return sector.suelo == Agua || sector.suelo == Orilla || sector.suelo == Submarino;
}

}  // namespace

bool SectorAptoZodiac(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && !sector.Es(Sector::kFueraMapa | Sector::kProximoIntransitable) &&
         SeFlota(sector);
}

MotorBarca::MotorBarca(Clase propia, const Casco& c)
    : MotorVehiculo([&] {
        propia.aceleracionAngular = 0.15f;
        propia.escalon = propia.bajada = 0.1f;
        propia.inerciaEmpujado = c.inercia;
        return propia;
      }()),
      casco(c) {
  velocidadGiro = mates::DeGrados(3);
}

void MotorBarca::IniciaEnMundo() {
  MotorVehiculo::IniciaEnMundo();
  const bool flota = dueno->GetSector() && SeFlota(*dueno->GetSector());
  dueno->estadoFisico = flota ? EstadoFisico::Nadando : EstadoFisico::Andando;
}

void MotorBarca::Serializa(FlujoMemoria& flujo) {
  MotorVehiculo::Serializa(flujo);
  flujo.Campos(origen, marchaAtras);
}

void MotorBarca::Actualiza() {
  if (empujes > 0) empuje = empuje * (1 / static_cast<float>(empujes));
  MotorVehiculo::Actualiza();
}

// --- Orders ---

void MotorBarca::CambiaModo(Modo nuevo) {
  MotorVehiculo::CambiaModo(nuevo);
  if (nuevo == Modo::Rodando || nuevo == Modo::Control) suavizado = true;
  if (nuevo == Modo::Control) marchaAtras = false;
  if (nuevo != Modo::Rodando) return;
  crucero = 0;
  estado = EstadoMotor::Hecho;
}

void MotorBarca::SetFactorVelocidad(float v) {
  MotorVehiculo::SetFactorVelocidad(std::max(-GetVelocidadMaxima(), std::min(v, GetVelocidadMaxima())));
}

void MotorBarca::GiraHaciaAngulo(Angulo a) {
  MotorVehiculo::GiraHaciaAngulo(Encarado(a, dueno->GetAngulo()) ? dueno->GetAngulo() : a);
}

bool MotorBarca::PuedeOcupar(PoseMotor& p) {
  PoseEmpujada(p);
  suavizado = true;
  return PoseValida(p) && (YaHaEmpujado() || !ChocaConAlguien(p));
}

bool MotorBarca::PuedeEntrarEnSector(const BordeSector& borde) const {
  Sector* desde = pose.lugar.sector;
  return MotorVehiculo::PuedeEntrarEnSector(borde) && desde &&
         Escenario::PasoRectoPosible(desde->centro, borde.vecino->centro, desde,
                                     {escalonMaximo, bajadaMaxima});
}

// --- The step ---

void MotorBarca::Gira(Angulo cuanto) {
  pose.anguloAvance = cuanto;
  pose.angulo = dueno->GetAngulo() + cuanto;
}

void MotorBarca::Amortigua(Angulo cuanto, float parte) {
  Gira(mates::DeUnidades(static_cast<int32_t>(cuanto) * static_cast<double>(parte)));
}

Angulo MotorBarca::AceleraHacia(Angulo rumbo, Angulo desde) const {
  return static_cast<int32_t>(rumbo - dueno->GetAngulo()) > 0 ? desde + aceleracionAngular
                                                              : desde - aceleracionAngular;
}

bool MotorBarca::Encarado(Angulo a, Angulo b) const {
  return geometria::Separacion(a, b) <= mates::DeGrados(casco.holguraRumbo);
}

void MotorBarca::CalculaPose() {
  switch (modo) {
    case Modo::Rodando:
      Amortigua(pose.anguloAvance, casco.frenoGiro);
      return Desplaza(pose, {}, casco.inercia);
    case Modo::Control: return PasoControl();
    case Modo::Girando: return PasoGiro();
    default: return PasoHaciaPunto();
  }
}

void MotorBarca::Aplica() {
  if (modo == Modo::Girando) {
    if (Encarado(pose.angulo, rumboObjetivo)) CambiaModo(Modo::Rodando);
    return AplicaOrientacion(pose);
  }
  if (modo == Modo::Rodando) {
    if (std::abs(GetVelocidad()) < casco.velocidadEnCalma &&
        geometria::Separacion(giro, 0) < mates::DeGrados(casco.giroEnCalma)) {
      CambiaModo(Modo::Parado);
      suavizado = false;
    }
  } else if (modo != Modo::Control) {
    if (EnDestino())
      CambiaModo(Modo::Rodando);
    else if (YaEncarado())
      CambiaModo(Modo::Recto);
  }
  AplicaPose();
}

// --- Direct control ---

void MotorBarca::Timon(bool izquierda) {
  if (!ObedeceMandos()) return;
  mandos.giro = true;
  const Angulo cuanto = geometria::Separacion(velocidadGiro, 0);
  velocidadGiro = izquierda != MarchaAtrasAlGirar() ? cuanto : 0 - cuanto;
}

void MotorBarca::PasoControl() {
  if (mandos.giro)
    Gira(GiroHacia(velocidadGiro, mates::DeGrados(casco.holguraTimon)));
  else
    Amortigua(pose.anguloAvance, casco.frenoGiroConMando);
  Punto2 deseada = pose.velocidad * 0.5f;
  if (mandos.avance) {
    const float marcha = marchas[Marcha()];
    deseada = Adelante() * (marcha < 0 ? -GetAceleracion() : GetAceleracion()) + velocidad;
    if (LongitudCuadrada(deseada) > marcha * marcha) deseada = mates::Unitario(deseada) * std::abs(marcha);
    deseada = Adelante() * static_cast<float>(ProductoEscalar(deseada, Adelante()));
  }
  Desplaza(pose, deseada, casco.inercia);
}

void MotorBarca::SeAtasca() {
  MotorVehiculo::SeAtasca();
  giro = 0;
}
