// The pictures of a map for the game, with the outlines of all that can hide somebody.
#pragma once

#include <string>
#include <vector>

#include "PintorMapa.h"

// The ".CAM" file, with the pictures of the map's cameras in it. The first camera comes once more as the last
// one, which the game keeps for itself.
std::string CamarasDeMapa(const Mapa& mapa, const std::vector<ImagenMapa>& imagenes);
