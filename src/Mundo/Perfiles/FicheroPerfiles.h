// The layout of OUTPUT\PERFILES.DAT.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "Mundo/Perfiles/ProgresoPerfil.h"

struct FicheroPerfiles {
  int32_t siguienteId = 0;
  Dificultad dificultad = Dificultad::Facil;
  std::vector<ProgresoPerfil> perfiles;

  // False when something is wrong; the profiles before that are good.
  bool Lee(std::span<const uint8_t> bytes);
  std::string Texto(const ListaMisiones& lista) const;
};
