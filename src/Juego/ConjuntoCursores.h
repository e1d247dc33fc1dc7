// The pictures of the pointer, by the numbers with which windows and tools ask for them.
#pragma once

#include "LibreriaGrafica/BufferRaster.h"
#include "LibreriaGrafica/LibreriaGrafica.h"

class ConjuntoCursores {
 public:
  ConjuntoCursores();

  void Carga(bool interfazConsola);

  // The plain arrow for every number that has no picture of its own; there is one without any file too.
  const Grafico* GetGrafico(int id) const;

 private:
  BufferRaster flecha;
  LibreriaGrafica libreria;
};
