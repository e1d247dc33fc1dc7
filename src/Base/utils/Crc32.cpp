#include "Base/utils/Crc32.h"

#include <array>
#include <bit>
#include <cstring>
#include <utility>

namespace {

// Eight bytes are a word. Several words go side by side, so that none waits for the one before: each has a
// sum of its own that goes on with the word kJuntas farther.
constexpr size_t kPalabra = 8, kJuntas = 4, kPaso = kPalabra * kJuntas;

// Row n holds what a byte does to the sum when n more bytes follow it.
using Filas = std::array<std::array<uint32_t, 256>, kPalabra>;
constexpr auto kTodas = [] {
  std::array<std::array<uint32_t, 256>, kPaso> t{};
  for (uint32_t i = 0; i < 256; ++i) {
    uint32_t c = i;
    for (int bit = 0; bit < 8; ++bit) c = c >> 1 ^ (c & 1 ? 0xEDB88320 : 0);
    t[0][i] = c;
  }
  for (size_t n = 1; n < kPaso; ++n)
    for (size_t i = 0; i < 256; ++i) t[n][i] = t[n - 1][i] >> 8 ^ t[0][t[n - 1][i] & 255];
  return t;
}();
constexpr Filas FilasDesde(size_t desde) {
  Filas filas{};
  for (size_t i = 0; i < kPalabra; ++i) filas[i] = kTodas[desde + i];
  return filas;
}
constexpr Filas kSiguiente = FilasDesde(0), kLejana = FilasDesde(kPaso - kPalabra);

inline uint64_t Palabra(const uint8_t* p) {
  static_assert(std::endian::native == std::endian::little);
  uint64_t palabra;
  std::memcpy(&palabra, p, sizeof palabra);
  return palabra;
}

inline uint32_t Pasa(uint64_t palabra, const Filas& filas) {
  return [&]<size_t... i>(std::index_sequence<i...>) {
    return (... ^ filas[kPalabra - 1 - i][palabra >> 8 * i & 255]);
  }
  (std::make_index_sequence<kPalabra>());
}

}  // namespace

uint32_t ActualizaCrc(uint32_t crc, std::span<const uint8_t> bytes) {
  crc = ~crc;
  const uint8_t *p = bytes.data(), *const fin = p + bytes.size();
  if (bytes.size() >= 2 * kPaso) {
    std::array<uint32_t, kJuntas> sumas{crc};
    for (; static_cast<size_t>(fin - p) >= 2 * kPaso; p += kPaso)
      [&]<size_t... i>(std::index_sequence<i...>) {
        ((sumas[i] = Pasa(sumas[i] ^ Palabra(p + i * kPalabra), kLejana)), ...);
      }
    (std::make_index_sequence<kJuntas>());
    crc = 0;
    for (const uint32_t suma : sumas) {
      crc = Pasa(crc ^ suma ^ Palabra(p), kSiguiente);
      p += kPalabra;
    }
  }
  for (; fin - p >= static_cast<ptrdiff_t>(kPalabra); p += kPalabra) crc = Pasa(crc ^ Palabra(p), kSiguiente);
  for (; p < fin; ++p) crc = crc >> 8 ^ kSiguiente[0][(crc ^ *p) & 255];
  return ~crc;
}
