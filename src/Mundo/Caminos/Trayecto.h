// A route as the planner finds it: the sectors and passages on the way, without any point inside them.
#pragma once

#include <cstdint>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

enum class TipoPaso : int32_t {
  Sector,
  Autotransfer,    // the sector at which one comes out
  Escala,          // on an edge of the sector
  AccesoEscala,    // a ladder that is reached from the sector without standing in it
  Transfer,        // the sector's door to another place
  PuertaInterior,  // the sector of a door that isn't open
  Valla = 7,
  Encaramarse,
  Bajada,
};

struct PasoTrayecto {
  bool EsSuelo() const { return tipo == TipoPaso::Sector || tipo == TipoPaso::Autotransfer; }
  bool EsDesnivel() const { return tipo == TipoPaso::Encaramarse || tipo == TipoPaso::Bajada; }

  TipoPaso tipo = TipoPaso::Sector;
  int32_t objeto = -1;       // which of its sector's edges, fences or accesses to ladders
  Sector* sector = nullptr;  // of a passage: the one from which it is taken
  int32_t salida = -1;       // the edge that leads to the next step
  int32_t pieza = -1;        // which free piece of that edge; -1 for all of it
};

struct Trayecto {
  // Keeps its room, so that planning into the same route again allocates nothing.
  void Vacia() {
    pasos.clear();
    inicio = fin = {};
    coste = -1;
    directo = false;
  }

  std::vector<PasoTrayecto> pasos;  // none when it is directo
  PosicionMundo inicio, fin;
  float coste = -1;  // the cost of a route with steps; -1 for a direct one
  bool directo = false;
};
