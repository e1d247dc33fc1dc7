// Older model files hold how a part stands at every frame. This makes keys of them.
#pragma once

#include <span>

#include "Medios/EngineGrafico/Animacion/Animacion3d.h"

struct MuestraAnimacion {
  float tiempo = 0;  // in frames, rising
  Vector3 posicion;
  Cuaternion rotacion;
};

// Every sample becomes a key; or, to save memory, only those that the others don't lie between.
CanalAnimacion3d HazClaves(std::span<const MuestraAnimacion> muestras, bool reduce);
