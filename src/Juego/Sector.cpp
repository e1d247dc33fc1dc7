#include "Juego/Sector.h"

// Walks the outline and notes which quadrants around the point it touches: all four, and the point is inside.
// No division and no square root: every finder asks this of every candidate.
bool Sector::ContienePunto(Punto2 p) const {
  if (p.x < minX || p.x > maxX || p.y < minY || p.y > maxY || bordes.empty()) return false;
  const auto cuadrante = [](float dx, float dy) { return (dx >= 0 ? 0 : 1) + (dy >= 0 ? 0 : 2); };
  float dx = bordes[0].inicio->x - p.x, dy = bordes[0].inicio->y - p.y;
  int desde = cuadrante(dx, dy);
  int tocados = 1 << desde;
  for (const BordeSector& borde : bordes) {
    const float x = borde.fin->x - p.x, y = borde.fin->y - p.y;
    if (x == 0 && y == 0) return true;
    const int hasta = cuadrante(x, y);
    tocados |= 1 << hasta;
    if (tocados != 15 && (hasta ^ desde) == 3) {
      // The edge passed through one of the two quadrants between.
      static constexpr int kHorario[] = {2, 0, 3, 1}, kAntihorario[] = {1, 3, 0, 2};
      tocados |= 1 << (dy * x > dx * y ? kHorario : kAntihorario)[desde];
    }
    if (tocados == 15) return true;
    dx = x;
    dy = y;
    desde = hasta;
  }
  return false;
}
