// What a pole that can be climbed publishes.
#pragma once

#include <optional>

#include "Mundo/Bicho/Bicho.h"

class Cable;

struct DatosPoste : DatosTipo {
  // Where the creature stands to take hold of it, or comes down; none where one can't stand.
  std::optional<PosicionMundo> GetPosicionAcceso(const Bicho& criatura) const;

  float altura = 0;
  Angulo angulo = 0;
  int32_t radioOclusor = 0;
  Vector3 posicionOclusor;
  Cable* cable = nullptr;                      // the cable that the pole holds
  std::optional<Vector3> posicionAlternativa;  // where the pole is climbed, if not under the cable
  Bicho* bicho = nullptr;                      // the pole, which owns this
};
