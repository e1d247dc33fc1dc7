// What soldiers work out about windows: what they look out on, and how a grenade gets into the room behind.
#pragma once

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// A window's other face. Null for null, for what is no window, and for a window without another face.
Bicho* ClonVentana(const Bicho* ventana);
Bicho* VentanaEnPunto(const PosicionMundo& lugar);
bool EstaAnteSuVentana(const Bicho& soldado, const PosicionMundo& lugar);  // outside, where he stands at one
PosicionMundo PuntoDelanteDe(const Bicho& bicho);  // the first ground that way, or else its own place

// The far face, with ground under it, of a window that is near the place and in sight of it.
Bicho* VentanaConSueloVisible(const PosicionMundo& lugar);

// Somebody has fired from that window: the far faces of all that a blast there would reach are of interest.
void MarcarVentanasInteresantes(const Bicho& ventana);
// A grenade has gone in through one of these windows: they are of no more interest.
void AvisarGranadaEnVentana(Bicho& ventana);
// Of the windows still of interest that lead into the same scenario as this one, the one nearest to him.
Bicho* VentanaInteresanteCercana(const Bicho& soldado, const Bicho& ventana);
