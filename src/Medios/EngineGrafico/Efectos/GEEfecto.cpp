#include "Medios/EngineGrafico/Efectos/GEEfecto.h"

#include <algorithm>

#include "Medios/EngineGrafico/Efectos/AzarEfecto.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

bool EstaOculto(const VistaEfecto& v, Punto2 p) {
  if (!v.mascara) return false;
  FilaDeMascara bytes;
  bytes[0] = kVisible;
  const int x = mates::Suelo(p.x * v.zoom) - v.enMascara.x, y = mates::Suelo(p.y * v.zoom) - v.enMascara.y;
  return v.mascara->FilaMascara(y, x, 1, bytes, 0) || bytes[0] == kOculto;
}

void FundeRect(const AreaDibujo& area, const Rect& rect, uint16_t color, int alfa) {
  const auto visible = area.Recorta(rect);
  if (!visible) return;
  const Rect& r = visible.r;
  for (int y = r.y; y < r.y + r.alto; ++y)
    MezclaColor(area.GetSuperficie()->Fila(y) + r.x, color, r.ancho, op565::Nivel{alfa});
}

}  // namespace

GEEfecto::GEEfecto(const std::vector<ParametrosCanal>& parametros, bool solo)
    : canales(parametros.begin(), parametros.end()),
      azar(AzarEfecto(parametros.empty() ? Vector3{} : parametros[0].posicion)),
      acabaSolo(solo) {}

void GEEfecto::Reinicia() {
  emite = false;
  terminado = true;
  for (CanalEfecto& c : canales) c.Vacia();
}

void GEEfecto::PonPosicion(const Vector3& p) {
  for (CanalEfecto& c : canales) c.parametros.posicion = p;
}

void GEEfecto::PonVelocidad(const Vector3& v) {
  for (CanalEfecto& c : canales) c.parametros.velocidad = v;
}

void GEEfecto::PonPlanoChoque(const std::optional<PlanoChoque>& plano) {
  for (CanalEfecto& c : canales) c.parametros.plantilla.choque = plano;
}

void GEEfecto::Actualiza() {
  for (CanalEfecto& c : canales) c.Actualiza(emite, azar);
  terminado = (!emite || acabaSolo) &&
              std::ranges::none_of(canales, [](const CanalEfecto& c) { return c.Vivas() > 0; });
  if (terminado) emite = false;
}

// --- Drawing ---

Rect GEEfecto::GetRect(const ProyeccionVista& proyeccion) const {
  Rect todo;
  for (const CanalEfecto& c : canales)
    c.ConLasVivas([&](const Particula& p) {
      const Rect r = RectParticula(c.parametros.plantilla, p, proyeccion.Proyecta(p.posicion));
      todo = todo.ancho > 0 ? Union(todo, r) : r;
    });
  return todo;
}

void GEEfecto::Pinta(const VistaEfecto& vista) const {
  for (const CanalEfecto& c : canales)
    c.ConLasVivas([&](const Particula& p) {
      PintaParticula(vista, c.parametros.plantilla, p, vista.proyeccion.Proyecta(p.posicion));
    });
}

// The mask is only asked about its middle.
Rect GEEfecto::RectParticula(const PlantillaParticula&, const Particula&, Punto2 en) const {
  return {mates::Suelo(en.x), mates::Suelo(en.y), 1, 1};
}

void GEEfecto::PintaParticula(const VistaEfecto& v, const PlantillaParticula& plantilla, const Particula& p,
                              Punto2 en) const {
  if (EstaOculto(v, en)) return;
  const PlantillaParticula::Aspecto a = plantilla.AspectoCon(p.vida);
  const float mitad = std::max(v.desplazamiento.escala * a.tamano, 1.0f) / 2;
  const Punto2 centro = v.desplazamiento.En(en);
  const int x = mates::Suelo(centro.x - mitad), y = mates::Suelo(centro.y - mitad);
  const Rect r{x, y, mates::Suelo(centro.x + mitad) - x, mates::Suelo(centro.y + mitad) - y};
  using enum PlantillaParticula::Mezcla;
  if (plantilla.mezcla == Alfa)
    FundeRect(v.area, r, Color565(a.color), a.alfa);
  else
    v.area.RellenaRect(r, Color565(a.color), plantilla.mezcla == Suma ? kSuma : kSolido);
}
