#include "Medios/EngineGrafico/Nieve.h"

#include <array>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr int kPixelesPorCopo = 192;

using Vaiven = std::array<int8_t, 256>;
Vaiven HazVaiven(double fase, double amplitud) {
  Vaiven v;
  for (size_t i = 0; i < v.size(); ++i)
    v[i] = static_cast<int8_t>(mates::Seno(static_cast<double>(i) * mates::kPi / 32 + fase) * amplitud);
  return v;
}
const Vaiven kVaiven = HazVaiven(0.29, 12.17), kVaivenGrandes = HazVaiven(1.95, 16.15);

}  // namespace

void Nieve::Actualiza(int camara) {
  const int viento = camara == 0 || camara == 1 ? -1 : 1;
  for (Copo& c : copos) {
    ++c.fase;
    c.x += viento;
    c.y += 1 + (azar.Siguiente() & 1);
  }
}

void Nieve::Pinta(const AreaDibujo& area, const DesplazamientoVista& vista) {
  cielo.PonVista(vista);
  if (cielo.PonTamano(area.Ancho(), area.Alto())) {
    copos.resize(static_cast<size_t>(cielo.Area() / kPixelesPorCopo));
    for (Copo& c : copos) {
      c.x = azar.Hasta(cielo.Ancho() + 1);
      c.y = azar.Hasta(cielo.Alto() + 1);
      c.fase = static_cast<uint8_t>(azar.Siguiente());
      c.pequeno = azar.Siguiente() & 1;
    }
  }
  for (Copo& c : copos) {
    cielo.Arrastra(c.x, c.y);
    if (c.pequeno) {
      const PuntoEntero2 p = cielo.Dentro(c.x + kVaiven[c.fase], c.y);
      area.PonPixel(p.x, p.y, 0x8410, kSuma);
      continue;
    }
    const PuntoEntero2 p = cielo.Dentro(c.x + kVaiven[c.fase] + kVaivenGrandes[c.fase * 3 / 5], c.y + 1);
    area.PonPixel(p.x, p.y, 0xC618, kSuma);
    for (const PuntoEntero2 lado : {PuntoEntero2{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
      area.PonPixel(p.x + lado.x, p.y + lado.y, 0x3186, kSuma);
  }
}
