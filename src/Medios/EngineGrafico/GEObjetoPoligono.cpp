#include "Medios/EngineGrafico/GEObjetoPoligono.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

bool GEObjetoPoligono::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo,
                                    const EscalaVista& escala, int) {
  std::vector<Punto2>& p = proyectados[vista];
  p.clear();
  zoom = escala.zoom;
  for (const Vector3& punto : puntos)
    p.push_back(camara.proyeccion.Proyecta(posicion + punto + Vector3{0, 0, altura}));
  enPantalla[vista] = enMascara[vista] = {};
  if (p.empty()) return false;

  const auto [x0, x1] = std::ranges::minmax(p, {}, &Punto2::x);
  const auto [y0, y1] = std::ranges::minmax(p, {}, &Punto2::y);
  const auto caja = [&](float zoom) {
    const int x = mates::Suelo(x0.x / zoom), y = mates::Suelo(y0.y / zoom);
    return Rect{x, y, mates::Techo(x1.x / zoom) - x, mates::Techo(y1.y / zoom) - y};
  };
  enPantalla[vista] = caja(1);
  enMascara[vista] = caja(escala.zoomMascara);
  return true;
}

void GEObjetoPoligono::PintaConMascara(const AreaDibujo& destino, size_t vista, const CamaraVista&,
                                       const DesplazamientoVista& d, MascaraGrafica* mascara) {
  std::vector<Punto2> p = proyectados[vista];
  for (Punto2& punto : p) punto = d.En(punto);
  // It is seen from both sides: its corners have to go counter-clockwise on the screen.
  float giro = 0;
  for (size_t i = 0; i < p.size(); ++i) {
    const Punto2 a = p[i], b = p[(i + 1) % p.size()];
    giro += a.x * b.y - a.y * b.x;
  }
  if (giro > 0) std::ranges::reverse(p);
  const Rect& r = enPantalla[vista];
  destino.RellenaPoligono(
      p, color, modoDibujo,
      {mascara, d.En({static_cast<float>(r.x), static_cast<float>(r.y)}), d.escala / zoom});
}
