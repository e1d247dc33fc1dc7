// Gives the numbers by which sounds are known. 0 is never one.
#pragma once

#include <cstdint>

struct ContadorManejadores {
  uint32_t Siguiente() { return ultimo = ultimo == UINT32_MAX ? 1 : ultimo + 1; }
  uint32_t ultimo = 0;
};
