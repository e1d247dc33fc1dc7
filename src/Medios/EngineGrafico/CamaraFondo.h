// A fixed point of view from which a scenario was drawn: its picture, its water, and the pieces of scenery
// that hide what stands behind them.
#pragma once

#include <span>
#include <vector>

#include "Medios/EngineGrafico/ContornoVista.h"
#include "Medios/EngineGrafico/ElementosFondo.h"
#include "Medios/EngineGrafico/PiezaMascara.h"
#include "Medios/EngineGrafico/PlanoProfundidad.h"
#include "Medios/EngineGrafico/RejillaRects.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoPlanos.h"

// A thing in the picture, as solid as it needs to be to tell who stands behind it.
struct ObjetoProfundidad {
  Vector3 posicion;
  PlanoProfundidad plano;
};

// The pieces that one thing covers.
struct GrupoPiezas {
  size_t objeto = 0;            // of the scenario's
  size_t primera = 0, fin = 0;  // of the camera's pieces
  Rect rect;                    // around all of them
};

struct CamaraFondo {
  // Only the first cameras know which things stand in front of which.
  static constexpr int kMaxConContornos = 8;

  int indice = 0;
  bool especial = false;  // changes of the scenery don't show
  CamaraVista vista;

  // Empty until the camera is loaded; the picture also where it is streamed.
  bool cargada = false;
  GraficoPixels imagen;
  GraficoPlanos agua;
  std::vector<PiezaMascara> piezas;  // as the camera file lists them
  std::vector<GrupoPiezas> grupos;
  RejillaRects sitiosGrupos;
  std::vector<ContornoVista> contornos;  // of the scenario's things, or none
  std::vector<SpriteFondo> sprites;      // pasted over the picture

  std::span<const PiezaMascara> Piezas(const GrupoPiezas& g) const {
    return std::span(piezas).subspan(g.primera, g.fin - g.primera);
  }
};
