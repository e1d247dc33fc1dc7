// What the player is told when the rules stop the mission.
#pragma once

#include <string>

enum class PaginaResultado {
  Contratiempo = 1,  // something is amiss; the mission is still there behind it
  Fracaso,
  Exito
};

struct FinalMision {
  PaginaResultado pagina;
  std::string texto;
};
