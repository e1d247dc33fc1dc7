/*
 * Turns a palette's colours into rows of 5-6-5 pixels, either on demand through a filter or by
 * hand. Each row has a stamp: Fila remakes a row whose stamp differs from the filter's version,
 * while the calls that set rows by hand stamp them with the current version and so keep them from
 * being remade. Rows must exist before they can be set; calls for a row or first colour out of
 * range do nothing.
 */
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

#include <algorithm>

#include "Medios/LibreriaGrafica/TransformacionColor.h"

const FiltroPaleta& FiltroPaleta::Defecto() {
  static const FiltroPaleta filtro;
  return filtro;
}

// With 32 rows the middle is 16. A channel of 200 becomes 8 * 200 * 16 / 256 = 100 in row 8, and
// (200 * 8 * 16 + 8 * 4096) / 256 = 228 in row 24. A single row is its own middle and stays plain.
Rgb FiltroPaleta::Transforma(unsigned fila, unsigned filas, Rgb color) const {
  const unsigned mitad = filas / 2;
  if (fila == mitad) return color;
  const auto canal = [=](unsigned c) {
    return static_cast<uint8_t>(fila > mitad ? (c * (filas - fila) * 16 + (fila - mitad) * 4096) / 256
                                             : fila * c * mitad / 256);
  };
  return {canal(color.r), canal(color.g), canal(color.b)};
}

bool PaletaGrafica::Reserva(unsigned numColores, unsigned numFilas) {
  *this = {};
  if (numColores == 0) return false;
  colores.resize(numColores);
  // Comes after the colours are sized, since the length of a row depends on their number.
  PonNumFilas(numFilas);
  return true;
}

void PaletaGrafica::PonNumFilas(unsigned n) {
  if (n == NumFilas()) return;
  tabla.assign(n * Paso(), 0);
  // Versions start at 1, so a stamp of 0 marks a row still to be made.
  sellos.assign(n, 0);
}

const uint16_t* PaletaGrafica::Fila(unsigned fila) {
  // Without this, NumFilas() - 1 would wrap round at zero rows.
  if (sellos.empty()) return nullptr;
  fila = std::min(fila, NumFilas() - 1);
  uint16_t* const pixeles = Pixeles(fila);
  if (filtro && sellos[fila] != filtro->Version()) {
    std::transform(colores.begin(), colores.end(), pixeles,
                   [&](Rgb c) { return Color565(filtro->Transforma(fila, NumFilas(), c)); });
    Sella(fila);
  }
  return pixeles;
}

void PaletaGrafica::PonEntrada(unsigned fila, unsigned columna, uint16_t pixel) {
  if (fila >= NumFilas() || columna >= NumColores()) return;
  Pixeles(fila)[columna] = pixel;
  // The stamp covers the whole row: if it wasn't made yet, its other pixels stay as they are and
  // the filter won't fill them in.
  Sella(fila);
}

template <class F>
void PaletaGrafica::CalculaFila(unsigned fila, FormatoPixel formato, unsigned primero, int cuenta,
                                F convierte) {
  if (fila >= NumFilas() || primero >= NumColores()) return;
  const unsigned quedan = NumColores() - primero,
                 n = cuenta < 0 ? quedan : std::min<unsigned>(cuenta, quedan);
  for (unsigned i = primero; i < primero + n; ++i)
    Pixeles(fila)[i] = Color565(convierte(colores[i])) & static_cast<uint16_t>(formato);
  Sella(fila);
}

// Limits before converting, as a float outside a byte's range has no defined conversion. Fractions
// are cut off.
static uint8_t AByte(float v) { return static_cast<uint8_t>(std::clamp(v, 0.0f, 255.0f)); }

void PaletaGrafica::CalculaFilaRGB(unsigned fila, float fr, float fg, float fb, FormatoPixel formato,
                                   unsigned primero, int cuenta) {
  CalculaFila(fila, formato, primero, cuenta, [=](Rgb c) {
    return Rgb{AByte(c.r * fr), AByte(c.g * fg), AByte(c.b * fb)};
  });
}

void PaletaGrafica::CalculaFilaTransformada(unsigned fila, float factor, const TransformacionColor& t,
                                            FormatoPixel formato, unsigned primero, int cuenta) {
  CalculaFila(fila, formato, primero, cuenta, [&](Rgb c) { return t.Aplica(c, factor); });
}

void PaletaGrafica::CalculaFilaMezcla(unsigned fila, Rgb fijo, float parte, FormatoPixel formato,
                                      unsigned primero, int cuenta) {
  // A quarter of 200 over 100 gives 50 + 75 = 125.
  const auto mezcla = [=](uint8_t f, uint8_t c) { return AByte(parte * f + (1 - parte) * c); };
  CalculaFila(fila, formato, primero, cuenta, [&](Rgb c) {
    return Rgb{mezcla(fijo.r, c.r), mezcla(fijo.g, c.g), mezcla(fijo.b, c.b)};
  });
}
