// The pictures of a map as the game streams them.
#pragma once

#include <string>
#include <vector>

#include "PintorMapa.h"

// The ".TES" file: the pictures of the map's cameras, and for each a smaller one for every smaller zoom of
// the game. The first camera comes once more as the last one, as in the ".CAM" file.
std::string TeselasDeMapa(const Mapa& mapa, const PintorMapa& pintor,
                          const std::vector<ImagenMapa>& imagenes);
