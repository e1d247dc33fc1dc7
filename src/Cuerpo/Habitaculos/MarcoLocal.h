// Between the world and the frame of something that stands in it, whose x points where it faces.
#pragma once

#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

Punto2 Girado(Punto2 v, Angulo angulo);

// The height counts from the floor of the origin's sector, or from the origin itself where it has none.
Vector3 PuntoLocalAMundo(const Vector3& local, const PosicionMundo& origen, Angulo angulo);
Vector3 PuntoLocalAMundoDeBicho(const Vector3& local, const Bicho& bicho);
Vector3 PuntoMundoALocal(const Vector3& punto, const Vector3& origen, Angulo angulo);
Vector3 PuntoMundoALocalDeBicho(const Vector3& punto, const Bicho& bicho);

// The point with the sector that is reached on the way to it from the entity's; none for one without.
PosicionMundo LugarAlcanzado(const Bicho& desde, const Vector3& punto);
// On the floor under a point that is taken as high as the entity's top; without a sector where there is none.
PosicionMundo SueloJuntoA(const Bicho& bicho, Punto2 punto);

// Where somebody's animation that is played at the entity's place has its other end.
Colocacion ExtremoDeAnimacion(const Bicho& quien, int32_t animacion, const Bicho& sobre);
