// A picture with pixels and surfaces: class 1 shows its own pixels, class 2 surfaces blended over them, class
// 130 surfaces alone. Modes 3 and 4 blend its own pixels with what lies under the picture.
#pragma once

#include "Medios/LibreriaGrafica/GraficoFondo.h"

class GraficoPixelsPlanos final : public GraficoFondo {
 public:
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> datos) {
    return Descomprime(anchoPixeles, altoPixeles, tabla, datos, true);
  }
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
