// What the software renderer makes: 5-6-5 colours with soft edges.
#pragma once

#include "Medios/LibreriaGrafica/GraficoTramos.h"

class BufferRaster final : public GraficoTramos<uint16_t> {
 public:
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
