// An interlude that one of the mission's events starts, and what the viewer shows meanwhile.
#pragma once

#include <string>

#include "Cuerpo/Escena/InicioVisor.h"
#include "Mundo/Bicho/EventosMision.h"

struct EventoInterludio {
  EventoMision evento{};
  std::string fichero;
  PuntoEntero2 posVentana;
  InicioVisor vista;
  float zoom = 0;  // none: the scenario's own
};
