// Animates scenery and props: one animation at a time, which goes on until the next is asked for.
#pragma once

#include "Cuerpo/Animadores/Animador.h"

class AnimadorSimple final : public Animador {
 public:
  void PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Actualiza() override;

  float velocidad = 0;
};
