// What the compressor and the decompressor of DEFLATE streams (RFC 1951) share.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace deflate {

constexpr unsigned kMaxLongitud = 15;  // bits of a code
constexpr size_t kSimbolos = 286, kDistancias = 30, kLongitudes = 19;
constexpr size_t kFinBloque = 256, kPrimeraRepeticion = 257;  // the symbols after the literals
constexpr uint32_t kMinRepeticion = 3, kMaxRepeticion = 258;

// The repetition lengths and distances from which each code counts, and the bits that follow it.
struct Tramo {
  uint16_t desde;
  uint8_t bits;
};
constexpr auto kTramosRepeticion = [] {
  std::array<Tramo, kSimbolos - kPrimeraRepeticion> tramos{};
  uint16_t desde = kMinRepeticion;
  for (size_t i = 0; i < tramos.size(); ++i) {
    const uint8_t bits = i < 8 ? 0 : static_cast<uint8_t>(i / 4 - 1);
    tramos[i] = {desde, bits};
    desde = static_cast<uint16_t>(desde + (1 << bits));
  }
  tramos.back() = {kMaxRepeticion, 0};
  return tramos;
}();
constexpr auto kTramosDistancia = [] {
  std::array<Tramo, kDistancias> tramos{};
  uint16_t desde = 1;
  for (size_t i = 0; i < tramos.size(); ++i) {
    const uint8_t bits = i < 4 ? 0 : static_cast<uint8_t>(i / 2 - 1);
    tramos[i] = {desde, bits};
    desde = static_cast<uint16_t>(desde + (1 << bits));
  }
  return tramos;
}();

// The lengths of a block's codes are themselves coded, with these 19 symbols sent in this order.
constexpr std::array<uint8_t, kLongitudes> kOrdenLongitudes = {16, 17, 18, 0, 8,  7, 9,  6, 10, 5,
                                                               11, 4,  12, 3, 13, 2, 14, 1, 15};
constexpr uint8_t kRepiteAnterior = 16, kCeros = 17, kMuchosCeros = 18;

// Codes are written from their highest bit on, everything else from its lowest.
constexpr uint32_t InvierteBits(uint32_t codigo, unsigned longitud) {
  codigo = (codigo & 0x5555) << 1 | (codigo >> 1 & 0x5555);
  codigo = (codigo & 0x3333) << 2 | (codigo >> 2 & 0x3333);
  codigo = (codigo & 0x0F0F) << 4 | (codigo >> 4 & 0x0F0F);
  codigo = (codigo & 0x00FF) << 8 | codigo >> 8;
  return codigo >> (16 - longitud);
}

}  // namespace deflate
