// Shows where somebody who hangs would land: a mark on the ground, and a crawling dashed line up from it.
#pragma once

#include "Cuerpo/Animadores/ItemEscena.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

// Only to be seen, and never saved.
class Plomada {
 public:
  explicit Plomada(int32_t escenario);
  void Actualiza(const Vector3& suelo, float altura);  // once a tick
  int32_t GetEscenario() const { return linea.GetEscenario(); }

 private:
  void RellenaLinea(float altura);

  BufferRaster raster;  // outlives the item that draws it
  ItemEscena linea;
  SpriteEscena marca;
  bool conMarca;
  uint32_t fase = 0;
};
