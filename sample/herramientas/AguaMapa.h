// The moving water of a map's brooks.
#pragma once

#include <string>
#include <vector>

#include "PintorMapa.h"

// The ".H2O" file for the pictures of the map's cameras, and for the first one once more. All of its meshes
// are named ARROYO; their texture's u runs along x.
std::string AguaDeMapa(const Mapa& mapa, const std::vector<ImagenMapa>& imagenes);
