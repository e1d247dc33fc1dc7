// Gathers the symbols of a DEFLATE stream and writes them in blocks, each with codes of its own.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/BuscadorRepeticiones.h"
#include "Base/utils/Deflate.h"
#include "Base/utils/Fichero.h"

class EscritorDeflate {
 public:
  explicit EscritorDeflate(Fichero& f) : fichero(f) { simbolos.reserve(kSimbolosPorBloque); }

  void Pon(uint8_t literal) {
    ++frecuencias[literal];
    Anade(literal);
  }
  void Pon(Repeticion r);

  // Writes the last block and fills up the last byte. True when everything reached the file.
  bool Termina();

 private:
  static constexpr size_t kSimbolosPorBloque = 16'000;

  // A literal, or a repetition: its length in the high half, its distance in the low half.
  using Simbolo = uint32_t;

  void Anade(Simbolo simbolo) {
    simbolos.push_back(simbolo);
    if (simbolos.size() == kSimbolosPorBloque) EscribeBloque(false);
  }
  void EscribeBloque(bool ultimo);
  void EscribeLongitudes(std::span<const uint8_t> longitudes);
  void EscribeBits(uint64_t valor, unsigned cuantos);
  void Vacia();

  Fichero& fichero;
  std::vector<Simbolo> simbolos;
  std::array<uint32_t, deflate::kSimbolos> frecuencias{};
  std::array<uint32_t, deflate::kDistancias> frecuenciasDistancias{};

  std::vector<uint8_t> salida;
  size_t escritos = 0;
  uint64_t bits = 0;  // those of the last byte, still to be filled up
  unsigned cuantosBits = 0;
  bool fallo = false;
};
