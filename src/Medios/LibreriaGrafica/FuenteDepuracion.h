// The built-in font of 8 x 16 pixels: always there, for traces and whatever must be read before any file is.
#pragma once

#include <array>
#include <cstdint>

// For each character its rows from the top; the highest bit is the leftmost pixel.
extern const std::array<std::array<uint8_t, 16>, 256> kFuenteDepuracion;
