// Small places that nobody gets out of on foot, such as roofs and locked rooms, told without a search for a
// route: it changes nothing, so the pointer may ask for it.
#pragma once

struct Sector;

// False also where it would take too long to tell. With nada he may swim on the way.
bool SinPasoAPie(const Sector& desde, const Sector& hasta, bool nada = true);
