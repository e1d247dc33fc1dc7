// Where a view of the mission starts: its scenario, the point it looks at, and how.
#pragma once

#include <cstdint>
#include <optional>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

struct InicioVisor {
  int32_t escenario = -1;
  Vector3 punto;
  int32_t camara = -1;                       // -1: the scenario's own
  std::optional<float> inclinacion, angulo;  // in degrees; else as the camera has them

  bool Lee(const ElementoNotacion& seccion);  // false when it names no scenario
  void Serializa(FlujoMemoria& flujo);
};
