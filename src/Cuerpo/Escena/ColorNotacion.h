// Colours in mission data: a list of red, green and blue.
#pragma once

#include <optional>

#include "Base/utils/ElementoNotacion.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

inline std::optional<Rgb> LeeColor(const ElementoNotacion* e) {
  if (!e) return std::nullopt;
  const Vector3 color = e->ComoVector3();  // tells of a list that has more or less
  if (e->NumHijos() != 3) return std::nullopt;
  const auto canal = [](float valor) { return static_cast<uint8_t>(static_cast<int32_t>(valor)); };
  return Rgb{canal(color.x), canal(color.y), canal(color.z)};
}
