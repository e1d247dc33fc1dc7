#include "Cosas/Transportes/MotoresTransporte.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

void MotorMaquinaTren::Serializa(FlujoMemoria& flujo) {
  MotorObjeto::Serializa(flujo);
  flujo.Campo(velocidad);
}

bool MotorMaquinaTren::SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) {
  const Punto2 camino = EnPlanta(lugar.punto - dueno->GetPosicion());
  const bool puesta = MotorObjeto::SituaEn(lugar, a, valida);
  velocidad = puesta ? camino : Punto2();
  return puesta;
}

float MotorMaquinaTren::GetFactorVelocidad() const { return Longitud(velocidad); }

bool MotorMaquinaTren::PoseValida(const PoseMotor& p) const {
  return p.lugar.sector && p.lugar.sector->Es(Sector::kTransitable);
}

bool MotorGlobo::PoseValida(const PoseMotor& p) const {
  return p.lugar.sector && p.lugar.sector->Es(Sector::kTransitable) &&
         !p.lugar.sector->Es(Sector::kProximoIntransitable | Sector::kSinVehiculos);
}

bool MotorGlobo::ChocaConAlguien(const PoseMotor& p) {
  for (const Bicho* otro : mundo->Conjunto(CHOC))
    if (otro != dueno && otro->motor && otro->motor->Solido() && ChocaConBicho(p, *otro)) return true;
  return false;
}

bool MotorGlobo::EnSombra() const {
  constexpr float kAlturaSombra = 200;
  const Vector3& p = dueno->GetPosicion();
  return Motor::EnSombra() && p.z - dueno->GetSector()->GetAltura(EnPlanta(p)) < kAlturaSombra;
}
