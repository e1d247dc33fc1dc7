// Where a passage leads, and from which side of the camera its other end is seen.
#pragma once

#include <optional>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// A place given to this has a sector.
bool ConCamaraSubjetiva(const PosicionMundo& p);  // it may be seen from any side

struct LugarDePaso {
  PosicionMundo lugar;
  Angulo angulo = 0;      // the heading of whoever stands there
  Angulo giroCamara = 0;  // the camera's angle from which the place is best seen
};
std::optional<LugarDePaso> LugarTras(const Bicho& objeto);  // a window, a door or a ladder; none for the rest
