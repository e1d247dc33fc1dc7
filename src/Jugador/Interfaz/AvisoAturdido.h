// Tells the player at a mission's first knock-out that whoever is stunned gets up again unless he is tied.
#pragma once

#include <vector>

class Bicho;

class AvisoAturdido {
 public:
  void Actualiza(const std::vector<Bicho*>& equipo);  // once a frame

  bool dado = false;
};
