// How the running mission's mood (day, night, sepia, tinted) changes the colours of models and sprites.
#pragma once

#include "Medios/LibreriaGrafica/TransformacionColor.h"

struct ColoresMision {
  TransformacionColor oscura;      // in the shade
  TransformacionColor modo;        // in the mission's mood; not active by day
  TransformacionColor modoOscura;  // both
};

inline ColoresMision* coloresMision = nullptr;  // without a mission
