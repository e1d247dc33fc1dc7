// Snow over a view.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Medios/EngineGrafico/CieloVista.h"

class AreaDibujo;

class Nieve {
 public:
  void Actualiza(int camara);  // once a tick
  // Over the whole area.
  void Pinta(const AreaDibujo& area, const DesplazamientoVista& vista);

 private:
  struct Copo {
    int x, y;
    uint8_t fase;  // of its sway
    bool pequeno;
  };

  CieloVista cielo;
  std::vector<Copo> copos;
  GeneradorAleatorio azar{"NIEVE"};
};
