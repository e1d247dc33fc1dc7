// Movers among each other: who blocks, pushes or destroys whom.
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

// Only ever compared with the query at hand, so neither it nor the motors' copies are saved.
static uint64_t consultaColision = 1;

void Motor::NuevaConsultaColision() { ++consultaColision; }

bool Motor::YaHaEmpujado() const { return ultimoEmpuje == consultaColision; }

bool Motor::ChocaConBichos(const PoseMotor& pose) const {
  if (!dueno->forma) return false;
  for (const Bicho* otro : mundo->Conjunto(CHOC))
    if (otro != dueno && ChocaConBicho(pose, *otro)) return true;
  return false;
}

bool Motor::ChocaConAlguien(const PoseMotor& pose) {
  if (!dueno->forma || !dueno->GetSector()) return false;
  const PoseMotor aqui{dueno->GetAngulo(), 0, dueno->GetLugar(), {}};
  // Whoever lies in another already may get out of him.
  const auto sale = [&](const Bicho& otro) {
    return LongitudCuadrada(pose.lugar.punto - otro.GetPosicion()) >
               LongitudCuadrada(dueno->GetPosicion() - otro.GetPosicion()) &&
           ChocaConBicho(aqui, otro);
  };
  for (Bicho* otro : mundo->Conjunto(CHOC)) {
    if (otro == dueno || !otro->motor || !otro->motor->Solido() || !ChocaConBicho(pose, *otro) || sale(*otro))
      continue;
    Atropella(pose, *otro);
    if (!Aparta(pose, *otro)) return true;
  }
  return false;
}

void Motor::Atropella(const PoseMotor& pose, Bicho& otro) {
  const auto puede = [](const Motor& quien, const Motor& victima) {
    return quien.destruye && victima.destruible && quien.GetVelocidad() > 0;
  };
  const auto embiste = [](const Motor& quien, Punto2 hacia, Bicho& victima) {
    if (geometria::Separacion(geometria::Rumbo(quien.GetVectorVelocidad()), geometria::Rumbo(hacia)) >=
        mates::DeGrados(90))
      return;
    EnviaImpacto(victima, {.impacto = Impacto(TipoImpacto::Mortal), .atacante = quien.dueno});
  };
  const Punto2 hacia = EnPlanta(otro.GetPosicion() - pose.lugar.punto);
  if (puede(*this, *otro.motor))
    embiste(*this, hacia, otro);
  else if (puede(*otro.motor, *this))
    embiste(*otro.motor, hacia * -1, *dueno);
}

bool Motor::Aparta(const PoseMotor& pose, Bicho& otro) {
  constexpr float kFuerza = 1.1f;
  if (otro.tipoColision < dueno->tipoColision || YaHaEmpujado()) return false;
  ultimoEmpuje = consultaColision;
  if (pose.velocidad == Punto2()) return false;
  Motor& suyo = *otro.motor;
  // Else two that touch push each other on for ever, and out of what they were asked for.
  if (!EnMovimientoLibre() && (!cediendo || suyo.EnMovimientoLibre())) return false;
  suyo.AnulaEmpuje();
  suyo.RecibeEmpuje({dueno, pose.lugar.punto, pose.velocidad * kFuerza});
  if (!suyo.GetPose()) return false;
  PoseMotor empujado = *suyo.GetPose();
  suyo.cediendo = true;
  const bool cede = suyo.PuedeOcupar(empujado);
  suyo.cediendo = false;
  if (!cede || ChocaConForma(pose, otro, empujado.lugar.punto, empujado.angulo)) return false;
  suyo.AplicaPosicion(empujado);
  return true;
}
