// What a saved game says of itself, for whoever lists them.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "Base/utils/NombreMision.h"
#include "Mundo/Perfiles/Dificultad.h"

struct ResumenPartida {
  NombreMision mision;
  int32_t segundos = 0;  // how long the game has been played
  Dificultad dificultad{};

  // Nothing for a file that is missing or can't be loaded.
  static std::optional<ResumenPartida> Lee(std::string_view fichero);
};
