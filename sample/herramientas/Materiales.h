// How the materials of a map look from near: grain, joints and stains, the same on every machine.
#pragma once

#include "Lienzo.h"
#include "Mapa.h"

// The ground of a whole map. Soft materials run into each other.
class SueloPintado {
 public:
  explicit SueloPintado(const Mapa& mapa);
  Tono Color(Punto2 p) const;
  bool HayAgua(Punto2 p) const;  // deep enough to be seen moving

 private:
  Material En(Punto2 p) const;
  float Hondura(Punto2 p) const;  // 1 in the middle of a brook, 0 at its edge, less on the land

  std::vector<const PiezaMapa*> suelos;     // the topmost first, water among them
  std::vector<Limites> arroyos, estanques;  // the one winds through its box, the other fills it
};

// Of things, at a point of their surface.
Tono ColorDePieza(const PiezaMapa& pieza, const Vector3& p, const Vector3& normal);
Tono ColorDeHojas(const Vector3& p);
