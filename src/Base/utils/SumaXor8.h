// A checksum of two words over steps of 8 bytes, by which machines of a network game compare their data.
#pragma once

#include <cstdint>
#include <span>

struct SumaXor8 {
  uint32_t suma0 = 0, suma1 = 0;

  // Goes on from the sums so far; bytes left after the last whole step fold into the low byte of suma0.
  void Anade(std::span<const uint8_t> bytes);
  bool operator==(const SumaXor8&) const = default;
};

// Adds up what is read from files while it is active. Each read counts as a whole, so that neither a file
// that is read twice nor two equal changes of it cancel out.
struct SumaLectura : SumaXor8 {
  bool activa = false;

  void Anade(std::span<const uint8_t> bytes);
};
