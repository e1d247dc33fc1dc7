// Sines, arc tangents and unit vectors that give the same bits on every machine; the simulation uses no
// others.
#pragma once

#include <cmath>
#include <limits>

#include "Base/utils/Tipos.h"

// std::sqrt, std::floor and plain arithmetic are exact everywhere; the C library's sin, cos and atan2 are
// not.
namespace mates {

constexpr double kPi = 3.14159265358979323846;
constexpr double kUnidadesPorGrado = 4294967296.0 / 360.0;

double Seno(double radianes);
double Coseno(double radianes);
double ArcoTangente2(double y, double x);  // -pi to pi; 0 for (0, 0)

double SenoDe(Angulo a);
double CosenoDe(Angulo a);
Angulo AnguloDe(double x, double y);  // the direction of a vector, counter-clockwise from +x

// Degrees or radians to a binary angle: truncated toward zero, then wrapped; 0 when there is no such angle.
constexpr Angulo DeUnidades(double u) {
  return u > -9e18 && u < 9e18 ? static_cast<Angulo>(static_cast<int64_t>(u)) : 0;
}
constexpr Angulo DeGrados(double grados) { return DeUnidades(grados * kUnidadesPorGrado); }
constexpr Angulo kMediaVuelta = DeGrados(180);
constexpr Angulo DeRadianes(double r) { return DeUnidades(r * (2147483648.0 / kPi)); }
constexpr double ARadianes(Angulo a) { return static_cast<int32_t>(a) * (kPi / 2147483648.0); }

// Counter-clockwise from one to the other, both included.
constexpr bool EnArco(Angulo a, Angulo desde, Angulo hasta) { return a - desde <= hasta - desde; }

// The unit vector, all zeros for one without length.
Punto2 Unitario(Punto2 v);
Vector3 VectorUnitario(Vector3 v);

// To an integer toward zero, down and up, within its range; 0 for not-a-number. Inline because they run for
// every corner drawn, and std::floor is a call on plain x86-64. "&" keeps them free of branches that nobody
// could predict.
inline int32_t AEntero(double x) {
  constexpr double menor = std::numeric_limits<int32_t>::min(), mayor = std::numeric_limits<int32_t>::max();
  if (x != x) return 0;
  return static_cast<int32_t>(x > menor ? (x < mayor ? x : mayor) : menor);
}
inline int32_t Suelo(double x) {
  const int32_t i = AEntero(x);
  return i - ((x < i) & (i != std::numeric_limits<int32_t>::min()));
}
inline int32_t Techo(double x) {
  const int32_t i = AEntero(x);
  return i + ((x > i) & (i != std::numeric_limits<int32_t>::max()));
}

}  // namespace mates
