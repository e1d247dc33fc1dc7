// The mission events that the program itself knows. All others are the missions' own: their data fire them
// and wait for them.
#pragma once

#include "Mundo/Bicho/EventosMision.h"

#define EVENTO(nombre, letras) inline constexpr EventoMision nombre = EventoDe(letras);
#include "Mundo/Bicho/NombresEvento.inc"
#undef EVENTO

inline constexpr EventoMision kEventosDelPrograma[] = {
#define EVENTO(nombre, letras) nombre,
#include "Mundo/Bicho/NombresEvento.inc"
#undef EVENTO
};
