#include "Medios/LibreriaGrafica/EfectoLupa.h"

#include <algorithm>
#include <cmath>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

constexpr float kDosEntrePi = 0.63661975f;

// The square under a lens. Whatever is further away than this isn't seen either.
Rect Bajo(int x, int y, int lado) {
  const auto desde = [lado](int v) { return std::clamp(v, -(1 << 30), 1 << 30) - lado / 2; };
  return {desde(x), desde(y), lado, lado};
}

}  // namespace

EfectoLupa::EfectoLupa(int ladoPedido)
    : lado(std::clamp(ladoPedido, 1, 255) | 1), mapa(static_cast<size_t>(lado * lado)) {
  captura.Crea(lado, lado, 16);
  captura.puntoX = captura.puntoY = lado / 2;
}

// desvia(columna, dx, dy) gives the share of the distance from the centre at which a pixel looks; below 0 it
// lies outside the lens.
template <class F>
void EfectoLupa::Calcula(F desvia) {
  const int medio = lado / 2;
  for (int y = 0; y < lado; ++y)
    for (int x = 0; x < lado; ++x) {
      const int dx = x - medio, dy = y - medio;
      const float parte = desvia(x, dx, dy);
      // Neighbours look at slightly different places, which hides that the map knows whole pixels only.
      const float reparto = (x % 2 ? 0.5f : 0.0f) + (y % 2 ? 0.25f : 0.0f);
      const auto mira = [&](int d) {
        return static_cast<uint32_t>(medio + static_cast<int>(static_cast<float>(d) * parte + reparto)) %
               static_cast<uint32_t>(lado);
      };
      mapa[static_cast<size_t>(y * lado + x)] =
          parte < 0 ? 0 : static_cast<uint16_t>(mira(dx) + mira(dy) * static_cast<uint32_t>(lado));
    }
}

void EfectoLupa::CalculaLente(float aumento, float borde) {
  Calcula([&](int, int dx, int dy) {
    const float r = std::sqrt(static_cast<float>(dx * dx + dy * dy)) / static_cast<float>(lado / 2);
    return r > 1 ? -1.0f : std::asin(borde + (1 - borde) * r) * kDosEntrePi / aumento;
  });
}

void EfectoLupa::CalculaLenteAsimetrica(float ancho, float aumento, float borde) {
  Calcula([&](int x, int dx, int dy) {
    if (dx >= 1) dx = static_cast<int>(static_cast<float>(dx) * ancho);
    const float r = std::sqrt(static_cast<float>(dx * dx + dy * dy)) / static_cast<float>(lado / 2);
    const float u = static_cast<float>(x) / static_cast<float>(lado & ~1);
    return r > 1 ? -1.0f : u + std::asin(borde + (1 - borde) * r) * kDosEntrePi / aumento * (1 - u);
  });
}

// The mean of what this pixel and those left of and above it look at. Outside the lens that is the capture's
// first pixel, so the rim fades into its colour.
uint16_t EfectoLupa::Pixel(int x, int y, bool tinte) const {
  const uint16_t* m = &mapa[static_cast<size_t>(y * lado + x)];
  const uint16_t* c = captura.Fila<uint16_t>(0);
  const uint16_t p = Cierra565(
      (Abre565(c[m[0]]) + Abre565(c[m[-1]]) + Abre565(c[m[-lado]]) + Abre565(c[m[-lado - 1]])) >> 2);
  if (!tinte) return p;
  return static_cast<uint16_t>(((Rojo565(p) >> 1) + 7) << 11 | Verde565(p) >> 1 << 5 | Azul565(p) >> 1);
}

void EfectoLupa::PintaLente(const AreaDibujo& area, int x, int y, bool tinte, bool espejo) {
  const Rect sitio = Bajo(x, y, lado);
  const AreaDibujo::Visible visible = area.Recorta(sitio);
  if (!visible) return;
  area.CapturaGrafico(captura, sitio.x, sitio.y);
  if (espejo)
    for (int fila = 0; fila < lado; ++fila)
      std::reverse(captura.Fila<uint16_t>(fila), captura.Fila<uint16_t>(fila) + lado);
  *captura.Fila<uint16_t>(0) = tinte ? Color565(255, 0, 0) : 0;

  for (int j = 1; j < visible.r.alto; ++j) {
    uint16_t* destino = area.GetSuperficie()->Fila(visible.r.y + j) + visible.r.x;
    const int fila = visible.saltaY + j;
    for (int i = 1; i < visible.r.ancho; ++i) {
      const int columna = espejo ? lado - (visible.saltaX + i) : visible.saltaX + i;
      if (mapa[static_cast<size_t>(fila * lado + columna)]) destino[i] = Pixel(columna, fila, tinte);
    }
  }
}

void EfectoLupa::PintaPrismaticos(const AreaDibujo& area, int x, int y) {
  const Rect sitio = Bajo(x, y, lado);
  PintaLente(area, sitio.x, y, false, false);
  PintaLente(area, sitio.x + lado - 1, y, false, true);
}

void EfectoLupa::PintaEnSprite(const AreaDibujo& area, int x, int y, bool tinte) {
  const Rect sitio = Bajo(x, y, lado);
  if (!area.Recorta(sitio)) return;
  std::fill_n(captura.Fila<uint16_t>(0), lado * lado, uint16_t{0});
  area.CapturaGrafico(captura, sitio.x, sitio.y);

  std::vector<uint16_t> pixeles(static_cast<size_t>(lado));
  std::vector<ClaseTramo> clases(pixeles.size());
  sprite.Empieza(lado);
  sprite.puntoX = sprite.puntoY = lado / 2;
  for (int fila = 0; fila < lado; ++fila) {
    for (int i = 1; i < lado; ++i) {
      const auto en = static_cast<size_t>(i);
      pixeles[en] = fila > 0 && mapa[static_cast<size_t>(fila * lado) + en] ? Pixel(i, fila, tinte) : 0;
      clases[en] = pixeles[en] ? ClaseTramo::Lleno : ClaseTramo::Transparente;
    }
    sprite.AnadeFila(pixeles.data(), clases.data());
  }
}
