// Changes colours by curves, to grey or toward a tint: night, sepia and other moods of a scene.
#pragma once

#include <cstdint>
#include <vector>

#include "Medios/LibreriaGrafica/Pixel565.h"

// A piecewise linear curve over 0 to 255, x rising.
struct CurvaColor {
  struct Punto {
    uint8_t x = 0, y = 0;
  };
  unsigned canales = 0;  // it serves: 1 red, 2 green, 4 blue
  std::vector<Punto> puntos;

  // 0 to 255. Values below the first point continue the first segment; values above the last one stay.
  float Evalua(float v) const;
};

class TransformacionColor {
 public:
  enum class Tipo : uint32_t {
    Curvas,        // of each channel
    GrisYCurvas,   // grey first
    TinteABlanco,  // black to the tint to white, by brightness
    Tinte          // black to the tint
  };

  void Inicia(std::vector<CurvaColor> nuevas, Tipo t);
  void IniciaTinte(Rgb color, Tipo t);
  void Libera() { *this = {}; }
  bool Activa() const { return activa; }

  // The factor is a brightness. While not active, the colour unchanged.
  Rgb Aplica(Rgb color, float factor) const;

 private:
  bool activa = false;
  Tipo tipo = Tipo::Curvas;
  Rgb tinte;
  std::vector<CurvaColor> curvas;
};
