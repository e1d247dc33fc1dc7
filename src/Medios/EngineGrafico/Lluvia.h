// Rain over a view.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Medios/EngineGrafico/CieloVista.h"

class AreaDibujo;

class Lluvia {
 public:
  // Once a tick. Intensity from 0 to 1, wind from -1 to 1.
  void Actualiza(int camara, float intensidad, float viento);
  // After that: some drops hit what lies at their pixel, if there is anything, and begin again at the top.
  void Salpica(const std::function<bool(PuntoEntero2)>& hayDonde);
  // Over the whole area.
  void Pinta(const AreaDibujo& area, int camara, const DesplazamientoVista& vista);

 private:
  struct Gota {
    int x, y;
    uint8_t color;
    uint8_t primera;     // of its pixels: the fewer it has, the faster it falls
    int8_t inclinacion;  // 0 to 96, upright at 48
  };

  std::span<Gota> Caen();  // the more it rains

  CieloVista cielo;
  std::vector<Gota> gotas;
  float intensidad = 0;
  float hastaSalpicar = 0.2f;
  GeneradorAleatorio azar{"LLUVIA"};
};
