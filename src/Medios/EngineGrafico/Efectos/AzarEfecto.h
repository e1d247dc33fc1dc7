// Chance for effects. Each has a generator of its own, so that none depends on what else happens or is drawn.
#pragma once

#include <string>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Tipos.h"

// Two fires side by side don't flicker alike.
inline GeneradorAleatorio AzarEfecto(const Vector3& donde) {
  uint32_t mezcla = 0;
  for (const float f : {donde.x, donde.y, donde.z})
    mezcla = mezcla * 331 + static_cast<uint32_t>(mates::AEntero(f));
  return GeneradorAleatorio(std::to_string(mezcla % 99991));
}
