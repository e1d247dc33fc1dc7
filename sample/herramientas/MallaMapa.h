// A map as the mesh of a 3D scenario, its surfaces painted as in the pictures.
#pragma once

#include <string>

#include "Mapa.h"
#include "PintorMapa.h"

std::string MallaDeMapa(const Mapa& mapa, const PintorMapa& pintor);
