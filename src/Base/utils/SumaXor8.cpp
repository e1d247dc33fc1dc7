#include "Base/utils/SumaXor8.h"

#include <bit>
#include <cstring>

#include "Base/utils/Crc32.h"

void SumaXor8::Anade(std::span<const uint8_t> bytes) {
  static_assert(std::endian::native == std::endian::little);
  uint64_t suma = 0;
  size_t i = 0;
  for (; i + 8 <= bytes.size(); i += 8) {
    uint64_t paso;
    std::memcpy(&paso, bytes.data() + i, 8);
    suma ^= paso;
  }
  for (; i < bytes.size(); ++i) suma ^= bytes[i];
  suma0 ^= static_cast<uint32_t>(suma);
  suma1 ^= static_cast<uint32_t>(suma >> 32);
}

void SumaLectura::Anade(std::span<const uint8_t> bytes) {
  suma0 += ActualizaCrc(0, bytes);
  suma1 += static_cast<uint32_t>(bytes.size());
}
