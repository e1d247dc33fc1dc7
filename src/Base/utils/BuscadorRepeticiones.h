// Finds bytes that occurred shortly before, for the compressor.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

// A longitud of 0 is none.
struct Repeticion {
  uint32_t longitud = 0, distancia = 0;
};

// Places are counted from the start of the data and may wrap around; the 32,768 bytes before the place in
// question and kMargen bytes after the last one must be readable.
class BuscadorRepeticiones {
 public:
  static constexpr uint32_t kHistoria = 32'768, kMaxDistancia = 32'506;
  static constexpr size_t kMargen = 8;

  // Remembers the place and gives the longest repetition of more than minima and at most maxima bytes.
  Repeticion Busca(const uint8_t* p, uint32_t donde, uint32_t maxima, uint32_t minima, int intentos);

  void Recuerda(const uint8_t* p, uint32_t donde) { Apunta(p, donde); }

 private:
  // How far back the same four and the same three bytes were seen, as far as can be told without looking.
  struct Candidatos {
    uint32_t cuatro, tres;
  };
  Candidatos Apunta(const uint8_t* p, uint32_t donde);

  static constexpr unsigned kBitsCuatro = 15, kBitsTres = 14;
  std::array<uint32_t, 1 << kBitsCuatro> ultimosCuatro{};
  std::array<uint32_t, 1 << kBitsTres> ultimosTres{};
  std::array<uint16_t, kHistoria> anterior{};  // from each place, the way back to the one before; 0 ends
};
