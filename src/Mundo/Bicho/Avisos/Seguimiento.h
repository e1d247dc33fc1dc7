// Keeps whom the player follows in the active viewer, while he passes from one place to another. None of it
// is part of the simulation: without a window, or for anybody else, nothing happens.
#pragma once

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

void CentraVisorEnBichoSiSeguido(Bicho& bicho);
// He has just been moved here from that point, and turned by so much. On the screen he stays as he was.
void VisorSigueABicho(Bicho& bicho, const Vector3& desde, Angulo girado = 0);
// The same when he has come through a door or a window. With desdeEl a picture doesn't slide.
void VisorSigueABichoConObjeto(Bicho& bicho, const Bicho& objeto, bool desdeEl = false);
// He has begun to lean through the passage that he uses, and the view goes to its other side; and back.
void VisorSigueABichoHaciaBicho(Bicho& bicho, const Bicho& otro);
void VisorMiraDesde(Bicho& bicho, const Bicho& otro);
void VisorMiraSuperficie(Bicho& buzo);  // above him
