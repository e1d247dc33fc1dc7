// A clipping window onto a surface; every 2D drawing operation is one of its methods.
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <string_view>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/CopiaEscena.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class Fuente;
class Grafico;
class GraficoPixels;
class MascaraGrafica;
class PaletaGrafica;
class Superficie;
struct Textura;

// How a picture is drawn. The usual call names none of these.
struct OpcionesGrafico {
  unsigned fila = 0;                // palette row
  PaletaGrafica* paleta = nullptr;  // in place of the picture's own
  unsigned modo = kSolido;          // and kEspejado
  int nivel = 32;                   // of 32, for kANivel
  MascaraGrafica* mascara = nullptr;
  int nivelMascara = 0;
  float escalaMascara = 1;
};

// A corner of a textured polygon, with its place in the texture in texels.
struct EsquinaTextura {
  float x = 0, y = 0, u = 0, v = 0;
};

// How a mask hides parts of a polygon. Without a mask, or with one that has no pieces, nothing is hidden.
struct MascaraPoligono {
  MascaraGrafica* mascara = nullptr;
  Punto2 origen;            // of the mask, in the area
  float escala = 1;         // screen pixels for one of the mask
  bool soloOculto = false;  // draw just what the mask hides
};

// Coordinates are relative to the area's top-left corner. Nothing is ever drawn outside the area.
class AreaDibujo {
 public:
  AreaDibujo() = default;
  explicit AreaDibujo(Superficie& s);        // the whole surface
  AreaDibujo(Superficie& s, const Rect& r);  // a part of it, cut to the surface
  AreaDibujo Parte(const Rect& r) const;     // a part of this area, cut to it

  int Ancho() const { return sitio.ancho; }
  int Alto() const { return sitio.alto; }
  const Rect& Sitio() const { return sitio; }  // in surface pixels
  Superficie* GetSuperficie() const { return superficie; }

  static constexpr uint16_t ColorRGB(int r, int g, int b) { return Color565(r, g, b); }

  // What of a rectangle is visible, in surface pixels, and how many of its columns and rows are cut off at
  // the left and top.
  struct Visible {
    Rect r;
    int saltaX = 0, saltaY = 0;
    explicit operator bool() const { return r.ancho > 0 && r.alto > 0; }
  };
  Visible Recorta(const Rect& r) const;

  void RellenaRect(const Rect& r, uint16_t color, unsigned modo = kSolido) const;
  void RellenaExterior(const Rect& r, uint16_t color, unsigned modo = kSolido) const;
  void PonPixel(int x, int y, uint16_t color, unsigned modo = kSolido) const;
  void LineaHorizontal(int x, int y, int largo, uint16_t color, unsigned modo = kSolido) const;
  void LineaVertical(int x, int y, int largo, uint16_t color, unsigned modo = kSolido) const;
  void Linea(int x0, int y0, int x1, int y1, uint16_t color) const;  // without its last pixel
  void Marco(const Rect& r, uint16_t color, unsigned modo = kSolido) const;
  void MarcoGrueso(const Rect& r, uint16_t color, int grosor, unsigned modo = kSolido) const;
  void Cilindro(int cx, int cy, int rx, int ry, int alto, uint16_t arriba, uint16_t lado, uint16_t abajo,
                unsigned modo = kSolido) const;
  void Elipse(int cx, int cy, int rx, int ry, int alto, uint16_t color, unsigned modo = kSolido) const;

  // Convex polygons, their corners counter-clockwise as seen on the screen; others draw nothing.
  // FilasPoligono.h tells which pixels they cover; those left of the leftmost corner's own pixel are cut off.
  void RellenaPoligono(std::span<const Punto2> esquinas, uint16_t color, unsigned modo = kSolido,
                       const MascaraPoligono& m = {}) const;
  void RellenaPoligonoTexturado(std::span<const EsquinaTextura> esquinas, const Textura& t, int suavizado = 0,
                                unsigned modo = kSolido, const MascaraPoligono& m = {}) const;
  // Blends the lit scene over the area. The texels are levels: 0 leaves the pixel, 32 replaces it. escena is
  // the scene's point that is seen at the mask's origin.
  void FundePoligono(std::span<const EsquinaTextura> esquinas, const Textura& niveles,
                     const CopiaEscena& copia, Punto2 escena, const MascaraPoligono& m = {}) const;

  // Text in the built-in font. A TAB and three digits (0 to 9: red, green, blue) set the colour; a line feed
  // goes to the area's left edge.
  void EscribeDepuracion(int x, int y, uint16_t color, uint16_t sombra, std::string_view texto) const;
  [[gnu::format(printf, 6, 7)]] void TextoDepuracion(int x, int y, uint16_t color, uint16_t sombra,
                                                     const char* formato, ...) const;
  // Text in a bitmap font, with the same codes; a line feed goes back to x.
  void CaracterFuente(const Fuente& fuente, int x, int y, unsigned codigo, uint16_t color,
                      unsigned modo = kSolido) const;
  void TextoFuente(const Fuente& fuente, int x, int y, uint16_t color, std::string_view texto,
                   unsigned modo = kSolido) const;

  void PintaGrafico(int x, int y, const Grafico* g, const OpcionesGrafico& o = {}) const;
  void PintaGraficoF(float x, float y, float escala, const Grafico* g, const OpcionesGrafico& o = {}) const;
  static Rect RectGraficoF(float x, float y, float escala, const Grafico* g);
  // Sways with the phase, 3 to 9 pixels to the right; what that uncovers at the left takes a colour.
  void PintaGraficoOndaF(float x, float y, float escala, float fase, uint16_t hueco, const Grafico* g,
                         const OpcionesGrafico& o = {}) const;

  // The colour over those pixels of a picture of this size that the mask hides or has an edge at. Nothing
  // without mask.
  void PintaColorMascaraF(float x, float y, float escala, int ancho, int alto, uint16_t color,
                          MascaraGrafica* mascara, unsigned modo = kSolido) const;
  void FundeColor(float parte, uint16_t color) const;  // so much of the colour over the whole area, 0 to 1

  // Copies what is on the surface into a 16-bit picture: the whole area, for which the picture takes its
  // size, or what lies under a picture placed at (x, y).
  void CapturaArea(GraficoPixels& g) const;
  void CapturaGrafico(GraficoPixels& g, int x, int y) const;

 private:
  // Whatever lies further outside may as well lie here, where coordinates can be added without running over.
  static int Cerca(int v) { return std::clamp(v, -(1 << 28), 1 << 28); }

  Superficie* superficie = nullptr;
  Rect sitio;
};
