// The box around a number of points; empty until the first one.
#pragma once

#include <algorithm>
#include <limits>

#include "Base/utils/Tipos.h"

struct Caja3d {
  static constexpr float kNada = std::numeric_limits<float>::max();
  Vector3 minimo{kNada, kNada, kNada}, maximo{-kNada, -kNada, -kNada};

  bool Vacia() const { return minimo.x > maximo.x; }
  void Incluye(const Vector3& p) { Incluye({p, p}); }
  void Incluye(const Caja3d& c) {
    minimo = {std::min(minimo.x, c.minimo.x), std::min(minimo.y, c.minimo.y), std::min(minimo.z, c.minimo.z)};
    maximo = {std::max(maximo.x, c.maximo.x), std::max(maximo.y, c.maximo.y), std::max(maximo.z, c.maximo.z)};
  }
};
