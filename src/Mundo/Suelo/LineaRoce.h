// A line on the ground along which those who bump into it slide.
#pragma once

#include "Base/utils/Tipos.h"

struct LineaRoce {
  enum class Giro { Ambos, Horario, Antihorario };

  Vector3 desde, hasta;
  Giro giro = Giro::Ambos;  // which way they may turn
};
