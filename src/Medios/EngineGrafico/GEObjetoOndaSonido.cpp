#include "Medios/EngineGrafico/GEObjetoOndaSonido.h"

#include <cmath>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

bool GEObjetoOndaSonido::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion,
                                      Angulo, const EscalaVista& e, int) {
  const auto [ancho, alto] = ondas.TamanoAnillo(radio);
  const Punto2 p = camara.proyeccion.Proyecta(posicion);
  centros[vista] = p;
  zoom = e.zoom;
  const auto caja = [&, w = static_cast<float>(ancho), h = static_cast<float>(alto)](float escala) {
    return Rect{mates::Suelo((p.x - w / 2) * escala), mates::Suelo((p.y - h / 2) * escala),
                mates::Techo(w * escala), mates::Techo(h * escala)};
  };
  enPantalla[vista] = caja(1);
  enMascara[vista] = caja(1 / e.zoomMascara);
  return ancho > 0;
}

void GEObjetoOndaSonido::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                         const DesplazamientoVista& d, MascaraGrafica* mascara) {
  // While the view zooms it would flicker.
  const float antes = std::exchange(escalas[vista], d.escala);
  if (enPantalla[vista].ancho <= 0 || std::abs(antes - d.escala) >= 0.05f) return;
  const Punto2 p = d.En(centros[vista]);
  ondas.Pinta(grafico, area, mates::Suelo(p.x), mates::Suelo(p.y), d.escala, radio, fase);
  area.PintaGraficoF(p.x, p.y, d.escala, &grafico, {.mascara = mascara, .escalaMascara = mascara ? zoom : 1});
}
