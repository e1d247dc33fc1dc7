// What a switch publishes: who can work it, how it stands, and what the camera shows when it is thrown.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/Bicho.h"

struct DatosInterruptor : DatosTipo {
  enum Tipo : uint32_t { kNulo = 0, kRueda = 0x1, kPalanca = 0x2, kGenerico = 0x4 };
  struct Camara {
    PosicionMundo lugar;  // without a sector when the switch has no view to show
    int32_t escenario = 0;
    Angulo giro = 0, inclinacion = 0;
    float zoom = 1;
    bool visualizacionLarga = false;
  };

  uint32_t tipo = kGenerico;  // a character can work it when EstadoPersonaje::interruptores has this bit
  bool encendido = false;
  Camara camara;
};
