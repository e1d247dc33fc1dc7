// The ground that a vision cone covers and its owner can see, as flat polygons by distance zone.
#pragma once

#include <span>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class VistaTriangular;

enum class ZonaVision { Foco, Lejos, Cerca };  // the first at night only: what is lit is seen there

struct PoligonoVision {
  std::vector<Vector3> vertices;  // convex, on the sector's floor
  const Sector* sector = nullptr;
  ZonaVision zona = ZonaVision::Cerca;
};

// Ground counts as seen where the head of somebody who stood on it would be.
class AreaConoVision {
 public:
  // Works the ground out anew each time: a door or a gate changes what a resting gaze sees.
  std::span<const PoligonoVision> Reconstruye(const VistaTriangular& vista);

 private:
  std::vector<PoligonoVision> poligonos;
};
