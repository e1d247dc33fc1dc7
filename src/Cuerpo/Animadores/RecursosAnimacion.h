// What the entities of one mission share to be shown. It grows as they ask, and ends with the world.
#pragma once

#include <vector>

#include "Cuerpo/Animadores/Animacion2D.h"
#include "Cuerpo/Animadores/CacheRepresentaciones.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Mundo/Bicho/Bicho.h"

struct RecursosAnimacion {
  CacheRepresentaciones representaciones;
  CacheAnimaciones2D sprites;
  IconosExpresion iconos;
  std::vector<Ref<Bicho>> resaltados;  // who is outlined, or still fading
};
