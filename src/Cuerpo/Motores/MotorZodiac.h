// Moves the inflatable boat: straight at its point, while its bow comes round by itself.
#pragma once

#include "Cuerpo/Motores/MotorBarca.h"

class MotorZodiac final : public MotorBarca {
 public:
  MotorZodiac();

  void IrAPuntoDirecto(const PosicionMundo& punto) override;  // stern first, to one behind it
  float GetVelocidad() const override;                        // both below 0 then
  float GetFactorVelocidad() const override;

 private:
  void PasoHaciaPunto() override;
  void PasoGiro() override { Vira(rumboObjetivo); }
  bool EnDestino() const override;
  bool YaEncarado() const override;

  void Vira(Angulo rumbo);
  bool SeHaPasado() const;
};
