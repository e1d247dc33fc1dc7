// The planner's best-first search over sectors, their partitions and the passages between them.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Caminos/Planificador.h"

// For a request whose sectors and class are there. Leaves ruta alone when there is no way.
bool BuscaRuta(const Bicho& bicho, const PeticionRuta& peticion, Trayecto& trayecto);
// Of all places in the goal's scenario that can be reached, the one nearest to it; none when there is none.
std::optional<PosicionMundo> BuscaLoMasCercano(const Bicho& bicho, const PeticionRuta& peticion);

// The number of the piece of its sector in which a place lies, between the obstacles; -1 for an undivided
// sector.
int32_t ClaveParticion(const PosicionMundo& lugar);
// The route may leave the map: when that is asked for, or for somebody who is outside already.
bool AdmiteFueraMapa(const PeticionRuta& peticion);
