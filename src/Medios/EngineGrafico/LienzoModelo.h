// The canvas on which a model is drawn before it becomes a run-length picture.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/Caja3d.h"
#include "Medios/EngineGrafico/Rasterizador.h"
#include "Medios/LibreriaGrafica/GraficoTramos.h"

class BufferRaster;

// One serves any number of models, one after the other: Codifica leaves it empty for the next.
class LienzoModelo {
 public:
  // Fits it around a box on the screen with a margin of a pixel. False when the box is empty or too large.
  bool AjustaACaja(const Caja3d& caja);

  const Hoja3d& Hoja() const { return hoja; }

  // Depth on the screen to that of the canvas: the box reaches from 0 to 65499.
  float Profundidad(float z) const { return (z - fondo) * escalaFondo; }
  static constexpr uint32_t kFondoSombra = 65500;  // behind every model

  // What has few neighbours, or a level up to the threshold, becomes half transparent.
  void Codifica(BufferRaster& grafico, int umbral);

 private:
  Hoja3d hoja;
  float fondo = 0, escalaFondo = 0;
  std::vector<uint16_t> color;
  std::vector<uint32_t> profundidad;
  std::vector<ClaseTramo> clases;
};
