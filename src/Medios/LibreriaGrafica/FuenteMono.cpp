#include "Medios/LibreriaGrafica/FuenteMono.h"

#include "Base/utils/Enganches.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

struct Deja {
  uint16_t Uno(uint16_t, uint16_t d) const { return d; }
};

// Puts the visible part of a glyph on the screen; the operations and colours are those of full and half
// pixels.
template <class Lleno, class Medio>
void Pinta(Superficie& superficie, const AreaDibujo::Visible& visible, const uint8_t* glifo, int ancho,
           uint16_t color, uint16_t colorMedio) {
  const Rect& r = visible.r;
  glifo += visible.saltaY * ancho + visible.saltaX;
  for (int y = 0; y < r.alto; ++y, glifo += ancho) {
    uint16_t* destino = superficie.Fila(r.y + y) + r.x;
    for (int x = 0; x < r.ancho; ++x) {
      if (glifo[x] == 2) destino[x] = Lleno().Uno(color, destino[x]);
      if (glifo[x] == 1) destino[x] = Medio().Uno(colorMedio, destino[x]);
    }
  }
}

}  // namespace

bool FuenteMono::LeeDatos(std::span<const uint8_t> bloque) {
  pixeles.assign(bloque.begin(), bloque.end());
  for (Registro& glifo : glifos)
    if (glifo.sitio + int64_t{glifo.ancho} * glifo.alto > static_cast<int64_t>(bloque.size()))
      glifo.presente = false;
  return true;
}

void FuenteMono::PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                               unsigned modo) const {
  const int indice = IndiceVisible(codigo);
  if (indice < 0) return;
  const Registro& glifo = glifos[indice];
  enganche::PintaGlifo(area, {x, y - glifo.arriba, glifo.ancho, glifo.alto}, pixeles.data() + glifo.sitio,
                       color, modo);
}

ENGANCHE void enganche::PintaGlifo(const AreaDibujo& area, const Rect& sitio, const uint8_t* niveles,
                                   uint16_t color, unsigned modo) {
  const auto visible = area.Recorta(sitio);
  if (!visible) return;

  using namespace op565;
  const uint16_t mitad = color >> 1 & 0x7BEF;
  const auto pinta = [&](auto rutina, uint16_t medio) {
    rutina(*area.GetSuperficie(), visible, niveles, sitio.ancho, color, medio);
  };
  switch (modo) {
    case kSolido: pinta(Pinta<Copia, Mitad>, color); break;
    case kMitad: pinta(Pinta<Mitad, Deja>, color); break;
    case kSuma: pinta(Pinta<Suma, Suma>, mitad); break;
    default: pinta(Pinta<Resta, Resta>, mitad); break;
  }
}
