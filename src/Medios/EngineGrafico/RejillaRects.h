// Finds those of many rectangles that meet another one.
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

class RejillaRects {
 public:
  RejillaRects() = default;
  explicit RejillaRects(std::span<const Rect> rects);

  // Calls f with the number of each one, once, in no particular order.
  template <class F>
  void Busca(const Rect& r, F&& f) const {
    if (entradas.empty() || r.ancho <= 0 || r.alto <= 0 || !SeSolapan(r, todo)) return;
    const Celdas c = CeldasDe(r);
    for (int y = c.y0; y <= c.y1; ++y)
      for (int x = c.x0; x <= c.x1; ++x)
        for (const Entrada& e : EntradasDe(x, y))
          // In the first cell that the two share.
          if ((x == c.x0 || e.primeraColumna) & (y == c.y0 || e.primeraFila) & SeSolapan(e.rect, r))
            f(e.numero);
  }

 private:
  struct Entrada {
    Rect rect;
    uint32_t numero;
    bool primeraColumna, primeraFila;  // of the cells in which it lies
  };
  struct Celdas {
    int x0, y0, x1, y1;  // the last ones included
  };

  Celdas CeldasDe(const Rect& r) const {
    const auto celda = [this](int64_t v, int lado) {
      return static_cast<int>(std::clamp<int64_t>(v, 0, lado - 1) >> bits);
    };
    const int64_t x = int64_t{r.x} - todo.x, y = int64_t{r.y} - todo.y;
    return {celda(x, todo.ancho), celda(y, todo.alto), celda(x + r.ancho - 1, todo.ancho),
            celda(y + r.alto - 1, todo.alto)};
  }
  std::span<const Entrada> EntradasDe(int x, int y) const {
    const auto i = static_cast<size_t>(y * columnas + x);
    return std::span(entradas).subspan(primeras[i], primeras[i + 1] - primeras[i]);
  }

  Rect todo;
  int bits = 6;  // a cell's side is 2 to this power
  int columnas = 0;
  std::vector<uint32_t> primeras;  // where each cell's entries begin, and where the last one's end
  std::vector<Entrada> entradas;
};
