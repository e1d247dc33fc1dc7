// How hard the machine finds it to draw people and things. While it can't keep up, moving models are drawn
// coarser.
#pragma once

#include <algorithm>

class CargaDibujo {
 public:
  // With what those of one view took in a frame. It takes a run of slow or fast ones to change the level.
  void AjustaDetalle(double milisegundos) {
    cuenta += (milisegundos > kMeta * 1.2) - (milisegundos < kMeta * 0.8);
    if (cuenta >= -kPaciencia && cuenta <= kPaciencia) return;
    nivel = std::clamp(nivel + (cuenta > 0 ? 1 : -1), 0, 3);
    cuenta = 0;
  }
  // 0 to 3; from 1 on textures aren't smoothed, from 2 on depth is spared.
  int Nivel() const { return nivel; }

 private:
  static constexpr double kMeta = 18;
  static constexpr int kPaciencia = 10;

  int nivel = 0, cuenta = 0;
};
