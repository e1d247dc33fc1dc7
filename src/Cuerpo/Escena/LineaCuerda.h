// The picture of a straight rope or wire in a scenario, and of its shadow.
#pragma once

#include <deque>

#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Mundo/Suelo/PosicionMundo.h"

// It is cut where it passes into another sector, so that each piece finds its own place among the scenery.
// Only to be seen: its owner makes it anew when its ends move, and after a load.
class LineaCuerda {
 public:
  // Nothing is drawn from a place without a sector, and no shadow when there is no ground under the end.
  LineaCuerda(const PosicionMundo& desde, const Vector3& hasta, Rgb color, bool conSombra);

 private:
  void Tiende(const PosicionMundo& desde, const Vector3& hasta, Rgb color, bool sombra);
  void CreaPieza(Vector3 a, Vector3 b, const Sector& sector, Rgb color, bool sombra);

  std::deque<ItemEscena> piezas;
};
