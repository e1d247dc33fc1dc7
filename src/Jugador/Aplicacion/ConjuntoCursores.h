// The pictures of the pointer, by the numbers with which windows and tools ask for them.
#pragma once

#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

class ConjuntoCursores {
 public:
  ConjuntoCursores();

  void Carga(bool interfazConsola);

  // The plain arrow for every number that has no picture of its own; there is one without any file too.
  const Grafico* GetGrafico(int id) const;
  const Grafico* BuscaGrafico(std::string_view nombre) const { return banco.BuscaGrafico(nombre); }

 private:
  BufferRaster flecha;
  BancoGRL banco;  // the pictures of the tools' pointers are kept with the buttons, which show the same signs
};
