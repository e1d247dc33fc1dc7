#include "utils/Crc32.h"

#include <array>
#include <bit>
#include <cstring>
#include <utility>

namespace {

// Row n holds what a byte does to the sum when n more bytes follow it, so that 16 bytes go in one step.
constexpr size_t kPaso = 16;
constexpr auto kTablas = [] {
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

}  // namespace

uint32_t ActualizaCrc(uint32_t crc, std::span<const uint8_t> bytes) {
  static_assert(std::endian::native == std::endian::little);
  crc = ~crc;
  const uint8_t* p = bytes.data();
  size_t quedan = bytes.size();
  for (; quedan >= kPaso; quedan -= kPaso, p += kPaso) {
    std::array<uint32_t, kPaso / 4> palabras;
    std::memcpy(palabras.data(), p, kPaso);
    palabras[0] ^= crc;
    crc = [&]<size_t... i>(std::index_sequence<i...>) {
      return (... ^ kTablas[kPaso - 1 - i][palabras[i / 4] >> i % 4 * 8 & 255]);
    }
    (std::make_index_sequence<kPaso>());
  }
  for (; quedan > 0; --quedan) crc = crc >> 8 ^ kTablas[0][(crc ^ *p++) & 255];
  return ~crc;
}
