// The way along the rails from one place on them to another, and the search that finds it.
#pragma once

#include <optional>
#include <vector>

#include "Cosas/Railes/GrafoRailes.h"

struct RutaRail {
  struct Tramo {
    AristaRail* arista = nullptr;
    bool salePorNodo1 = false;  // leaves the edge by its second node
  };

  bool HayAristaLibre() const;  // it begins on a siding and leaves that one's group
  void Serializa(FlujoMemoria& flujo);

  std::vector<Tramo> tramos;  // from the edge that the vehicle is on
  float fin = 0;              // the parameter on the last edge at which the way ends
};

// Edges join only where their tangents are within 20 degrees. A vehicle that may back does so at twice the
// cost. None when there is no way.
std::optional<RutaRail> BuscaRutaRailes(GrafoRailes& grafo, const PosicionRail& desde, AristaRail& meta,
                                        float parametroMeta, bool marchaAtras);
