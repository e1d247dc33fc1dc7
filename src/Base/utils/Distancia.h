// How long a vector is, and how far apart two points are.
#pragma once

#include <cmath>

#include "Base/utils/Tipos.h"

inline float Longitud(Punto2 v) { return std::sqrt(LongitudCuadrada(v)); }
inline float Longitud(const Vector3& v) { return std::sqrt(LongitudCuadrada(v)); }
inline float Distancia(Punto2 a, Punto2 b) { return Longitud(b - a); }
inline float Distancia(const Vector3& a, const Vector3& b) { return Longitud(b - a); }
