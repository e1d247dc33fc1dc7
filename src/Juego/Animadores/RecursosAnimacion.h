// What the entities of one mission share to be shown. It grows as they ask, and ends with the world.
#pragma once

#include "Juego/Animadores/CacheRepresentaciones.h"

struct RecursosAnimacion {
  CacheRepresentaciones representaciones;
};
