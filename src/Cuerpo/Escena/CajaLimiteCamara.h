// A box in the world that holds the cameras of a 3D scenario.
#pragma once

#include <array>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Mundo/Suelo/Cuadricula.h"

struct ProyeccionVista;

struct CajaLimiteCamara {
  // From two opposite corners.
  static CajaLimiteCamara Entre(const Vector3& a, const Vector3& b);
  // From the lower height to the upper one.
  static CajaLimiteCamara De(const Limites& suelo, float abajo, float arriba);

  // The part of a view's picture that the box covers.
  Rect EnVista(const ProyeccionVista& vista) const;
  // The part that it covers in a view at the usual tilt, however the view is turned around a point.
  Rect EnVistaQueGira(const ProyeccionVista& vista, const Vector3& giro) const;
  std::vector<Punto2> Contorno(const ProyeccionVista& vista) const;  // the six corners around it

  std::array<Vector3, 8> esquinas;  // the corners of the top, then those of the bottom
};
