// Which pixels a convex polygon covers, and how values that are given at its corners spread over them.
#pragma once

#include <emmintrin.h>

#include <algorithm>
#include <cstdint>
#include <span>

#include "Base/utils/Matematica.h"
#include "Base/utils/Tipos.h"

// A pixel is covered when its lower right corner lies inside, on a left or on a lower edge: polygons side by
// side leave no gap and share no pixel. Corners go counter-clockwise as seen on the screen; others cover
// nothing.

// Down and up, for numbers that surely fit.
inline int SueloCerca(double x) {
  const int i = static_cast<int>(x);
  return i - (x < i);
}
inline int TechoCerca(double x) {
  const int i = static_cast<int>(x);
  return i + (x > i);
}

// Calls fila(y, x0, x1) for every row in which columns x0 to x1 - 1 are covered, cut to the limit. Corners
// have float members x and y, which lie within 2^29 of zero.
template <class Esquina, class Fila>
void RecorreFilas(std::span<const Esquina> esquinas, const Rect& limite, Fila&& fila) {
  const int n = static_cast<int>(esquinas.size());
  if (n < 2) return;
  const auto filaDe = [&](int i) { return SueloCerca(esquinas[static_cast<size_t>(i)].y); };
  int alta = 0, arriba = filaDe(0), abajo = arriba;
  for (int i = 1; i < n; ++i) {
    const int y = filaDe(i);
    if (y < arriba) alta = i, arriba = y;
    abajo = std::max(abajo, y);
  }

  // The edge of one side that crosses the current row. One side goes through the corners forwards, one
  // backwards.
  struct Lado {
    int paso, actual, hasta;
    double x, y, ancho, alto;
  };
  const auto avanza = [&](Lado& l, int y) {
    for (int quedan = n; l.hasta <= y && quedan > 0; --quedan) {
      const Esquina& a = esquinas[static_cast<size_t>(l.actual)];
      l.actual += l.paso;
      if (l.actual < 0) l.actual = n - 1;
      if (l.actual == n) l.actual = 0;
      const Esquina& b = esquinas[static_cast<size_t>(l.actual)];
      l.hasta = filaDe(l.actual);
      l.x = a.x;
      l.y = a.y;
      l.ancho = static_cast<double>(b.x) - a.x;
      l.alto = static_cast<double>(b.y) - a.y;
    }
  };
  // A division in each row, since a slope worked out beforehand would miss the whole columns that an edge
  // meets.
  const auto columna = [](const Lado& l, int y) {
    return TechoCerca(l.x + l.ancho * (y + 1 - l.y) / l.alto) - 1;
  };

  Lado izquierdo{1, alta, arriba, 0, 0, 0, 0}, derecho{-1, alta, arriba, 0, 0, 0, 0};
  const int fin = std::min(abajo, limite.y + limite.alto);
  for (int y = std::max(arriba, limite.y); y < fin; ++y) {
    avanza(izquierdo, y);
    avanza(derecho, y);
    const int x0 = std::max(columna(izquierdo, y), limite.x);
    const int x1 = std::min(columna(derecho, y), limite.x + limite.ancho);
    if (x0 < x1) fila(y, x0, x1);
  }
}

// A value that changes evenly over the polygon.
struct Rampa {
  double dx = 0, dy = 0;  // for a pixel to the right, and down
  double base = 0;        // at the corner that decides over pixel (0, 0)
  double En(int x, int y) const { return base + x * dx + y * dy; }
};

// Spreads values over the plane through three corners: the first, the second and the last.
class PlanoPoligono {
 public:
  template <class Esquina>
  explicit PlanoPoligono(std::span<const Esquina> e)
      : x(1 - static_cast<double>(e[0].x)),
        y(1 - static_cast<double>(e[0].y)),
        ax(static_cast<double>(e[1].x) - e[0].x),
        ay(static_cast<double>(e[1].y) - e[0].y),
        bx(static_cast<double>(e.back().x) - e[0].x),
        by(static_cast<double>(e.back().y) - e[0].y) {
    const double area = bx * ay - by * ax;
    visible = area > 0;
    inversa = 1 / area;
  }

  // Neither turned away nor without area. Otherwise there are no ramps.
  bool Visible() const { return visible; }

  Rampa Reparte(double primero, double segundo, double ultimo) const {
    const double a = (segundo - primero) * inversa, b = (ultimo - primero) * inversa;
    const double dx = ay * b - by * a, dy = bx * a - ax * b;
    return {dx, dy, primero + x * dx + y * dy};
  }

 private:
  double x, y, ax, ay, bx, by, inversa;
  bool visible;
};

// 16.16, to the nearest; what doesn't fit wraps around.
inline uint32_t AFijo(double x) { return static_cast<uint32_t>(_mm_cvtsd_si64(_mm_set_sd(x * 65536))); }
