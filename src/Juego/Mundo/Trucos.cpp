/*
 * Reads the switches of gestorAplicacion anew on each call; without that object the answer is no.
 */
#include "Juego/Mundo/Trucos.h"

#include "Aplicacion/GestorAplicacion.h"

bool HayInvulnerables() {
  return gestorAplicacion && (gestorAplicacion->invulnerable || gestorAplicacion->invulnerableGuion);
}

bool HayProtasInvulnerables() { return gestorAplicacion && gestorAplicacion->invulnerableProtas; }

bool HayInvisibles() { return gestorAplicacion && gestorAplicacion->invisible; }
