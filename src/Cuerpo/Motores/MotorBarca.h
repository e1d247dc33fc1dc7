// What the motors of boats share: they keep to the water, gather way slowly, and drift on when they are done.
#pragma once

#include "Cuerpo/Motores/MotorVehiculo.h"

bool SectorAptoZodiac(const Sector& sector);

// An order is done as soon as the drifting begins.
class MotorBarca : public MotorVehiculo {
 public:
  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void SetFactorVelocidad(float v) override;  // within VELMAX
  void GiraHaciaAngulo(Angulo a) override;
  bool PuedeOcupar(PoseMotor& p) override;
  bool PuedeEntrarEnSector(const BordeSector& borde) const override;

 protected:
  // Angles in degrees.
  struct Casco {
    float inercia;  // the share of its velocity that it keeps from step to step
    // The share of its turn that it keeps: adrift, and under direct control.
    float frenoGiro, frenoGiroConMando;
    float holguraTimon;                   // within which its turn takes the steering rate at once
    float holguraRumbo;                   // within which it faces a heading
    float velocidadEnCalma, giroEnCalma;  // below both the drifting is over
  };
  MotorBarca(Clase clase, const Casco& casco);

  void CambiaModo(Modo nuevo) override;
  void SeAtasca() override;
  void ControlGiraIzquierda() override { Timon(true); }
  void ControlGiraDerecha() override { Timon(false); }
  virtual void Timon(bool izquierda);

  void CalculaPose() final;
  void Aplica() final;
  virtual void PasoHaciaPunto() = 0;
  virtual void PasoGiro() = 0;          // towards rumboObjetivo
  virtual bool EnDestino() const = 0;   // the pose is at the point, or past it
  virtual bool YaEncarado() const = 0;  // the pose faces rumboObjetivo, on the way to a point

  void Gira(Angulo cuanto);
  void Amortigua(Angulo cuanto, float parte);
  Angulo AceleraHacia(Angulo rumbo, Angulo desde) const;  // a turn that has gained towards that side
  bool Encarado(Angulo a, Angulo b) const;
  Punto2 Sentido() const { return marchaAtras ? Adelante() * -1.0f : Adelante(); }

  const Casco casco;
  Vector3 origen;            // where the way to the point began
  bool marchaAtras = false;  // it backs towards the point

 private:
  void PasoControl();
};
