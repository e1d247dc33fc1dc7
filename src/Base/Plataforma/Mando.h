// The first game pad found; another one takes its place when it goes.
#pragma once

#include <cstdint>

namespace plataforma {

// Axes 0 to 65535, 32768 for one that is absent: X Y Z RX RY RZ and two sliders. Hats in hundredths of a
// degree, 0xFFFFFFFF centred.
struct Mando {
  int eje[8];
  uint32_t hat[4];
  uint8_t boton[32];
};

bool LeeMando(Mando& mando);  // false: no pad

// Most pads are known to the system, and are alike here: axes 0 and 1 are the left stick, 2 and 3 the right
// one; the buttons are the lower, right, left and upper one, the cross up, down, left and right, the one that
// starts, and the two shoulders. False: none, or an unknown one.
bool LeeMandoConocido(Mando& mando);
bool IdMando(uint16_t& fabricante, uint16_t& producto);

}  // namespace plataforma
