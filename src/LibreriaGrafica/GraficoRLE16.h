// The element of layered pictures: run-length rows of 5-6-5 colours.
#pragma once

#include "LibreriaGrafica/GraficoTramos.h"

class GraficoRLE16 final : public GraficoTramos<Tramos16> {
 public:
  RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const override;
};
