// Polygons on the ground or the screen, given as their vertices; the last one joins the first.
#pragma once

#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

namespace poligono {

// Even-odd rule. Of the points on the outline, those on left, bottom and top edges are inside and those on
// right edges are not, so that polygons side by side share no point there.
bool Contiene(std::span<const Punto2> vertices, Punto2 p);

// Non-zero winding rule; the whole outline is inside.
bool ContieneConBorde(std::span<const Punto2> vertices, Punto2 p);

// A vertex of one lies inside the other, or two edges cross.
bool Solapan(std::span<const Punto2> a, std::span<const Punto2> b);

// 1 for a convex polygon that turns left (y up), -1 for one that turns right; 0 when it isn't convex or has
// no area.
int GiroConvexo(std::span<const Punto2> vertices);

// Puts the vertices in the order that turns left or right; false, and unchanged, when the polygon isn't
// convex.
bool OrientaPositivo(std::vector<Punto2>& vertices);
bool OrientaNegativo(std::vector<Punto2>& vertices);

double Area(std::span<const Punto2> vertices);  // below 0 for one that turns right (y up)

Punto2 Centroide(std::span<const Punto2> vertices);  // their mean; (0, 0) of none

// Drops vertices that repeat the one before; with fewer than three left nothing remains.
void QuitaRepetidos(std::vector<Punto2>& vertices);

// Each vertex mirrored in the x axis, turned by the angle and moved to the origin: how shapes that travel
// with an entity are placed in the world.
std::vector<Punto2> Coloca(std::span<const Punto2> vertices, Punto2 origen, Angulo giro);

}  // namespace poligono
