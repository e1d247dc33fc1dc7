// What a diving board publishes.
#pragma once

#include "Mundo/Bicho/Bicho.h"

struct DatosTrampolin : DatosTipo {
  Angulo angulo = 0;   // the heading towards the water
  Vector3 posA, posB;  // its ends; the water is to the left of the way from the first
};
