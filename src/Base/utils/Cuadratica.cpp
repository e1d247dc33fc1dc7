#include "Base/utils/Cuadratica.h"

#include <cmath>
#include <limits>
#include <utility>

Raices ResuelveCuadratica(double a, double b, double c) {
  // Whether a quotient stays in range, tested without dividing: false for a divisor of 0 as well.
  const auto cabe = [](double n, double d) {
    return std::abs(n) < std::abs(d) * std::numeric_limits<float>::max();
  };
  const auto una = [](double r) { return Raices{1, r, r}; };

  const double d = b * b - 4 * a * c;
  if (d == 0) {
    if (cabe(b * 0.5, a)) return una(-0.5 * b / a);
    if (cabe(2 * c, b)) return una(-2 * c / b);
  }
  if (!(d > 0)) return {};

  // -b and the root of the same sign add up; the difference, which would lose digits, is never taken.
  const double q = -0.5 * (b + std::copysign(std::sqrt(d), b));
  if (!cabe(q, a)) return cabe(c, q) ? una(c / q) : Raices{};
  if (!cabe(c, q)) return una(q / a);
  Raices raices{2, q / a, c / q};
  if (raices.r1 > raices.r2) std::swap(raices.r1, raices.r2);
  return raices;
}

Raices CortesSegmentoCirculo(Punto2 inicio, Punto2 direccion, Punto2 centro, double radioCuadrado) {
  const double dx = direccion.x, dy = direccion.y;
  const double ex = static_cast<double>(inicio.x) - centro.x, ey = static_cast<double>(inicio.y) - centro.y;
  Raices cortes =
      ResuelveCuadratica(dx * dx + dy * dy, 2 * (dx * ex + dy * ey), ex * ex + ey * ey - radioCuadrado);
  const auto dentro = [](double t) { return t >= 0 && t <= 1; };
  cortes.cuantas =
      cortes.cuantas == 2 ? dentro(cortes.r1) + dentro(cortes.r2) : cortes.cuantas && dentro(cortes.r1);
  return cortes;
}
