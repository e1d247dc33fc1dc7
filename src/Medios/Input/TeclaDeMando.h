// Outside a mission's own windows the pad does what some keys do.
#pragma once

#include "Medios/Input/EventoInput.h"

// A pad's press as that of a key, which has the code 0 if it stands for none; any other event as it is.
EventoInput ComoTecla(const EventoInput& evento);

// Esc, the right button or the pad's second one: how the player leaves what he is looking at.
bool EsVolver(const EventoInput& evento);
