// A picture without pixels of its own: class 1 and class 2 say where surfaces show, and the draw modes treat
// them differently. Mode 1 copies 1 and blends 2, mode 2 copies 2 alone, modes 3 and 4 blend both, mode 5
// copies 1 alone.
#pragma once

#include "LibreriaGrafica/GraficoFondo.h"

class GraficoPlanos final : public GraficoFondo {
 public:
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> datos) {
    return Descomprime(anchoPixeles, altoPixeles, tabla, datos, false);
  }
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
