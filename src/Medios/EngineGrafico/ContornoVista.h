// Where a thing stands in a view, for finding out which of two is in front: its footprint, its top and its
// outline on the screen.
#pragma once

#include <vector>

#include "Base/utils/Tipos.h"

// Points with a x + b y + c z + d > 0 lie above it.
struct Plano {
  float a = 0, b = 0, c = 1, d = 0;
  bool Nivelado() const { return a == 0 && b == 0; }
  float En(const Vector3& p) const { return a * p.x + b * p.y + c * p.z + d; }
  float Altura(Punto2 p) const { return -(a * p.x + b * p.y + d) / c; }
};

// All points are turned with the view: x to the right, y away from the viewer, z up.
struct ContornoVista {
  enum class Clase { Vacio, Cilindro, Poligono };

  bool Toca(const ContornoVista& otro) const;  // on the screen
  // 1: this one stands in front of the other, -1 behind; 0 when nothing tells.
  int Compara(const ContornoVista& otro) const;
  int ComparaPunto(const Vector3& p) const;

  Clase clase = Clase::Vacio;
  int prioridad = 0;  // 1 and -1: in front of and behind any cylinder that it touches
  Vector3 punto;      // where it stands
  Plano techo;
  bool techoALaVista = true;  // false: it slopes away from the viewer
  float masAlto = 0;          // of a sloping top
  float radio = 0;            // of a cylinder

  struct Lado {
    float a, b, c;  // a x + b y + c > 0 outside
    float En(Punto2 p) const { return a * p.x + b * p.y + c; }
  };
  std::vector<Lado> lados;  // of a polygon
  Punto2 izquierda, derecha;

  Rect rect;                     // on the screen
  std::vector<Punto2> pantalla;  // its outline there
};
