// Which ways are open to whom: a row for each kind of walker and each way of moving. Behaviours start from a
// row, and add only what the moment calls for.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Movilidad.h"

struct Caminante {
  Movilidad movilidad = Movilidad::Aliado;
  uint32_t flags = 0;  // FL_USA_...
};

inline constexpr Caminante kSoldadoAPie{
    Movilidad::Aleman, FL_USA_TRANSFERS | FL_USA_ESCALAS | FL_USA_ENCARAMARSE | FL_USA_PUERTAS_INTERIORES};

enum class Andarin { Equipo, Aliado };  // the player's characters, and everybody else of our side
Caminante CaminanteDe(Andarin quien, EstadoFisico fisico);
