// Where a stretched picture lies on the screen, and from which of its pixels each pixel there comes,
// in 16.16.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "Base/utils/Matematica.h"
#include "Base/utils/Tipos.h"

// Far beyond any area, but never beyond what the sums below can hold.
inline int64_t Fijo(float v) {
  constexpr float kLejos = 1 << 30;
  return v == v ? static_cast<int64_t>(std::clamp(v, -kLejos, kLejos) * 65536) : 0;
}

// The walk along one axis: paso source pixels to a screen pixel, from a corner between two pixels perhaps.
struct EjeEstirado {
  EjeEstirado(float donde, float f) : factor(f), esquina(Fijo(donde)), paso(Fijo(f)) {}

  // The source position of the first screen pixel when so many are cut off before it.
  int64_t Desde(int salta) const {
    return Fijo(salta * factor) + ((0xFFFF - (esquina & 0xFFFF)) * paso >> 16);
  }

  float factor;  // source pixels to a screen pixel
  int64_t esquina, paso;
};

struct Estirado {
  Estirado(float x, float y, float escala, int ancho, int alto) : h(x, 1 / escala), v(y, 1 / escala) {
    if (!(escala > 0) || h.paso <= 0 || h.paso > INT32_MAX) return;
    const auto pixel = [](int64_t p) { return static_cast<int>(p >> 16); };
    sitio = {pixel(h.esquina), pixel(v.esquina), pixel(h.esquina + Fijo(ancho * escala)) - pixel(h.esquina),
             pixel(v.esquina + Fijo(alto * escala)) - pixel(v.esquina)};
  }

  // Source columns that n screen pixels can touch.
  int Tramo(int n) const { return mates::AEntero(std::ceil((n + 1) * h.factor) + 1); }

  EjeEstirado h, v;
  Rect sitio;  // empty at a scale that shows nothing
};
