// Names for what is made while the mission runs: PISADA00000, PISADA00001, ...
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class FlujoMemoria;

class GeneradorTokens {
 public:
  Nombre32 NuevoToken(std::string_view base);
  // Without the counters a loaded game would give out names that are taken.
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Entrada {
    Nombre32 base;
    uint32_t contador = 0;
  };
  std::vector<Entrada> entradas;
};
