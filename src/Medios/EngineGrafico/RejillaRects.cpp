#include "Medios/EngineGrafico/RejillaRects.h"

#include <numeric>

RejillaRects::RejillaRects(std::span<const Rect> rects) {
  const auto vacio = [](const Rect& r) { return r.ancho <= 0 || r.alto <= 0; };
  for (const Rect& r : rects)
    if (!vacio(r)) todo = vacio(todo) ? r : Union(todo, r);
  if (vacio(todo)) return;

  constexpr int kMaxLado = 64;  // in cells; so many squared is the most that one rectangle costs
  while ((std::max(todo.ancho, todo.alto) - 1) >> bits >= kMaxLado) ++bits;
  const Celdas todas = CeldasDe(todo);
  columnas = todas.x1 + 1;

  const auto recorre = [&](const auto& f) {
    for (uint32_t i = 0; i < rects.size(); ++i) {
      if (vacio(rects[i])) continue;
      const Celdas c = CeldasDe(rects[i]);
      for (int y = c.y0; y <= c.y1; ++y)
        for (int x = c.x0; x <= c.x1; ++x)
          f(static_cast<size_t>(y * columnas + x), Entrada{rects[i], i, x == c.x0, y == c.y0});
    }
  };
  // Each cell is filled from its end, which leaves its beginning.
  primeras.resize(static_cast<size_t>(columnas * (todas.y1 + 1)) + 1);
  recorre([&](size_t celda, const Entrada&) { ++primeras[celda]; });
  std::partial_sum(primeras.begin(), primeras.end(), primeras.begin());
  entradas.resize(primeras.back());
  recorre([&](size_t celda, const Entrada& e) { entradas[--primeras[celda]] = e; });
}
