// An upright cylinder that notes who is in it: how a door knows that somebody stands in its way.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

struct ZonaDeteccion {
  void AnadeBicho(Bicho& bicho);  // notes a walker, but not twice
  void Serializa(FlujoMemoria& flujo);

  int32_t clave = 0;  // its index among the world's
  int32_t escenario = 0;
  PosicionMundo lugar;
  FormaCilindro forma;
  // The walkers that touched it at the end of the last tick; null: deleted since.
  std::vector<Ref<Bicho>> bichos;
};
