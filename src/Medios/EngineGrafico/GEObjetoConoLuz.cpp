#include "Medios/EngineGrafico/GEObjetoConoLuz.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Tramo.h"

namespace {

// A round glow with a soft edge: for each texel how much of the light is there, 0 to 32.
struct Resplandor {
  static constexpr int kLado = 64, kPaso = 256;

  Resplandor() : texeles(static_cast<size_t>(kLado * kPaso)) {
    for (int y = 0; y < kLado; ++y)
      for (int x = 0; x < kLado; ++x) {
        const double lejos = std::hypot(x - 31, y - 31) / 32;
        texeles[static_cast<size_t>(y * kPaso + x)] =
            static_cast<uint8_t>(std::clamp((0.95 - lejos) * 160, 0.0, 32.0));
      }
    for (int i = 0; i <= 32; ++i)
      colores[static_cast<size_t>(i)] = Color565(i * 896 / 320, i * 896 / 320, i * 448 / 320);
  }
  Textura GetTextura() const { return {texeles.data(), colores.data(), kLado, kLado}; }

  std::vector<uint8_t> texeles;
  std::array<uint16_t, 256> colores{};
};

}  // namespace

bool GEObjetoConoLuz::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion,
                                   Angulo angulo, const EscalaVista& escala, int) {
  zoom = escala.zoom;
  enPantalla[vista] = enMascara[vista] = {};
  if (!encendido || !(semiancho > 0)) return false;
  const auto c = static_cast<float>(mates::CosenoDe(angulo)), s = static_cast<float>(mates::SenoDe(angulo));
  const float w = semiancho, fin = w * (1 + largo);
  auto& e = esquinas[vista];
  size_t i = 0;
  for (const Punto2 p : {Punto2{-w, -w}, Punto2{fin, -w}, Punto2{fin, w}, Punto2{-w, w}})
    e[i++] = camara.proyeccion.Proyecta(posicion + Vector3{p.x * c - p.y * s, p.x * s + p.y * c, 0});
  const auto [x0, x1] = std::ranges::minmax(e, {}, &Punto2::x);
  const auto [y0, y1] = std::ranges::minmax(e, {}, &Punto2::y);
  const auto caja = [&](float z) {
    const int x = mates::Suelo(x0.x / z), y = mates::Suelo(y0.y / z);
    return Rect{x, y, mates::Techo(x1.x / z) - x, mates::Techo(y1.y / z) - y};
  };
  enPantalla[vista] = caja(1);
  enMascara[vista] = caja(escala.zoomMascara);
  return true;
}

void GEObjetoConoLuz::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                      const DesplazamientoVista& d, MascaraGrafica* mascara) {
  const Rect& r = enPantalla[vista];
  if (r.ancho <= 0) return;
  static const Resplandor resplandor;
  constexpr Punto2 kTexeles[]{{1, 1}, {63, 1}, {63, 63}, {1, 63}};
  std::array<EsquinaTextura, 4> cara;
  for (size_t i = 0; i < cara.size(); ++i) {
    const Punto2 p = d.En(esquinas[vista][i]);
    cara[i] = {p.x, p.y, kTexeles[i].x, kTexeles[i].y};
  }
  const Punto2 esquina{static_cast<float>(r.x), static_cast<float>(r.y)};
  const MascaraPoligono m{mascara, d.En(esquina), d.escala / zoom};
  // The scene by day is as large as the one on the screen; only the masks are kept at another size.
  const auto deDia = [&](Superficie& escena, Punto2 desde, float escala) {
    (*d.escenaDeDia)(escena, esquina + (desde - esquina) * (1 / zoom), escala / zoom);
  };
  if (d.escenaDeDia)
    area.FundePoligono(cara, resplandor.GetTextura(), deDia, esquina, m);
  else
    area.RellenaPoligonoTexturado(cara, resplandor.GetTextura(), 0, kSuma, m);
}
