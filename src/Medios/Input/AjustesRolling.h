// What a recording of input needs besides the input to come out the same: it heads the recording's file.
#pragma once

#include <array>
#include <string>

#include "Base/utils/NombreMision.h"

class Fichero;

// Those of the application.
struct OpcionesAplicacion {
  PuntoEntero2 resolucion;
  std::array<bool, 5> conmutadores{};  // the developer's switches
  bool teclasDesarrollo = false;       // his keys work
};

struct AjustesRolling {
  NombreMision mision;
  OpcionesAplicacion opciones;
  bool scrollEnMargenes = false;
  bool terminal = false;  // the panel is shown

  std::string Texto() const;   // five lines
  bool Lee(Fichero& fichero);  // false when it has fewer
};
