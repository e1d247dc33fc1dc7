// Vehicles on wheels: lorries, and the light cars that differ from them in little.
#pragma once

#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/GestorAnimacionesVehiculo.h"

class ComporCamion : public ComporVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  GestorAnimacionesVehiculo& Animaciones() override { return animaciones; }
  void ActualizaRestos() override;
  void Destruye() override;

 private:
  GestorAnimacionesVehiculo animaciones;
  bool muriendo = false, desaparece = false;
};

class ComporWillis final : public ComporCamion {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override;

 private:
  bool Parado() const override;
  void Destruye() override;
  void PideMarcha(const TeclasVehiculo& teclas) override { PideMarchaEnseguida(teclas); }

  bool empiezaFantasma = false;  // unseen and in none of the world's sets
};
