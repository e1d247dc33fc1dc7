// What a pole that can be climbed publishes.
#pragma once

#include <optional>

#include "Juego/Bicho.h"

struct DatosPoste : DatosTipo {
  // Where the creature stands to take hold of it, or comes down; none where one can't stand.
  std::optional<PosicionMundo> GetPosicionAcceso(const Bicho& criatura) const;

  float altura = 0;
  Angulo angulo = 0;
  int32_t radioOclusor = 0;
  Vector3 posicionOclusor;
};
