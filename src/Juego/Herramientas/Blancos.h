// Whether a character may fire a weapon at somebody or at a place.
#pragma once

#include <cstdint>

class Bicho;
struct PosicionMundo;

// As in EstadoPersonaje::armaDesenfundada.
enum class TipoTiro : int32_t { Pistola = 1, RifleMira, Rifle, Metralleta, Arpon, Bazooka = 7, Tirachinas };

bool EsBlanco(const Bicho& bicho);  // something that can be shot at, and is still there

// He has rounds for it, and the target is in range and in sight.
bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoTiro tipo);
bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoTiro tipo);
