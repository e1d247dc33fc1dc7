// What a saved game says of itself, for whoever lists them.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Base/utils/NombreMision.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/Dificultad.h"

struct ResumenPartida {
  // By ControlPersonajes::kPersonajes: the name of the player who commands each of them in a network game.
  using Mandos = std::array<std::string, ControlPersonajes::kPersonajes.size()>;

  NombreMision mision;
  int32_t segundos = 0;  // how long the game has been played
  Dificultad dificultad{};
  Mandos mandos;

  // Nothing for a file that is missing or can't be loaded.
  static std::optional<ResumenPartida> Lee(std::string_view fichero);
};
