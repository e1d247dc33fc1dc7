// Animates vehicles, lifts and guns: a free animation while one is asked for, else "QUIETO" by the way
// driven.
#pragma once

#include "Cuerpo/Animadores/Animador.h"

class AnimadorVehiculo : public Animador {
 public:
  void PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) override;
  void SetVelocidadAnimLibre(float velocidad) override;
  void QuitaAnimLibre() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Actualiza() override;

  bool arrancado = false, libre = false;
  float velocidad = 0;
};

// Data and saved games tell these apart; nothing else does.
class AnimadorVehiculoWillis final : public AnimadorVehiculo {};
class AnimadorVehiculoCamion final : public AnimadorVehiculo {};
class AnimadorVehiculoTanque final : public AnimadorVehiculo {};
class AnimadorVehiculoAscensor final : public AnimadorVehiculo {};
class AnimadorArmaEstatica : public AnimadorVehiculo {};
class AnimadorArmaEstaticaCanion final : public AnimadorArmaEstatica {};
