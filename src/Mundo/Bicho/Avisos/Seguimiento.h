// Keeps whoever the player follows in the active viewer, while he passes from one place to another. None of
// it is part of the simulation: without a window, or for anybody else, nothing happens.
#pragma once

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// The middle of the view lies so far from him.
void CentraVisorEnBichoSiSeguido(Bicho& bicho, const Vector3& desvio = {});
// The character has just been moved here from desde, and turned by giro. On the screen he stays as he was.
void VisorSigueABicho(Bicho& bicho, const Vector3& desde, Angulo girado = 0);
// The character has come through a door or a window. With desdeEl a picture doesn't slide.
void VisorSigueABichoConObjeto(Bicho& bicho, const Bicho& objeto, bool desdeEl = false);
// The character has begun to lean through the passage that he uses, and the view goes to its other side; and
// when he ends that, back.
void VisorSigueABichoHaciaBicho(Bicho& bicho, const Bicho& otro);
void VisorMiraDesde(Bicho& bicho, const Bicho& otro);
void VisorMiraSuperficie(Bicho& buzo);  // the view goes to the surface above the diver
