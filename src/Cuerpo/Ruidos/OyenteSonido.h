// How a viewer hears the world: the farther from its middle a thing is seen, the quieter and more to that
// side.
#pragma once

#include <algorithm>
#include <cstdint>
#include <span>

#include "Medios/EngineGrafico/ProyeccionVista.h"

struct OyenteSonido {
  struct Oido {
    float volumen = 0, pan = 0;
  };
  Oido Oye(std::span<const Vector3> linea) const;  // a point, or the nearest one of a line
  float FactorVolumen() const { return std::min(zoom, 1.0f); }

  int32_t escenario = -1;  // none: it hears nothing
  ProyeccionVista vista;
  Punto2 centro;  // as that projects it
  float zoom = 1;
};
