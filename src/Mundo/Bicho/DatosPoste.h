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
  Cable* cable = nullptr;                      // that it holds
  std::optional<Vector3> posicionAlternativa;  // where it is climbed, if not under that
  Bicho* bicho = nullptr;                      // the pole, which owns this
};
