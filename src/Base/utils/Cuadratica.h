// Quadratic equations, solved without losing digits, and where a segment meets a circle.
#pragma once

#include "Base/utils/Tipos.h"

struct Raices {
  int cuantas = 0;
  double r1 = 0, r2 = 0;  // r1 <= r2; equal when there is one
};

// The real roots of a t^2 + b t + c = 0. One that lies beyond the range of a float does not count.
Raices ResuelveCuadratica(double a, double b, double c);

// The points are inicio + t * direccion. Counts those from 0 to 1; both roots are given in any case.
Raices CortesSegmentoCirculo(Punto2 inicio, Punto2 direccion, Punto2 centro, double radioCuadrado);
