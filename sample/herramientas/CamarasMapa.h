// The pictures of a map for the game, with the outlines of all that can hide somebody.
#pragma once

#include <string>

#include "Mapa.h"

// The ".CAM" file, with its pictures in it. The first camera comes once more as the last one, which the game
// keeps for itself.
std::string CamarasDeMapa(const Mapa& mapa);
