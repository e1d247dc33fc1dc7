#include "Medios/EngineGrafico/GEAnimCache.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "Base/utils/Matematica.h"

namespace {

constexpr int kFramesSinUso = 71;  // after so many a picture gives its memory back

Angulo AGrados(Angulo a) {
  return mates::DeGrados(std::trunc(static_cast<int32_t>(a) / mates::kUnidadesPorGrado));
}

}  // namespace

ClaveCuadro ClaveCuadro::Redondeada() const {
  ClaveCuadro c = *this;
  if (parametros.pistas[1].canales) return c;
  float& frame = c.parametros.pistas[0].momento.frame;
  frame = std::trunc(frame);
  for (Angulo* a : {&c.rumbo, &c.giro, &c.inclinacion, &c.parametros.anguloSombra}) *a = AGrados(*a);
  c.fraccion = {};
  return c;
}

void GEAnimCache::PonEntradas(int n) {
  const size_t nuevas = static_cast<size_t>(std::max(n, 0));
  if (nuevas != entradas) Vacia();
  entradas = nuevas;
}

GEAnimCache::Cuadro& GEAnimCache::Elige(size_t vista) {
  if (!Compartida()) {
    if (cuadros.size() <= vista) cuadros.resize(vista + 1);
    return cuadros[vista];
  }
  if (cuadros.size() < entradas) return cuadros.emplace_back();
  // The higher views give way first, and of each the picture that waited longest.
  return *std::ranges::max_element(
      cuadros, {}, [](const Cuadro& c) { return std::tuple(c.grafico.Vacio(), c.vista, -int64_t{c.uso}); });
}

GEAnimCache::Cuadro& GEAnimCache::Busca(const ClaveCuadro& exacta, size_t vista, int sello) {
  const ClaveCuadro clave = Compartida() ? exacta.Redondeada() : exacta;
  Cuadro* hallado = nullptr;
  for (Cuadro& c : cuadros) {
    if (!hallado && c.valido && c.clave == clave && (Compartida() || c.vista == vista))
      hallado = &c;
    else if (c.uso + kFramesSinUso < sello && !c.grafico.Vacio())
      c = {};
  }
  if (!hallado) {
    hallado = &Elige(vista);
    hallado->clave = clave;
    hallado->valido = false;
    hallado->vista = vista;
  }
  hallado->uso = sello;
  return *hallado;
}
