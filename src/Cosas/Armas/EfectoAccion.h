// What comes of an attack from afar: the hit, the bullet or the explosion.
#pragma once

#include "Cosas/Armas/CondicionesAccion.h"

void AplicaEfectoAccion(const SituacionAccion& s);

// Carries the attack out if it is still possible.
inline void IntentaAccion(const SituacionAccion& s) {
  if (PruebaCondicion(s, Prueba::AlEjecutar)) AplicaEfectoAccion(s);
}
