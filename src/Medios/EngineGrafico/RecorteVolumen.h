// Cuts out of a drawn model what has gone into a cylinder or through an opening.
#pragma once

#include <vector>

#include "Medios/EngineGrafico/Caja3d.h"
#include "Medios/EngineGrafico/ParametrosDibujo3d.h"

class LienzoModelo;
struct ProyeccionVista;

class RecorteVolumen {
 public:
  // The view is that of the model's canvas, on which everything is so many times as large.
  RecorteVolumen(const ParametrosDibujo3d& p, const ProyeccionVista& vista, float escala);

  // False when the opening is seen from its other side: then the model isn't seen at all.
  bool DejaVer() const { return deFrente; }

  Caja3d GetCaja() const;  // which the canvas must hold too
  void Recorta(const LienzoModelo& lienzo) const;

 private:
  void RecortaCilindro(const LienzoModelo& lienzo) const;
  void RecortaCuadro(const LienzoModelo& lienzo) const;

  std::vector<Vector3> puntos;  // on the canvas: a cylinder's middle, or an opening's corners
  float radio = 0;
  float subida = 0;  // how much nearer an upright line comes from one row to the next above
  bool deFrente = true, aTraves = false;
};
