// The mission's rails: a graph for each scenario that has some.
#pragma once

#include <vector>

#include "Cosas/Railes/GrafoRailes.h"

class RedRailes {
 public:
  // RAILES_NUEVOS, once the scenarios are there. An entry without nodes or edges ends the list.
  void Lee(const ElementoNotacion& lista);
  void Serializa(FlujoMemoria& flujo);  // loading: after Lee

  GrafoRailes* GrafoDeEscenario(int32_t escenario);

 private:
  std::vector<GrafoRailes> grafos;
};

// An edge of the running mission's rails. Null unless it is there and has both its nodes.
AristaRail* AristaDeEscenario(int32_t escenario, int32_t id);
