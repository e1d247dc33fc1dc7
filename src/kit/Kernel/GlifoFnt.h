// Reads a GB2312 character from a ".fnt" file.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace kit {

struct GlifoFnt {
  int ancho = 0, alto = 0;
  std::vector<uint8_t> pixeles{};     // row by row: how much is covered, or with a palette its indexes
  std::span<const uint8_t> paleta{};  // in the file: 256 entries of four bytes, or empty
};

// None for a code that the index hasn't, an unknown encoding, or a file that is cut short.
std::optional<GlifoFnt> ReadFntGlyph(std::span<const uint8_t> fichero, uint16_t codigo);

}  // namespace kit
