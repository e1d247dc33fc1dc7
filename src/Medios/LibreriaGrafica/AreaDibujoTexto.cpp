// The drawing area's texts: in the built-in font and in bitmap fonts.
#include <cstdarg>
#include <cstdio>

#include "Base/utils/Enganches.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/FuenteDepuracion.h"
#include "Medios/LibreriaGrafica/PaseoTexto.h"
#include "Medios/LibreriaGrafica/Superficie.h"

// Each glyph row is a byte whose top bit is the left column. Shifting by saltaX drops the columns
// cut off at the left: at x = -3 the bit of column 3, 0x10, moves to 0x80, where the test starts.
// codigo must be an index that the table has.
static void CaracterDepuracion(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color) {
  const auto visible = area.Recorta({x, y, 8, 16});
  if (!visible) return;
  for (int i = 0; i < visible.r.alto; ++i) {
    const unsigned bits = kFuenteDepuracion[codigo][visible.saltaY + i] << visible.saltaX;
    uint16_t* destino = area.GetSuperficie()->Fila(visible.r.y + i) + visible.r.x;
    for (int j = 0; j < visible.r.ancho; ++j)
      if (bits & 0x80 >> j) destino[j] = color;
  }
}

// A colour code holds for the rest of the text, but leaves the shadow's colour alone. The shadow
// goes first, one pixel to the right and down, so that the character covers it where they overlap.
void AreaDibujo::EscribeDepuracion(int x, int y, uint16_t color, uint16_t sombra,
                                   std::string_view texto) const {
  x = Cerca(x);
  y = Cerca(y);
  for (PaseoTexto paseo(texto); paseo.Siguiente();) {
    switch (paseo.pieza) {
      case PaseoTexto::Pieza::Color: color = paseo.color; break;
      case PaseoTexto::Pieza::Linea:
        x = 0;
        y += 16;
        break;
      case PaseoTexto::Pieza::Caracter:
        CaracterDepuracion(*this, x + 1, y + 1, paseo.codigo, sombra);
        CaracterDepuracion(*this, x, y, paseo.codigo, color);
        x += 8;
        break;
    }
  }
}

void AreaDibujo::TextoDepuracion(int x, int y, uint16_t color, uint16_t sombra, const char* formato,
                                 ...) const {
  char texto[2000];
  va_list args;
  va_start(args, formato);
  // Cuts the text to 1999 characters and the closing zero, so a longer one loses its end.
  std::vsnprintf(texto, sizeof texto, formato, args);
  va_end(args);
  EscribeDepuracion(x, y, color, sombra, texto);
}

void AreaDibujo::CaracterFuente(const Fuente& fuente, int x, int y, unsigned codigo, uint16_t color,
                                unsigned modo) const {
  fuente.PintaCaracter(*this, x, y, codigo, color, modo);
}

// TextoFuente draws each character through this function, which leads back to CaracterFuente and
// so to the font itself.
ENGANCHE void enganche::PintaCaracter(const AreaDibujo& area, const Fuente& fuente, int x, int y,
                                      unsigned codigo, uint16_t color, unsigned modo) {
  area.CaracterFuente(fuente, x, y, codigo, color, modo);
}

// Moves on by the glyph's width and the font's spacing, whether or not the character is visible:
// with widths of 6 and a spacing of 1, characters from x 10 stand at 10, 17 and 24.
void AreaDibujo::TextoFuente(const Fuente& fuente, int x, int y, uint16_t color, std::string_view texto,
                             unsigned modo) const {
  const int margen = Cerca(x);
  x = margen;
  y = Cerca(y);
  for (PaseoTexto paseo(texto, &fuente); paseo.Siguiente();) {
    switch (paseo.pieza) {
      case PaseoTexto::Pieza::Color: color = paseo.color; break;
      case PaseoTexto::Pieza::Linea:
        x = margen;
        y += fuente.AltoLinea();
        break;
      case PaseoTexto::Pieza::Caracter:
        enganche::PintaCaracter(*this, fuente, x, y, paseo.codigo, color, modo);
        x += fuente.GetGlifo(paseo.codigo).ancho + fuente.Espaciado();
        break;
    }
  }
}
