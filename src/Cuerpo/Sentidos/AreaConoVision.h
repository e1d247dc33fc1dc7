// The ground that a vision cone covers and its owner can see, as flat polygons by distance zone.
#pragma once

#include <optional>
#include <span>
#include <tuple>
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
  // Works them out anew only when the cone has changed since the last call.
  std::span<const PoligonoVision> Reconstruye(const VistaTriangular& vista);
  void Desactiva() { huella.reset(); }  // the next call does in any case

 private:
  using Huella = std::tuple<PosicionMundo, Punto2, Punto2, Punto2, float, float, int, int>;
  std::optional<Huella> huella;
  std::vector<PoligonoVision> poligonos;
};
