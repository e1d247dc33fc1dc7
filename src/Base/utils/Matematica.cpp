#include "Base/utils/Matematica.h"

#include "Base/utils/Distancia.h"

namespace mates {

namespace {

// Series around 0, exact to the last bits of a double for |x| up to pi/4.
double SenoCorto(double x) {
  const double c = x * x;
  double s = -1.0 / 1307674368000.0;
  for (const double d :
       {1.0 / 6227020800.0, -1.0 / 39916800.0, 1.0 / 362880.0, -1.0 / 5040.0, 1.0 / 120.0, -1.0 / 6.0})
    s = s * c + d;
  return x + x * c * s;
}

double CosenoCorto(double x) {
  const double c = x * x;
  double s = 1.0 / 20922789888000.0;
  for (const double d : {-1.0 / 87178291200.0, 1.0 / 479001600.0, -1.0 / 3628800.0, 1.0 / 40320.0,
                         -1.0 / 720.0, 1.0 / 24.0, -0.5})
    s = s * c + d;
  return 1.0 + c * s;
}

// The sine of so many whole quarter turns and a rest of at most an eighth.
double SenoCuadrante(double cuartos, double resto) {
  const int cuadrante = static_cast<int>(std::fmod(cuartos, 4.0)) + 4;
  const double v = cuadrante % 2 ? CosenoCorto(resto) : SenoCorto(resto);
  return cuadrante % 4 >= 2 ? -v : v;
}

double SenoRadianes(double r, int cuartosMas) {
  if (!std::isfinite(r)) return 0;
  const double cuartos = std::floor(r * (2 / kPi) + 0.5);
  // A quarter turn in two pieces, the first short enough to be multiplied without rounding.
  const double resto = r - cuartos * 1.57079632673412561417 - cuartos * 6.07710050650619224932e-11;
  return SenoCuadrante(cuartos + cuartosMas, resto);
}

double SenoAngulo(Angulo a, int cuartosMas) {
  const double cuartos = std::floor(static_cast<int32_t>(a) / 1073741824.0 + 0.5);
  const double resto = (static_cast<int32_t>(a) - cuartos * 1073741824.0) * (kPi / 2147483648.0);
  return SenoCuadrante(cuartos + cuartosMas, resto);
}

// x from 0 to 1, brought near 0 by taking away an eighth or a sixteenth of a turn first.
double ArcoTangenteCorta(double x) {
  constexpr double kTan22 = 0.41421356237309504880;  // tan(pi/8)
  double base = 0;
  if (x > 0.66817863791929892) {  // tan(3 pi/16)
    base = kPi / 4;
    x = (x - 1) / (x + 1);
  } else if (x > 0.19891236737965800) {  // tan(pi/16)
    base = kPi / 8;
    x = (x - kTan22) / (1 + x * kTan22);
  }
  const double c = x * x;
  double s = 0;
  for (int n = 23; n >= 3; n -= 2) s = (n % 4 == 1 ? 1.0 / n : -1.0 / n) + c * s;
  return base + (x + x * c * s);
}

}  // namespace

double Seno(double r) { return SenoRadianes(r, 0); }
double Coseno(double r) { return SenoRadianes(r, 1); }
double SenoDe(Angulo a) { return SenoAngulo(a, 0); }
double CosenoDe(Angulo a) { return SenoAngulo(a, 1); }

double ArcoTangente2(double y, double x) {
  const double ax = std::fabs(x), ay = std::fabs(y);
  if (!(ax + ay > 0) || std::isinf(ax + ay)) return 0;
  double a = ay <= ax ? ArcoTangenteCorta(ay / ax) : kPi / 2 - ArcoTangenteCorta(ax / ay);
  if (x < 0) a = kPi - a;
  return y < 0 ? -a : a;
}

Angulo AnguloDe(double x, double y) { return DeRadianes(ArcoTangente2(y, x)); }

Punto2 Unitario(Punto2 v) {
  const float largo = std::sqrt(v.x * v.x + v.y * v.y);
  if (!(largo > 0)) return {};
  return {v.x / largo, v.y / largo};
}

Vector3 VectorUnitario(Vector3 v) {
  const float largo = Longitud(v);
  if (!(largo > 0)) return {};
  return {v.x / largo, v.y / largo, v.z / largo};
}

}  // namespace mates
