// A short sound, whole in memory.
#pragma once

#include <vector>

#include "Medios/Sonido/LectorWav.h"

struct MuestraSonido {
  bool Carga(std::string_view ruta);  // false when it is missing or can't be played

  uint32_t identificador = 0;  // of the sound of which it is a variant
  CabeceraWav cabecera;
  std::vector<std::byte> datos;
};
