// What has been fired or set off in the world and has yet to strike.
#pragma once

#include <vector>

#include "Juego/Armas/Proyectil.h"
#include "utils/GeneradorAleatorio.h"

struct ArmasMundo {
  void ActualizaDisparos();
  void Serializa(FlujoMemoria& flujo);

  std::vector<Proyectil> proyectiles;
  GeneradorAleatorio azarEfectos{"BalaExpl"};  // only chooses pictures, and isn't saved
};
