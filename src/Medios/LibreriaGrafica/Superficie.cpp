#include "Medios/LibreriaGrafica/Superficie.h"

#include <algorithm>
#include <cstring>

#include "Medios/LibreriaGrafica/Pixel565.h"

namespace {

// Cuts a stretch of one axis to both lengths, moving its start in each by what is lost at either start.
void RecortaEje(int& destino, int& fuente, int& largo, int limiteDestino, int limiteFuente) {
  const int64_t salta = std::max({int64_t{0}, -int64_t{destino}, -int64_t{fuente}});
  const int64_t d = destino + salta, f = fuente + salta;
  const int64_t queda = std::min({largo - salta, limiteDestino - d, limiteFuente - f});
  largo = static_cast<int>(std::max<int64_t>(queda, 0));
  if (largo == 0) return;
  destino = static_cast<int>(d);
  fuente = static_cast<int>(f);
}

}  // namespace

void Superficie::Crea(int anchoPixeles, int altoPixeles) {
  ancho = std::max(anchoPixeles, 0);
  alto = std::max(altoPixeles, 0);
  pixeles.assign(static_cast<size_t>(ancho) * alto, 0);
}

void Superficie::Limpia(uint8_t r, uint8_t g, uint8_t b) {
  std::fill(pixeles.begin(), pixeles.end(), Color565(r, g, b));
}

void Superficie::Copia(int x, int y, const Superficie& fuente, int fx, int fy, int w, int h) {
  RecortaEje(x, fx, w, ancho, fuente.ancho);
  RecortaEje(y, fy, h, alto, fuente.alto);
  if (w <= 0 || h <= 0) return;
  // Within one surface a block that moves down is copied from its last row up.
  const bool desdeAbajo = &fuente == this && y > fy;
  for (int i = 0; i < h; ++i) {
    const int fila = desdeAbajo ? h - 1 - i : i;
    std::memmove(Fila(y + fila) + x, fuente.Fila(fy + fila) + fx, static_cast<size_t>(w) * sizeof(uint16_t));
  }
}
