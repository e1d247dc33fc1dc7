// The ground of most tests of the game: one level square, 10 high, from (0, 0) to (1000, 1000).
#pragma once

#include <utility>

#include "Juego/Escenario.h"

// Builds the ground by hand as four corner points, four edges and one flat walkable sector. The
// edges keep addresses of the points and the sector, so the lists get their final size first.
inline Escenario::Suelo SueloPatio() {
  Escenario::Suelo suelo;
  suelo.puntos = {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}};
  suelo.bordes.resize(4);
  suelo.sectores.resize(1);
  suelo.normales = 1;
  Sector& sector = suelo.sectores[0];
  sector.bordes = suelo.bordes;
  sector.opciones = Sector::kTransitable | Sector::kPlano;
  sector.c = 10;
  sector.maxX = sector.maxY = 1000;
  sector.centro = {500, 500, 10};
  for (size_t i = 0; i < 4; ++i) {
    BordeSector& borde = suelo.bordes[i];
    borde.inicio = &suelo.puntos[i];
    // The remainder closes the ring: the edge from point 3 ends at point 0.
    borde.fin = &suelo.puntos[(i + 1) % 4];
    borde.direccion = {borde.fin->x - borde.inicio->x, borde.fin->y - borde.inicio->y};
    borde.alturaInicio = borde.alturaFin = 10;
    borde.sector = &sector;
  }
  return suelo;
}
