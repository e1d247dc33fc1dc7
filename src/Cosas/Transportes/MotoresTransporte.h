// The motors of a train's engine and of a balloon, which their behaviours move from place to place.
#pragma once

#include "Cuerpo/Motores/MotorObjeto.h"

// Each time that it is put somewhere, the way there is its velocity.
class MotorMaquinaTren final : public MotorObjeto {
 public:
  void Serializa(FlujoMemoria& flujo) override;
  bool SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) override;
  Punto2 GetVectorVelocidad() const override { return velocidad; }
  float GetFactorVelocidad() const override;
  bool PoseValida(const PoseMotor& p) const override;

 private:
  Punto2 velocidad;
};

class MotorGlobo final : public MotorObjeto {
 public:
  bool PoseValida(const PoseMotor& p) const override;
  bool ChocaConAlguien(const PoseMotor& p) override;  // only other movers stop it
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override {
    return CaeDentroDe(p, otro, donde, a);
  }
  bool EnSombra() const override;  // only near the ground
};
