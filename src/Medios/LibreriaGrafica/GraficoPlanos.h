// A picture without pixels of its own, only places of two classes where surfaces show. Mode 1 copies class 1
// and blends class 2, mode 2 copies class 2 alone, modes 3 and 4 blend both, mode 5 copies class 1 alone.
#pragma once

#include "Medios/LibreriaGrafica/GraficoFondo.h"

class GraficoPlanos final : public GraficoFondo {
 public:
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> datos) {
    return Descomprime(anchoPixeles, altoPixeles, tabla, datos, false);
  }
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
