// The pictures of a map for the game, with the outlines of all that can hide somebody.
#pragma once

#include <string>
#include <vector>

#include "PintorMapa.h"

// In both camera files the first camera comes once more as the last one, which the game keeps for itself.
struct CamarasMapa {
  std::string enteras;      // with the pictures in it
  std::string sinImagenes;  // for streamed pictures
  std::string elementos;    // one for each group of pieces, off at first; it serves both
};

CamarasMapa CamarasDeMapa(const Mapa& mapa, const PintorMapa& pintor,
                          const std::vector<ImagenMapa>& imagenes);
