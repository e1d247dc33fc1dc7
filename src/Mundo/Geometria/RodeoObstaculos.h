// The points by which a walker gets around an obstacle without leaving its sector.
#pragma once

#include <cstddef>
#include <optional>

#include "Mundo/Suelo/FormaSimple.h"

struct Sector;

// A step of that length from p, towards the line from q along direccion or away from it: to the side with
// room, and of two such the one nearer to objetivo. None when p isn't beside the line.
std::optional<Vector3> RodeaPorLado(const Sector& sector, const Vector3& p, float distancia, Punto2 q,
                                    Punto2 direccion, Punto2 objetivo);

// The way of one at p, heading along rumbo, enters a polygon by the side that starts at vertex entra and
// leaves it by that of sale. The first corner of the way around; none when both ways leave the sector.
struct Esquina {
  Vector3 punto;
  bool adelante = false;  // it goes around in the order of the vertices
};
std::optional<Esquina> EsquinaDeObstaculo(const Sector& sector, const FormaPoligono& forma,
                                          const Colocacion& donde, Punto2 p, Punto2 rumbo, size_t entra,
                                          size_t sale);
// Just outside the end (adelante) or the start of the side that starts at that vertex.
Vector3 EsquinaDeObstaculoIndice(const Sector& sector, const FormaPoligono& forma, const Colocacion& donde,
                                 size_t vertice, bool adelante);
