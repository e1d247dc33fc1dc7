// The graphics library of the effects, whose palettes become ramps of light: flares, shocks, flames and
// darkening.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class PaletasEfectos {
 public:
  // False, and an empty library, when the file can't be loaded.
  bool Carga(std::string_view fichero);
  bool CargaBytes(std::span<const uint8_t> bytes, std::string_view fichero);

  LibreriaGrafica libreria;

 private:
  void HazRampas();
};

extern PaletasEfectos* paletasEfectos;
