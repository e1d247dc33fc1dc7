// How the player's characters ask for the small viewer that shows what they look at or bring about. It is no
// part of the simulation: nothing is answered, and without a window, or for somebody else's character,
// nothing happens.
#pragma once

#include <cstdint>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

enum class TipoDrama : int32_t {
  Ninguno,
  PrismaticosEnVentana,  // these four show what lies beyond a window, a door or a ladder
  Asomado,
  Objeto,
  Apuntando,
  Personaje,
  PrismaticosASoldado,
  PrismaticosADoble,  // of a soldier who leans out somewhere
  Posicion,
};

// A place that the mission wants shown, as when a switch works something far away.
struct VistaDramatica {
  PosicionMundo lugar;  // without a sector there is nothing to show
  Angulo giro = 0, inclinacion = 0;
  float zoom = 1;
};

constexpr int32_t kDramaCorto = 30, kDramaMedio = 97, kDramaLargo = 165;  // ticks

// For as long as an action lasts; each character has one at a time.
void MuestraDrama(Bicho& personaje, TipoDrama tipo, Bicho& objeto);
void CancelaDrama(const Bicho& personaje);

// These end by themselves.
void AnunciaDrama(Bicho& personaje, const VistaDramatica& vista, int32_t ticks);
void AnunciaImpacto(Bicho& personaje);  // shows him, unless a viewer does already
