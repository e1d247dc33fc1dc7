// Places on the ground as mission data give them, and as developer pages show them.
#pragma once

#include <optional>
#include <string>

#include "Mundo/Suelo/PosicionMundo.h"

class ElementoNotacion;
class Escenario;

// None when it doesn't read or has no ground under it. One that isn't there is a place without a sector,
// unless it is required.
// The first reads ESC and XYZ.
std::optional<PosicionMundo> LeePosicionEscenario(const ElementoNotacion* pos, bool obligatoria);
std::optional<PosicionMundo> LeePosicionEnEscenario(const ElementoNotacion* xyz, const Escenario& escenario,
                                                    bool obligatoria);

std::string TextoPosicionEscenario(const PosicionMundo& posicion);
