// The lens that wanders about a sniper's target, so that the player sees the shot coming.
#pragma once

#include <array>
#include <cstddef>

#include "Cuerpo/Animadores/ItemEscena.h"
#include "Mundo/Suelo/PosicionMundo.h"

// Only to be seen: it is no part of the simulation, and isn't saved.
class MarcaPunteria {
 public:
  static constexpr size_t kMemoria = 4;

  explicit MarcaPunteria(const PosicionMundo& blanco);

  // Once a tick. It swings that much, 0 to 1, about where the target was so many ticks ago.
  void Mueve(const Vector3& tirador, const Vector3& blanco, float amplitud, size_t retraso);

 private:
  ItemEscena item;
  std::array<Vector3, kMemoria> posiciones;  // the latest first
  float fase = 0;
};
