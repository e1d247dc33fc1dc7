// Views of 3D scenarios. The mesh is only drawn anew when it is seen from another side or a part of it comes
// into view; until then its picture is moved about like any other.
#include <algorithm>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

void VistaFondo::PreparaMalla() {
  const EstadoMalla ahora{vista.giro, vista.inclinacion,     vista.proyeccion.origen,
                          zoom,       fondo.malla->visibles, fondo.malla->alFondo};
  const float aMalla = zoom / mapa.escala;
  const int x = mates::Suelo(mapa.desde.x * zoom), y = mates::Suelo(mapa.desde.y * zoom);
  const Rect visible{x, y, mates::Techo(mapa.desde.x * zoom + ancho * aMalla) - x,
                     mates::Techo(mapa.desde.y * zoom + alto * aMalla) - y};
  if (ahora == dibujada && Union(visible, dibujado) == dibujado) return;

  // While it turns it will be drawn again at once; when it only moves, a little more serves for some time.
  constexpr int kMargen = 192;
  const int margen = ahora == dibujada ? kMargen : 0;
  dibujado = {visible.x - margen, visible.y - margen, visible.ancho + 2 * margen, visible.alto + 2 * margen};
  dibujada = ahora;
  hayBloqueDeDia = false;
  constexpr float kMasLejos = 1 / 0.7f;  // the next level out
  bloque.Reserva(mates::Techo(ancho * kMasLejos) + 2 * kMargen, mates::Techo(alto * kMasLejos) + 2 * kMargen);
  fondo.malla->Pinta(vista.proyeccion, zoom, dibujado, fondo.colorFondo, true, bloque);
}

void VistaFondo::PintaMalla(const AreaDibujo& area) {
  PreparaMalla();
  const Rect& r = bloque.Sitio();
  const float escala = mapa.escala / zoom;
  const Punto2 p = mapa.En(Punto2{static_cast<float>(r.x), static_cast<float>(r.y)} * (1 / zoom));
  PintaEntera(area, p, escala, bloque.Imagen());
  area.RellenaExterior(AreaDibujo::RectGraficoF(p.x, p.y, escala, &bloque.Imagen()), fondo.colorFondo);
}

void VistaFondo::PintaMallaDeDia(const AreaDibujo& area, Punto2 desde) {
  if (!std::exchange(hayBloqueDeDia, true))
    fondo.malla->Pinta(vista.proyeccion, zoom, dibujado, fondo.colorFondo, false, bloqueDeDia);
  const Rect& r = bloqueDeDia.Sitio();
  const Punto2 p =
      (Punto2{static_cast<float>(r.x), static_cast<float>(r.y)} * (1 / zoom) - desde) * mapa.escala;
  const float escala = mapa.escala / zoom;
  area.PintaGraficoF(p.x, p.y, escala, &bloqueDeDia.Imagen());
  area.RellenaExterior(AreaDibujo::RectGraficoF(p.x, p.y, escala, &bloqueDeDia.Imagen()), fondo.colorFondo);
}

// It counts as standing a little above the ground, so that the ground itself doesn't hide its feet.
std::unique_ptr<MascaraGrafica> VistaFondo::MascaraMalla(const GEItemDibujo& item) const {
  constexpr int kHundido = -11;
  const int masLejos = item.alejado != 0 ? item.alejado : item.hundido ? kHundido : 0;
  const Vector3 pie = item.origen + Vector3{0, 0, 4};
  const auto x = static_cast<float>(mates::CosenoDe(item.angulo)),
             y = static_cast<float>(mates::SenoDe(item.angulo));
  return bloque.Mascara(pie, pie + Vector3{x, y, 0} * item.largo, static_cast<float>(masLejos));
}
