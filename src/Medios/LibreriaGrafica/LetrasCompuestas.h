// The accented letters of CP1252 and what each is drawn from, so that only plain letters and marks need
// drawing.
#pragma once

#include <cstdint>
#include <string_view>

struct Acento {
  uint8_t marca;  // the mark's own character
  bool volteada;  // drawn upside down
  std::string_view bases, letras;
};

constexpr Acento kAcentos[] = {
    {'`', false, "AEIOUaeiou", "\xC0\xC8\xCC\xD2\xD9\xE0\xE8\xEC\xF2\xF9"},
    {0xB4, false, "AEIOUYaeiouy", "\xC1\xC9\xCD\xD3\xDA\xDD\xE1\xE9\xED\xF3\xFA\xFD"},
    {0x88, false, "AEIOUaeiou", "\xC2\xCA\xCE\xD4\xDB\xE2\xEA\xEE\xF4\xFB"},
    {0x88, true, "SZsz", "\x8A\x8E\x9A\x9E"},
    {0x98, false, "ANOano", "\xC3\xD1\xD5\xE3\xF1\xF5"},
    {0xA8, false, "AEIOUYaeiouy", "\xC4\xCB\xCF\xD6\xDC\x9F\xE4\xEB\xEF\xF6\xFC\xFF"},
    {0xB0, false, "Aa", "\xC5\xE5"},
    {0xB8, false, "Cc", "\xC7\xE7"},
};
