// Turning a heading towards another at a bounded rate.
#pragma once

#include "Mundo/Suelo/Geometria.h"

namespace geometria {

// So far towards the other one, the shorter way round, and never past it.
constexpr Angulo Acerca(Angulo desde, Angulo hasta, Angulo paso) {
  if (Separacion(desde, hasta) <= paso) return hasta;
  return static_cast<int32_t>(hasta - desde) >= 0 ? desde + paso : desde - paso;
}

}  // namespace geometria
