// The corners of what stands in a sector, and the shortest way over them.
#pragma once

#include <optional>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ObstaculoSector;
struct Sector;

// Its outline, that of a cylinder as an octagon around it, with each corner so far further out. Empty without
// a shape.
std::vector<Punto2> ContornoHolgado(const ObstaculoSector& obstaculo, float holgura);

// The first point to go to on the shortest way that passes all obstacles but quien itself: hasta, when
// nothing is in the way. None when there is no way within the sector.
struct PuntoDeRodeo {
  Punto2 punto;
  bool aLaDerecha = false;  // the way bends there to the right
};
std::optional<PuntoDeRodeo> RodeoMasCorto(const Sector& sector, Punto2 desde, Punto2 hasta,
                                          const Bicho& quien);
