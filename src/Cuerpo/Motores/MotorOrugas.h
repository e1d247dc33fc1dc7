// Moves tanks: they turn on the spot, slow down while they don't face where they go, and some swim.
#pragma once

#include "Cuerpo/Motores/MotorVehiculo.h"

bool SectorAptoOrugas(const Sector& sector);
bool SectorAptoOrugasAnfibio(const Sector& sector);

class MotorOrugas : public MotorVehiculo {
 public:
  static constexpr float kYaEsta = 50;  // an order to a place so near is done at once

  MotorOrugas();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  // Both turn at the rate of SetVelocidadGiro. A point within 50 units counts as reached.
  void IrAPuntoDirecto(const PosicionMundo& punto) override;
  void GiraHaciaAngulo(Angulo a) override;
  bool PuedeOcupar(PoseMotor& p) override;

 protected:
  explicit MotorOrugas(const Clase& clase) : MotorVehiculo(clase) {}

  void CalculaPose() override;
  void Aplica() override;
  void CambiaModo(Modo nuevo) override;
  void SeAtasca() override;
  void ControlGiraIzquierda() override { Palanca(true); }
  void ControlGiraDerecha() override { Palanca(false); }

 private:
  void PasoGiro();
  double CosenoDelDesvio() const;  // between its heading and its goal
  bool PasaDeLado() const;
  void PasoAvance();
  void PasoControl();
  void Gira(Angulo cuanto);
  void Palanca(bool izquierda);
  void PonSentidoGiro(bool izquierda);
  void Hunde(float recorrido);

  bool anfibio = false, marchaAtras = false;
  float calado = 0;  // how deep it lies in the water
};
