// Turns a route into a path: pulls it tight, keeps it off the walls and marks where postures change.
#pragma once

#include "Mundo/Caminos/CaminoPathTool.h"
#include "Mundo/Caminos/Movilidad.h"

class Bicho;
struct BordeSector;

// The free piece of the edge by which a line crosses it; -1 for an edge without any.
int32_t PiezaBordeCruzada(const BordeSector& borde, Punto2 desde, Punto2 direccion);

struct TrazadoCamino {
  Movilidad movilidad = Movilidad::Aliado;
  float holgura = 0;  // from walls and obstacles to the creature's middle
  bool en3D = false;  // points on edges lie on the higher of the two floors
};

// For a route that the planner has just found, and a creature that stands in a sector.
void ConstruyeCaminoPathTool(const Bicho& bicho, const Trayecto& trayecto, const TrazadoCamino& trazado,
                             CaminoPathTool& camino);
