// Graphics libraries by file name, each loaded once, and their pictures found across all of them.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class BancoGRL {
 public:
  // The library of that file name, whatever its case; null when it doesn't load.
  LibreriaGrafica* CargaLibreria(std::string_view fichero);

  // The first picture of that name, in the order in which the libraries were loaded; null when there is none.
  Grafico* BuscaGrafico(std::string_view nombre) const;

  void Libera() { entradas.clear(); }

 private:
  struct Entrada {
    std::string fichero;
    std::unique_ptr<LibreriaGrafica> libreria;
  };
  std::vector<Entrada> entradas;
};
