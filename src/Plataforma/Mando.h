// The relative mouse and the first game pad found.
#pragma once

#include <cstdint>

namespace plataforma {

// Axes 0 to 65535, 32768 for one that is absent: X Y Z RX RY RZ and two sliders. Hats in hundredths of a degree,
// 0xFFFFFFFF centred.
struct Mando {
  int eje[8];
  uint32_t hat[4];
  uint8_t boton[32];
};

void RatonRelativo(bool si);
void Movimiento(int& dx, int& dy, int& dz);  // since the last frame; every reader of a frame gets the same

bool LeeMando(Mando& mando);  // false: no pad
bool IdMando(uint16_t& fabricante, uint16_t& producto);

}  // namespace plataforma
