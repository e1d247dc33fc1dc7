// Huffman codes in canonical order, as DEFLATE streams use them.
#pragma once

#include <cstdint>
#include <span>

// The lengths that make symbols of these frequencies shortest, none above the limit; 0 for those that don't
// occur. At least two symbols get a code.
void CalculaLongitudes(std::span<const uint32_t> frecuencias, unsigned limite, std::span<uint8_t> longitudes);

// The codes to these lengths, with their first bit lowest.
void CalculaCodigos(std::span<const uint8_t> longitudes, std::span<uint16_t> codigos);
