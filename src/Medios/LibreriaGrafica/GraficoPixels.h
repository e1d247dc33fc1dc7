// An uncompressed picture: palette indexes, 5-6-5 colours, or 32-bit values, which can't be drawn.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "Medios/LibreriaGrafica/Grafico.h"

class GraficoPixels final : public Grafico {
 public:
  // All zero, without hot spot and palette. False, and an empty picture, unless bits is 8, 16 or 32.
  bool Crea(int anchoPixeles, int altoPixeles, int bitsPixel);

  int Bits() const { return bits; }

  // One row after the other without gaps. Pixel is uint8_t, uint16_t or uint32_t, as the picture has them.
  template <class Pixel>
  Pixel* Fila(int y) {
    return reinterpret_cast<Pixel*>(pixeles.data()) + static_cast<size_t>(y) * ancho;
  }
  template <class Pixel>
  const Pixel* Fila(int y) const {
    return reinterpret_cast<const Pixel*>(pixeles.data()) + static_cast<size_t>(y) * ancho;
  }

  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;

 private:
  int bits = 0;
  std::vector<uint8_t> pixeles;
};
