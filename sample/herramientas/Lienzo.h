// What the picture tool paints on: colours without limits, and how much of each pixel a shape covers.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

// Red, green and blue, 255 the brightest that a screen shows.
using Tono = std::array<float, 3>;

// From 0 to 1 for each pixel.
class Cobertura {
 public:
  Cobertura(int w, int h) : ancho(w), alto(h), partes(static_cast<size_t>(w) * h) {}

  float& En(int x, int y) { return partes[static_cast<size_t>(y) * ancho + x]; }
  float Mira(int x, int y) const {  // beyond the picture as at its edge
    x = x < 0 ? 0 : x < ancho ? x : ancho - 1;
    y = y < 0 ? 0 : y < alto ? y : alto - 1;
    return partes[static_cast<size_t>(y) * ancho + x];
  }

  void Todo() { partes.assign(partes.size(), 1); }
  void Poligono(std::span<const Punto2> esquinas);
  // A brush that goes from point to point and has its own radius at each.
  void Trazo(std::span<const Vector3> puntosYRadios);
  void Foco(Punto2 centro, Punto2 radios);  // strongest in the middle, fading to nothing
  void Suaviza(float radio);

 private:
  void Mezcla(int x, int y, float parte) { En(x, y) = parte > En(x, y) ? parte : En(x, y); }

  int ancho, alto;
  std::vector<float> partes;
};

// A number from 0 to 1 for each place of a grid, the same on every machine.
float Azar(int x, int y, uint32_t semilla);
// Smooth random hills between 0 and 1; size is the width of one.
float Grano(float x, float y, float tamano, uint32_t semilla);
