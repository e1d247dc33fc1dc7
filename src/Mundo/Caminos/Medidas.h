// Distances and unit steps as routes measure them.
#pragma once

#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Sector.h"

namespace caminos {

inline constexpr float kAcantiladoMinimo = 50;  // whoever leaps off cliffs takes no lower ones

inline float DistanciaEnPlanta(const Vector3& a, const Vector3& b) {
  return Distancia(EnPlanta(a), EnPlanta(b));
}

inline Punto2 Hacia(Punto2 desde, Punto2 hasta, float distancia) {
  return desde + mates::Unitario(hasta - desde) * distancia;
}

// The part of an edge by which a route crosses it: one of its free pieces, or all of it.
struct Portal {
  Portal(const BordeSector& b, int32_t indice)
      : borde(&b),
        pieza(static_cast<size_t>(indice) < b.tramos.size() ? &b.tramos[static_cast<size_t>(indice)]
                                                            : nullptr),
        inicio(pieza ? pieza->inicio.punto : *b.inicio),
        fin(pieza ? pieza->fin.punto : *b.fin) {}
  Punto2 Medio() const { return (inicio + fin) * 0.5f; }
  float Ancho() const { return Distancia(inicio, fin); }

  const BordeSector* borde;
  const TramoBorde* pieza;
  Punto2 inicio, fin;  // right and left, for one who leaves by it
};

}  // namespace caminos
