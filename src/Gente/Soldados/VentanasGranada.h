// What soldiers work out about windows, to get a grenade into the room behind them.
#pragma once

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// Its other face. Null for null, for what is no window, and for one without.
Bicho* ClonVentana(const Bicho* ventana);
Bicho* VentanaEnPunto(const PosicionMundo& lugar);
PosicionMundo PuntoDelanteDe(const Bicho& bicho);  // the first ground that way, or else its own place

// The far face, with ground under it, of a window that is near the place and in sight of it.
Bicho* VentanaConSueloVisible(const PosicionMundo& lugar);

// Somebody has fired from that window: the far faces of all that a blast there would reach are of interest.
void MarcarVentanasInteresantes(const Bicho& ventana);
// Until a grenade has gone in through one of them.
void AvisarGranadaEnVentana(Bicho& ventana);
// Of those that still are, and lead into the same scenario as that one, the nearest to him.
Bicho* VentanaInteresanteCercana(const Bicho& soldado, const Bicho& ventana);
