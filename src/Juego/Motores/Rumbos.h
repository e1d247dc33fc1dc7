// Two small operations on headings that vehicles need all the time.
#pragma once

#include "Juego/Geometria.h"

namespace geometria {

// So far towards the other one, the shorter way round, and never past it.
constexpr Angulo Acerca(Angulo desde, Angulo hasta, Angulo paso) {
  if (Separacion(desde, hasta) <= paso) return hasta;
  return static_cast<int32_t>(hasta - desde) >= 0 ? desde + paso : desde - paso;
}

inline Punto2 Girado(Punto2 p, Angulo a) {
  const Punto2 d = Direccion(a);
  return {p.x * d.x - p.y * d.y, p.x * d.y + p.y * d.x};
}

}  // namespace geometria
