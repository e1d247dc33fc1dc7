// The sound card, which plays what the mixer mixes.
#pragma once

#include "Base/Plataforma/Mezclador.h"

namespace plataforma {

// Without a card the mixer runs all the same, in real time, so that what waits for a sound's end gets there.
bool AbreSonido(int hz);
void CierraSonido();
Mezclador* Sonido();  // null while closed

}  // namespace plataforma
