// Small places that nobody gets out of on foot, such as roofs and locked rooms, told without a search for a
// route: it changes nothing, so the pointer may ask for it.
#pragma once

#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Movilidad.h"

struct Sector;

// False also where it would take too long to tell. AliadoNadando keeps to the water, AliadoAnfibio swims on
// the way, and all others walk. Of the flags only those for leaps over fences and off cliffs count.
bool SinPasoAPie(const Sector& desde, const Sector& hasta, Movilidad clase = Movilidad::AliadoAnfibio,
                 uint32_t flags = FL_USA_VALLAS);
