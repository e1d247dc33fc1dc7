#include "Jugador/Visores/LimitesProgramados.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"

namespace {

template <class T, class F>
void SiLoHay(FlujoMemoria& flujo, std::optional<T>& valor, F serializa) {
  bool hay = valor.has_value();
  flujo.Campo(hay);
  if (!flujo.Guarda()) valor = hay ? std::optional(T()) : std::nullopt;
  if (valor) serializa(*valor);
}

}  // namespace

Punto2 LimitesProgramados::Recorta(Punto2 centro, Punto2 d) const {
  if (pendientes) return {};
  if (!lados) return d;
  // A view that is outside already may come back.
  const auto eje = [](float paso, float aqui, int desde, int largo) {
    const float antes = static_cast<float>(desde) - aqui, despues = antes + static_cast<float>(largo);
    return std::clamp(paso, std::min(antes, 0.0f), std::max(despues, 0.0f));
  };
  const Rect& r = lados->rect;
  const Punto2 aqui = centro - lados->centro;
  return {eje(d.x, aqui.x, r.x, r.ancho), eje(d.y, aqui.y, r.y, r.alto)};
}

void LimitesProgramados::Serializa(FlujoMemoria& flujo) {
  const auto rect = [&](Rect& r) { flujo.Campos(r.x, r.y, r.ancho, r.alto); };
  const auto rango = [&](RangoZoom& r) { flujo.Campos(r.minimo, r.maximo); };
  SiLoHay(flujo, lados, [&](Lados& l) {
    rect(l.rect);
    flujo.Campos(l.centro, l.pivote, l.zoomSuelo);
    if (!std::isfinite(l.centro.x + l.centro.y + l.pivote.x + l.pivote.y + l.pivote.z))
      flujo.Falla("a viewer is held nowhere");
  });
  SiLoHay(flujo, zoom, rango);
  flujo.Campo(camarasVedadas);
  SiLoHay(flujo, pendientes, [&](Pendientes& p) {
    SiLoHay(flujo, p.lados, rect);
    SiLoHay(flujo, p.zoom, rango);
    flujo.Campo(p.camarasVedadas);
  });
}
