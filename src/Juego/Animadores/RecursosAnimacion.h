// What the entities of one mission share to be shown. It grows as they ask, and ends with the world.
#pragma once

#include <vector>

#include "Juego/Animadores/Animacion2D.h"
#include "Juego/Animadores/CacheRepresentaciones.h"
#include "Juego/Animadores/IconosExpresion.h"
#include "Juego/Bicho/Bicho.h"

struct RecursosAnimacion {
  CacheRepresentaciones representaciones;
  CacheAnimaciones2D sprites;
  IconosExpresion iconos;
  std::vector<Ref<Bicho>> resaltados;  // who is outlined, or still fading
};
