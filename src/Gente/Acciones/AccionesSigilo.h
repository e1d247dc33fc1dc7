// The actions of those who keep close to a wall or to somebody's back.
#pragma once

#include "Gente/Acciones/AccionActuar.h"
#include "Gente/Acciones/AccionesTrepar.h"

// Presses the character against a wall. He stays there when the action ends; the next walk takes him off.
class AUIrPegaoAPared final : public AccionModoMotor {
 public:
  AUIrPegaoAPared() : AccionModoMotor({IdAccion::IrPegaoAPared}) {}
  bool ProcesarOrden(const Orden& orden) override { return AccionFases::ProcesarOrden(orden); }
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;

  BordeSector* pared = nullptr;
};

// A knock that a guard comes to look into.
class AUGolpearPared final : public AccionFases {
 public:
  AUGolpearPared() : AccionFases({IdAccion::GolpearPared}) {}
  void Actualizar() override;

 private:
  void Empieza() override;
  void Deshace() override;
  void Golpea(IdAnimacion gesto);
};

class AUPegarseABicho final : public AccionFases {
 public:
  AUPegarseABicho() : AccionFases({IdAccion::PegarseABicho}) {}
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void Deshace() override;
};

// Where somebody would stand at this entity's back; no sector when something is in the way.
PosicionMundo EspaldaDe(const Bicho& bicho);

class AUEmpujar final : public AccionActuar {
 public:
  AUEmpujar();

 private:
  void HazEfecto(Bicho& objetivo) override;
};
