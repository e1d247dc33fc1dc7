// What a mission's album holds: pictures that are put together from pieces which lie about in its world.
#pragma once

#include <string>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;

// Pieces are numbered from 0 through all pages.
struct Coleccionario {
  struct Pieza {
    std::string imagen;
    PuntoEntero2 donde;  // on its page
  };
  struct Pagina {
    std::string imagen;  // behind the pieces
    std::vector<Pieza> piezas;
  };

  //   [ .LIBRERIA NAME.GRL .PAGINAS ( [ .IMAGEN NAME .PIEZAS ( [ .IMAGEN NAME .POS ( x y ) ] ... ) ] ... ) ]
  // The library is in the mission's folder. Pages without pieces are left out.
  void Lee(const ElementoNotacion& seccion, const std::string& carpeta);

  bool TienePaginas() const { return !paginas.empty(); }
  int PrimeraPieza(size_t pagina) const;
  int TotalPiezas() const { return PrimeraPieza(paginas.size()); }

  std::string libreria;
  std::vector<Pagina> paginas;
};
