// PCX pictures: 256 colours in one plane, or 16 in four planes of single bits.
#include <algorithm>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/Imagen.h"

std::optional<Imagen> LeePCX(std::span<const uint8_t> fichero) {
  LectorBytes lector(fichero);
  const uint8_t fabricante = lector.U8(), version = lector.U8(), codificacion = lector.U8(),
                bits = lector.U8();
  const int x0 = lector.U16(), y0 = lector.U16(), x1 = lector.U16(), y1 = lector.U16();
  lector.Toma(4);  // resolution
  const auto colores = lector.Toma(48);
  lector.U8();
  const int planos = lector.U8(), bytesLinea = lector.U16();
  const bool indices = bits == 8 && planos == 1, porPlanos = bits == 1 && planos == 4;
  // Four-plane pictures are widened to a byte a pixel too. The corners are inclusive, hence the +
  // 1: 0 to 319 is 320 pixels wide.
  Imagen imagen;
  if (lector.Fallo() || fabricante != 10 || version != 5 || codificacion != 1 || !(indices || porPlanos) ||
      !imagen.Crea(x1 - x0 + 1, y1 - y0 + 1, 8))
    return std::nullopt;

  // Must come before last(768), which has no defined result on a shorter span.
  if (indices && fichero.size() < 128 + 768) return std::nullopt;
  const auto paleta = indices ? fichero.last(768) : colores;
  for (size_t i = 0; i < paleta.size() / 3; ++i)
    imagen.paleta[i] = {paleta[3 * i], paleta[3 * i + 1], paleta[3 * i + 2]};

  lector.Ve(128);
  // Bytes of one plane's row. Ten pixels in single bits need (10 + 7) / 8 = 2; padding beyond that
  // is decoded but not drawn.
  const int utiles = indices ? imagen.ancho : (imagen.ancho + 7) / 8, linea = std::max(bytesLinea, utiles);
  for (int y = 0; y < imagen.alto; ++y) {
    uint8_t* fila = imagen.Fila(y);
    for (int plano = 0; plano < planos; ++plano) {
      for (int i = 0; i < linea;) {
        uint8_t valor = lector.U8();
        int veces = 1;
        // From 0xC0 up a byte is a count in its low six bits: 0xC5 0x07 stands for five sevens.
        if (valor >= 0xC0) {
          veces = valor & 0x3F;
          valor = lector.U8();
        }
        if (lector.Fallo()) return std::nullopt;
        for (; veces > 0 && i < linea; --veces, ++i) {
          if (indices) {
            if (i < imagen.ancho) fila[i] = valor;
          } else {
            // The highest bit is the leftmost pixel. Each plane adds one bit of the index, so the
            // pixels have to start at zero.
            for (int x = 8 * i; x < std::min(8 * i + 8, imagen.ancho); ++x)
              fila[x] |= (valor >> (7 - x % 8) & 1) << plano;
          }
        }
      }
    }
  }
  return imagen;
}
