// Whether a character may fire a weapon at somebody or at a place.
#pragma once

#include "Mundo/Bicho/DatosObjeto.h"

class DummyBicho;

bool EsBlanco(const Bicho& bicho);                        // something that can be shot at, and is still there
bool SonCompaneros(const Bicho& uno, const Bicho& otro);  // players' people of one side, whatever they wear
// Otro is the other player's, on his feet: nobody searches him.
bool EsRivalEnPie(const Bicho& otro, const Bicho& suyo);

// The double of a soldier who shows himself in a window; else null.
const DummyBicho* DobleALaVista(const Bicho* bicho);

// Whether he has rounds for the weapon, and the target is in range and in sight. Nothing is blown up near a
// child.
bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoArmaPersonaje tipo);
bool PuedeAccionarSobreDummy(const DummyBicho& doble, Bicho& personaje, TipoArmaPersonaje tipo);
bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoArmaPersonaje tipo);

// Whether he could aim his rifle's sight into that window from where he is, to shoot at what lies behind it.
bool VentanaEnfrentada(const Bicho& ventana, Bicho& personaje);
