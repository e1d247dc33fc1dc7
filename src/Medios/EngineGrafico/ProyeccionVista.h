// The view projection of one viewer: parallel, from the world onto the screen and back at a chosen height.
#pragma once

#include <array>

#include "Base/utils/Tipos.h"

struct ProyeccionVista {
  ProyeccionVista() = default;
  ProyeccionVista(Angulo giro, Angulo inclinacion, Vector3 origen = {});

  // Screen y grows downwards: what is higher in the world stands higher on the screen.
  Punto2 Proyecta(const Vector3& p) const {
    return {(c[1] * p.y + p.x * c[0]) + origen.x, ((c[8] * p.z + c[6] * p.x) + c[7] * p.y) + origen.y};
  }
  PuntoEntero2 ProyectaEntero(const Vector3& p) const;  // rounded down

  // With the distance from the viewer as z: less is nearer.
  Vector3 ProyectaConFondo(const Vector3& p) const {
    const Punto2 s = Proyecta(p);
    return {s.x, s.y, (c[5] * p.z - (c[3] * p.x + c[4] * p.y)) + origen.z};
  }

  // The world point at this height that is seen at a screen point. A level view sees each height in one line
  // of the screen only, and answers the point of that line nearest to the world's origin.
  Vector3 DesproyectaAltura(Punto2 pantalla, float z) const;

  // By rows: screen x, depth, screen y. The rows are no orthonormal basis, so build them only from the two
  // angles.
  std::array<float, 9> c{};
  Vector3 origen;  // where the world's origin is seen
};
