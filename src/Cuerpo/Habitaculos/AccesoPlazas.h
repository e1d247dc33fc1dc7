// Which seat of a cabin a creature makes for, and where it stands to get in.
#pragma once

#include <optional>

#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Caminos/Movilidad.h"

// By the points of the container's PuntoManejo. The seat is reserved for him; none when there isn't any. The
// place may be one where he can't stand.
std::optional<PosicionMundo> EligeAccesoPlaza(Bicho& quien, Bicho& contenedor, Movilidad movilidad);

// Where somebody stands to get onto a given seat; without a sector when the container names no point for it.
PasajeroHabitaculo::Sitio CalculaAccesoPlaza(const Bicho& quien, const Bicho& contenedor,
                                             const PlazaHabitaculo& plaza, EstadoFisico estado);
