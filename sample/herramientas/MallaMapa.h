// A map as the mesh of a 3D scenario, its surfaces painted as in the pictures.
#pragma once

#include <string>

#include "Mapa.h"

std::string MallaDeMapa(const Mapa& mapa);
