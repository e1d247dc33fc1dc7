// How far apart two points are.
#pragma once

#include <cmath>

#include "Base/utils/Tipos.h"

inline float Distancia(Punto2 a, Punto2 b) { return std::sqrt(LongitudCuadrada(b - a)); }
inline float Distancia(const Vector3& a, const Vector3& b) { return std::sqrt(LongitudCuadrada(b - a)); }
