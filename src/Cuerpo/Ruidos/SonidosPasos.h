// The sound of a footstep, by the ground on which it falls.
#pragma once

struct PosicionMundo;

void PrecargaSonidosPasos();
void LanzaSonidoPaso(const PosicionMundo& lugar, float volumen);  // nothing outside the ground
