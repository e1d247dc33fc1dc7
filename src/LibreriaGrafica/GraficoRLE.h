// The picture of the ".GRL" libraries and colour fonts: run-length rows of palette indexes, with soft edges.
#pragma once

#include "LibreriaGrafica/GraficoTramos.h"

class GraficoRLE final : public GraficoTramos<Tramos8> {
 public:
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;

  // Palette indexes of the columns from x on; 0 where the picture is transparent.
  void DecodificaFila(std::span<uint8_t> destino, int fila, int x) const;
};
