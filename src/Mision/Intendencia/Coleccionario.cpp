#include "Mision/Intendencia/Coleccionario.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"

void Coleccionario::Lee(const ElementoNotacion& seccion, const std::string& carpeta) {
  libreria = carpeta + seccion.GetCadena("LIBRERIA");
  const ElementoNotacion* const lista = seccion.GetHijo("PAGINAS");
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& e = *lista->GetHijoPorIndice(i);
    Pagina pagina{e.GetCadena("IMAGEN"), {}};
    const ElementoNotacion* const piezas = e.GetHijo("PIEZAS");
    for (int j = 0; piezas && j < piezas->NumHijos(); ++j) {
      const ElementoNotacion& pieza = *piezas->GetHijoPorIndice(j);
      pagina.piezas.push_back({pieza.GetCadena("IMAGEN"), pieza.GetPuntoEntero2("POS")});
    }
    if (!pagina.piezas.empty()) paginas.push_back(std::move(pagina));
  }
}

int Coleccionario::PrimeraPieza(size_t pagina) const {
  size_t piezas = 0;
  for (size_t i = 0; i < pagina; ++i) piezas += paginas[i].piezas.size();
  return static_cast<int>(piezas);
}
