// Whether a character may fire a weapon at somebody or at a place.
#pragma once

#include "Juego/Armas/DatosObjeto.h"

bool EsBlanco(const Bicho& bicho);  // something that can be shot at, and is still there

// He has rounds for it, and the target is in range and in sight.
bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoArmaPersonaje tipo);
bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoArmaPersonaje tipo);
