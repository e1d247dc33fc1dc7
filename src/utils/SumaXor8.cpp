#include "utils/SumaXor8.h"

#include "utils/LectorBytes.h"

void SumaXor8::Anade(std::span<const uint8_t> bytes) {
  LectorBytes lector(bytes);
  while (lector.Restan() >= 8) {
    suma0 ^= lector.U32();
    suma1 ^= lector.U32();
  }
  while (lector.Restan() > 0) suma0 ^= lector.U8();
}
