// What the software renderer makes: run-length rows of 5-6-5 colours with soft edges. Keeps its memory when
// it is begun anew, so that a figure can be drawn again in every frame.
#pragma once

#include "LibreriaGrafica/GraficoTramos.h"

class BufferRaster final : public GraficoTramos<Tramos16ConBordes> {
 public:
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
