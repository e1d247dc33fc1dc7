// Where somebody can put a thing down, or hand it over, without taking a step.
#pragma once

#include <optional>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// Just clear of its own body, in front of it if there is room: in the water for a diver or when asked to,
// else on land or on the shore. A boat goes into the water at its edge, also from a step behind that.
std::optional<PosicionMundo> BuscaPosLibreJuntoABicho(const Bicho& quien, const Bicho& cosa,
                                                      bool alAgua = false);
// He stands at the water's edge: if the boat can't go in from there, there is no room for it.
bool EnLaOrilla(const Bicho& quien, const Bicho& bote);

// Near enough to hand things over, with nothing between them, or in the same vehicle.
bool AlcanceIntercambio(const Bicho& a, const Bicho& b);
