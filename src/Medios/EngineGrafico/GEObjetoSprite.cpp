#include "Medios/EngineGrafico/GEObjetoSprite.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/EscalaGrafico.h"
#include "Medios/LibreriaGrafica/Grafico.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"

namespace {

Rect Caja(Punto2 p, float ancho, float alto) {
  return {mates::Suelo(p.x), mates::Suelo(p.y), mates::Techo(ancho), mates::Techo(alto)};
}

bool CentroOculto(MascaraGrafica& mascara, const Rect& r) {
  FilaDeMascara bytes;
  bytes.fill(kVisible);
  return mascara.FilaMascara(r.alto / 2, r.ancho / 2 - 1, 3, bytes, 0) ||
         std::all_of(bytes.begin(), bytes.begin() + 3, [](uint8_t b) { return b == kOculto; });
}

}  // namespace

GEObjetoSprite::GEObjetoSprite() = default;
GEObjetoSprite::~GEObjetoSprite() = default;

bool GEObjetoSprite::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion,
                                  Angulo angulo, const EscalaVista& e, int) {
  enPantalla[vista] = enMascara[vista] = {};
  enVista[vista] = nullptr;
  zoom = e.zoom;
  if (graficos.empty()) return false;
  // A full turn has 2^32 units, so the high half of the product counts the directions.
  const uint64_t n = graficos.size();
  const Grafico* g = graficos[(anguloBase + camara.giro - angulo) * n >> 32];
  if (!g || g->Vacio()) return false;
  enVista[vista] = g;

  const float c = static_cast<float>(mates::CosenoDe(angulo)), s = static_cast<float>(mates::SenoDe(angulo));
  const Vector3 gira{sitio.x * c - sitio.y * s, sitio.x * s + sitio.y * c, sitio.z};
  const Punto2 esquina = camara.proyeccion.Proyecta(posicion + gira) -
                         Punto2{static_cast<float>(g->puntoX), static_cast<float>(g->puntoY)} * escala;
  const float ancho = static_cast<float>(g->Ancho()) * escala, alto = static_cast<float>(g->Alto()) * escala;
  enPantalla[vista] = Caja(esquina, ancho, alto);
  enMascara[vista] = Caja(esquina * (1 / e.zoomMascara), ancho / e.zoomMascara, alto / e.zoomMascara);
  return true;
}

const Grafico* GEObjetoSprite::EnSuEscala(const Grafico& g) {
  if (escala == 1) return &g;
  if (copiaDe != &g || escalaCopia != escala) {
    copia = EscalaGrafico(g, escala);
    copiaDe = &g;
    escalaCopia = escala;
  }
  return copia.get();
}

FiguraVista GEObjetoSprite::GetFigura(size_t vista) {
  const Grafico* const g = enVista[vista] ? EnSuEscala(*enVista[vista]) : nullptr;
  if (!g) return {};
  const Rect& r = enPantalla[vista];
  return {g, {static_cast<float>(r.x + g->puntoX), static_cast<float>(r.y + g->puntoY)}, 1, 0, zoom};
}

void GEObjetoSprite::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                     const DesplazamientoVista& d, MascaraGrafica* mascara) {
  const FiguraVista f = GetFigura(vista);
  if (!f.grafico || soloFigura) return;
  if (tapado == Tapado::Nunca || (mascara && !mascara->TienePiezas())) mascara = nullptr;
  if (mascara && tapado == Tapado::SiElCentroLoEsta && !CentroOculto(*mascara, enMascara[vista]))
    mascara = nullptr;

  OpcionesGrafico o;
  o.fila = filaPaleta + (modo != 0 ? filaResaltado : 0);
  o.modo = modoDibujo & 15;
  o.mascara = mascara;
  if (mascara) o.escalaMascara = zoom;
  const Punto2 p = d.En(f.punto);
  area.PintaGraficoF(p.x, p.y, d.escala, f.grafico, o);
}
