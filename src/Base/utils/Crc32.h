// The CRC-32 of ZIP files and PNG pictures.
#pragma once

#include <cstdint>
#include <span>

// The checksum of everything so far and these bytes; start from 0.
uint32_t ActualizaCrc(uint32_t crc, std::span<const uint8_t> bytes);
