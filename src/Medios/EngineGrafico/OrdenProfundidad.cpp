#include "Medios/EngineGrafico/OrdenProfundidad.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "Medios/EngineGrafico/GEItemDibujo.h"

namespace {

constexpr int kPuesto = -1, kNinguno = -1;

struct Nodo {
  int faltan = 0;  // that must come before it; below 0 once it has its place
  int primerPar = kNinguno;
};

// The last one of those that wait for the fewest.
uint32_t CortaAnillo(const std::vector<Nodo>& nodos) {
  uint32_t mejor = 0;
  int menos = INT_MAX;
  for (uint32_t i = 0; i < nodos.size(); ++i)
    if (nodos[i].faltan > 0 && nodos[i].faltan <= menos) menos = nodos[mejor = i].faltan;
  return mejor;
}

}  // namespace

std::vector<ParProfundidad> ParesQueSeTapan(std::span<GEItemDibujo* const> items, size_t vista) {
  struct Sitio {
    Rect rect;
    uint32_t item;
  };
  std::vector<Sitio> sitios;
  sitios.reserve(items.size());
  for (uint32_t i = 0; i < items.size(); ++i) sitios.push_back({items[i]->GetContorno(vista).rect, i});
  std::ranges::sort(sitios, {}, [](const Sitio& s) { return std::pair(s.rect.x, s.item); });

  std::vector<ParProfundidad> pares;
  for (auto a = sitios.begin(); a != sitios.end(); ++a)
    for (auto b = a + 1; b != sitios.end() && b->rect.x < a->rect.x + a->rect.ancho; ++b) {
      if (!SeSolapan(a->rect, b->rect)) continue;
      const GEItemDibujo &uno = *items[a->item], &otro = *items[b->item];
      if ((uno.sinOrden && otro.sinOrden) || !uno.GetContorno(vista).Toca(otro.GetContorno(vista))) continue;
      if (const int orden = uno.GetContorno(vista).Compara(otro.GetContorno(vista)))
        pares.push_back(orden < 0 ? ParProfundidad{a->item, b->item} : ParProfundidad{b->item, a->item});
    }
  return pares;
}

std::vector<uint32_t> OrdenDePares(size_t cuantos, std::span<const ParProfundidad> pares) {
  // The pairs in which the same one stands behind are a chain.
  std::vector<Nodo> nodos(cuantos);
  std::vector<int> siguiente(pares.size());
  for (size_t k = 0; k < pares.size(); ++k) {
    ++nodos[pares[k].delante].faltan;
    siguiente[k] = std::exchange(nodos[pares[k].detras].primerPar, static_cast<int>(k));
  }

  // Always the last one that waits for nobody. One walk from the end finds them, but for those that it has
  // passed before they were ready. These few are kept at the order's free end, the last one first.
  std::vector<uint32_t> orden(cuantos);
  size_t sinVer = cuantos, listos = cuantos;
  for (size_t puestos = 0; puestos < cuantos; ++puestos) {
    while (listos == cuantos && sinVer > 0)
      if (nodos[--sinVer].faltan == 0) orden[--listos] = static_cast<uint32_t>(sinVer);
    const uint32_t i = orden[puestos] = listos < cuantos ? orden[listos++] : CortaAnillo(nodos);
    nodos[i].faltan = kPuesto;
    for (int k = nodos[i].primerPar; k != kNinguno; k = siguiente[k]) {
      const uint32_t delante = pares[k].delante;
      if (--nodos[delante].faltan != 0 || delante < sinVer) continue;
      size_t sitio = --listos;
      for (; sitio + 1 < cuantos && orden[sitio + 1] > delante; ++sitio) orden[sitio] = orden[sitio + 1];
      orden[sitio] = delante;
    }
  }
  return orden;
}

void OrdenaPorProfundidad(std::vector<GEItemDibujo*>& items, size_t vista) {
  if (items.size() < 2) return;
  // Pictures reach beyond the room that decides, so the farther or lower goes first also where no pair says
  // so: a lorry before the blast that it goes up in. The order in which they were made changes with a load.
  std::ranges::stable_sort(items, {}, [vista](const GEItemDibujo* item) {
    const Vector3& p = item->GetContorno(vista).punto;
    return p.y - p.z;
  });
  std::vector<GEItemDibujo*> ordenados;
  ordenados.reserve(items.size());
  for (const uint32_t i : OrdenDePares(items.size(), ParesQueSeTapan(items, vista)))
    ordenados.push_back(items[i]);
  items = std::move(ordenados);
}
