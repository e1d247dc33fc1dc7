// A place in the world: a point and the sector under it.
#pragma once

#include "Base/utils/Tipos.h"

struct Sector;

struct PosicionMundo {
  Vector3 punto;
  Sector* sector = nullptr;  // lives as long as the world; null outside the ground
  bool operator==(const PosicionMundo&) const = default;
};

// Within 5 units of each other in one scenario. False for places outside the ground.
bool MismaPosicionAprox(const PosicionMundo& a, const PosicionMundo& b);
