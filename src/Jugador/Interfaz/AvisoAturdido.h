// Tells the player at a mission's first knock-out that whoever is stunned gets up again unless he is tied,
// and no longer than until he is.
#pragma once

#include <vector>

#include "Base/utils/ListaCircular.h"

class Bicho;

class AvisoAturdido {
 public:
  void Actualiza(const std::vector<Bicho*>& equipo);  // once a frame

  bool dado = false;

 private:
  Ref<Bicho> aturdido;  // of whom it speaks
};
