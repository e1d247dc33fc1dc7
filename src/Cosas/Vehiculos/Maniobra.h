// How a lorry, a tank or a boat gets to a place that it can't simply drive to. The first two are driven there
// in thought first.
#pragma once

#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// The points to drive to, one after the other, at that speed. The last is the goal, or else a place near it
// that the vehicle gets to. The bare goal, if nothing is in the way, and when it is near already.
std::vector<PosicionMundo> PlaneaManiobra(const Bicho& vehiculo, const PosicionMundo& meta, float velocidad);
