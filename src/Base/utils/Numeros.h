// Numbers as data texts write them: the same value whatever the user's locale.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Both skip leading blanks and stop at the first character that doesn't fit; no digits give 0.

// Sign, digits, point and exponent.
double RealDeTexto(std::string_view texto);

// Sign and digits; of a number that is too long the low 32 bits.
int32_t EnteroDeTexto(std::string_view texto);

// Without an exponent.
std::string TextoDeReal(float valor, int decimales);

std::string TextoId4(uint32_t id);  // the four letters of an Id4
