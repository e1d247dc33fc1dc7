// The element of layered pictures: 5-6-5 colours, without soft edges.
#pragma once

#include "Medios/LibreriaGrafica/GraficoTramos.h"

class GraficoRLE16 final : public GraficoTramos<uint16_t> {
 public:
  // From a file: a row table and run-length rows, as Descomprime tells.
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> datos) {
    return Descomprime(anchoPixeles, altoPixeles, tabla, datos, false);
  }

  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
