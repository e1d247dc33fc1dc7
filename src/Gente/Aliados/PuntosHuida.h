// Where those who flee make for without leaving the map, and where a prisoner in disguise strolls off to.
#pragma once

#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class ElementoNotacion;
class PosicionNombrada;

// They never change: a loaded game reads them from its mission again.
struct PuntosHuida {
  // After the named positions; false when POSICIONES is missing.
  bool Lee(const ElementoNotacion& seccionMundo);

  std::vector<PosicionNombrada*> dentroDelMapa;
  std::vector<PosicionMundo> disimulo;  // some may be nowhere
};
