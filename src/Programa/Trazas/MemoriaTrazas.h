// What the developers' views and lines remember for as long as the program runs, whatever mission does.
#pragma once

#include <array>
#include <cstdint>

constexpr int kNumVistasTraza = 57, kNumLineasTraza = 16;

struct MemoriaTrazas {
  // A word of options for each: their help texts number the bits from 1.
  std::array<uint32_t, kNumVistasTraza> opcionesVista{};
  std::array<uint32_t, kNumLineasTraza> opcionesLinea{};

  int zonaMision = 0, zonaEscenario = 0;  // the first of the page of zones that is shown
  int filtroTokens = 0;                   // of whom to show the names; 0 for everybody
  int columnaSonidos = 0, filaTeclas = 0;
};
