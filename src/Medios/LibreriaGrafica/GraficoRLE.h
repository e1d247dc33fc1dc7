// The picture of the ".GRL" libraries and colour fonts: palette indexes, with soft edges.
#pragma once

#include "Medios/LibreriaGrafica/GraficoTramos.h"

class GraficoRLE final : public GraficoTramos<uint8_t> {
 public:
  // From a file: a row table and run-length rows, as Descomprime tells.
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> datos) {
    return Descomprime(anchoPixeles, altoPixeles, tabla, datos, true);
  }

  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;

  // Palette indexes of the columns from x on; 0 where the picture is transparent.
  void DecodificaFila(std::span<uint8_t> destino, int fila, int x) const;
};
