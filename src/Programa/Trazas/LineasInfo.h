// The table of the developers' lines: pages of text over the whole screen, about the program and the mission.
#pragma once

#include <array>

#include "Programa/Trazas/MemoriaTrazas.h"

class AreaDibujo;

struct PaginaTraza {
  bool Opcion(int bit) const { return opciones >> bit & 1; }

  const AreaDibujo& area;
  MemoriaTrazas& memoria;
  uint32_t opciones;
};

struct LineaInfo {
  const char* titulo = nullptr;  // of its box in the developer's dialog
  const char* opciones = nullptr;
  void (*pinta)(const PaginaTraza&) = nullptr;  // null: nothing
};

constexpr int kLineaSonidos = 4, kLineaTeclas = 7;
extern const std::array<LineaInfo, kNumLineasTraza> kLineasInfo;
