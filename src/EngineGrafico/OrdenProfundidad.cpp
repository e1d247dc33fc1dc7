#include "EngineGrafico/OrdenProfundidad.h"

#include <algorithm>
#include <numeric>
#include <queue>

#include "EngineGrafico/GEItemDibujo.h"

namespace {

struct Par {
  size_t detras, delante;
};

// All pairs that cover each other on the screen and of which one stands behind.
std::vector<Par> Pares(const std::vector<GEItemDibujo*>& items, size_t vista) {
  const auto contorno = [&](size_t i) -> const ContornoVista& { return items[i]->GetContorno(vista); };
  std::vector<size_t> porIzquierda(items.size());
  std::iota(porIzquierda.begin(), porIzquierda.end(), size_t{0});
  std::ranges::sort(porIzquierda, {}, [&](size_t i) { return contorno(i).rect.x; });

  std::vector<Par> pares;
  for (auto a = porIzquierda.begin(); a != porIzquierda.end(); ++a) {
    const Rect& r = contorno(*a).rect;
    for (auto b = a + 1; b != porIzquierda.end() && contorno(*b).rect.x < r.x + r.ancho; ++b) {
      if ((items[*a]->sinOrden && items[*b]->sinOrden) || !contorno(*a).Toca(contorno(*b))) continue;
      const int orden = contorno(*a).Compara(contorno(*b));
      if (orden != 0) pares.push_back(orden < 0 ? Par{*a, *b} : Par{*b, *a});
    }
  }
  return pares;
}

}  // namespace

void OrdenaPorProfundidad(std::vector<GEItemDibujo*>& items, size_t vista) {
  std::vector<Par> pares = Pares(items, vista);
  std::ranges::sort(pares, {}, &Par::detras);
  constexpr int kPuesto = -1;
  std::vector<int> faltan(items.size());  // that must come before it
  for (const Par& p : pares) ++faltan[p.delante];

  std::priority_queue<size_t> listos;
  for (size_t i = 0; i < items.size(); ++i)
    if (faltan[i] == 0) listos.push(i);

  std::vector<GEItemDibujo*> orden;
  while (orden.size() < items.size()) {
    size_t i = 0;
    if (!listos.empty()) {
      i = listos.top();
      listos.pop();
    } else {
      int menos = INT_MAX;
      for (size_t k = 0; k < items.size(); ++k)
        if (faltan[k] != kPuesto && faltan[k] <= menos) menos = faltan[i = k];
    }
    faltan[i] = kPuesto;
    orden.push_back(items[i]);
    for (const Par& p : std::ranges::equal_range(pares, i, {}, &Par::detras))
      if (faltan[p.delante] != kPuesto && --faltan[p.delante] == 0) listos.push(p.delante);
  }
  items = std::move(orden);
}
