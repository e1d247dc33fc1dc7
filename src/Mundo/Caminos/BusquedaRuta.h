// The planner's best-first search over sectors, their partitions and the passages between them.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Caminos/Planificador.h"

// For a request whose sectors and class are there. Leaves the route alone when it finds none.
bool BuscaRuta(const Bicho& bicho, const PeticionRuta& peticion, Trayecto& trayecto);
// Of all places in the goal's scenario that can be reached, the one nearest to it; none when there is none.
std::optional<PosicionMundo> BuscaLoMasCercano(const Bicho& bicho, const PeticionRuta& peticion);

// Of the piece of its sector that obstacles leave the place in; -1 where there is no such thing.
int32_t ClaveParticion(const PosicionMundo& lugar);
bool AdmiteFueraMapa(const PeticionRuta& peticion);  // when asked to, or for one who is there already
