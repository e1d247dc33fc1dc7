// Shows developers the room that a thing takes up in a view.
#pragma once

#include "Medios/EngineGrafico/GEObjeto3D.h"

class AreaDibujo;

struct TrazaContorno {
  const AreaDibujo& area;
  const CamaraVista& camara;
  const DesplazamientoVista& d;

  // As a cylinder or a prism; sides that are turned away in grey. It keeps only the colours of the filter.
  void Pinta(const PlanoProfundidad& plano, const ContornoVista& contorno, const Vector3& donde, Angulo rumbo,
             uint16_t filtro = 0xFFFF) const;
  void Plomada(const Vector3& donde, uint16_t filtro = 0xFFFF) const;  // down to height 0
  void Cilindro(const Vector3& donde, float radio, float altura, uint16_t color) const;
  void Linea(Punto2 a, Punto2 b, uint16_t color) const;

  Punto2 En(const Vector3& p) const { return d.En(camara.proyeccion.Proyecta(p)); }
};
