// Moves horses and elephants: like a vehicle, but on legs, and through water if the animal is amphibious.
#pragma once

#include "Cuerpo/Motores/MotorRuedas.h"

class MotorAnimal final : public MotorRuedas {
 public:
  MotorAnimal();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void IrAPuntoDirecto(const PosicionMundo& punto) override;  // backs towards a point behind it
  void SetFactorVelocidad(float v) override;
  float GetFactorVelocidad() const override;
  bool ActivaControlDirecto(const VelocidadesControl& velocidades) override;
  bool FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const override;

 private:
  void DaUnPaso();
  void CalculaPose() override;
  void SeAtasca() override;

  void ControlAvanza() override { Arrea(false); }
  void ControlRetrocede() override { Arrea(true); }
  void ControlGiraIzquierda() override { Rienda(true); }
  void ControlGiraDerecha() override { Rienda(false); }
  void Arrea(bool haciaAtras);
  void Rienda(bool izquierda);
  float VelocidadPedida(bool corriendo) const;

  void Anda(Punto2 deseada);
  void VaAlDestino();
  void SigueLasRiendas();
  void GiraParado();
  bool CruzaOrilla();  // false when the pose would, and it can't yet
  void AvisaDeOrilla(const Vector3& desde);

  bool anfibio = false;
  float velocidadAtras = 0;
  bool retrocede = false;
  // Having crossed the water line under the reins, it can't cross back for a while.
  int32_t ticksCruce = 0;
  bool cruceHaciaAtras = false;
};
