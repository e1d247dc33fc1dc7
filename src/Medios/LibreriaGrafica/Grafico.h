// A picture that can be drawn: its size, its hot spot, and the routine that puts its rows on the screen.
#pragma once

#include <cstddef>
#include <cstdint>

#include "Medios/LibreriaGrafica/ModoMezcla.h"

class PaletaGrafica;

// The visible part of one or more rows, on its way to the screen.
struct TrozoFila {
  uint16_t* destino = nullptr;
  int cuenta = 0;                     // destination pixels a row
  int fila = 0;                       // source row
  int x = 0;                          // first source column; in 16.16 when scaled
  int paso = 1 << 16;                 // source columns to a destination pixel, in 16.16 (scaled only)
  const uint16_t* colores = nullptr;  // the palette row, for pictures of indexes
  const uint8_t* mascara = nullptr;   // a ByteMascara for each source pixel from column x on (masked only)
  int nivel = 32;                     // of 32, for the level blend
  int filas = 1;                      // more than one: the next source rows go below the first,
  int salto = 0;                      // this many pixels on
};

class Grafico;
using RutinaFila = void (*)(const Grafico&, const TrozoFila&);

class Grafico {
 public:
  static constexpr int kLadoMaximo = 32767;  // so that a column fits 16.16
  // Rows may share their bytes in a file. Those beyond so many bytes in all are damage, and transparent.
  static constexpr size_t kMaximoLeido = 1 << 26;

  virtual ~Grafico() = default;

  int Ancho() const { return ancho; }
  int Alto() const { return alto; }
  bool Vacio() const { return ancho == 0; }

  // True outside the picture too.
  virtual bool EsTransparente(int x, int fila) const {
    return x < 0 || fila < 0 || x >= ancho || fila >= alto;
  }

  // The scene is about to draw the picture over this rectangle of the screen. True when the picture changed.
  virtual bool PreparaZona(float /*x*/, float /*y*/, float /*w*/, float /*h*/) { return false; }

  // The routine for a ModoMezcla, or null when the picture can't be drawn so. It never reads past the
  // picture's width.
  virtual RutinaFila GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const = 0;

  int puntoX = 0, puntoY = 0;       // the picture's point that is placed on the drawing position
  PaletaGrafica* paleta = nullptr;  // colours an 8-bit picture; owned by the library or font that loaded both

 protected:
  int ancho = 0, alto = 0;
};
