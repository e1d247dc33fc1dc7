#include "Cuerpo/Sentidos/ZonasPerdidas.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

void ZonasPerdidas::Lee(const ElementoNotacion& mision) {
  const ElementoNotacion* lista = mision.GetHijo("ZONAS_PERDIDAS_ALEMANES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& e = *lista->GetHijoPorIndice(i);
    const Escenario* escenario = mundo->BuscaEscenarioPorNombre(e.GetCadena("ESC"));
    const ElementoNotacion* puntos = e.GetHijo("PUNTOS");
    const int zona = escenario ? escenario->IndiceZona(e.GetNombre32("ZONA")) : -1;
    if (zona < 0)
      Informa(Gravedad::Aviso, "ZONAS_PERDIDAS_ALEMANES: there is no zone %s in %s",
              e.GetCadena("ZONA").c_str(), e.GetCadena("ESC").c_str());
    entradas.push_back(
        {escenario ? escenario->indice : -1, zona, puntos ? puntos->ComoPuntos3() : std::vector<Vector3>()});
  }
}

std::optional<int32_t> ZonasPerdidas::BuscaZona(const Sector* sector) const {
  for (size_t i = entradas.size(); sector && i-- > 0;)
    if (entradas[i].escenario == sector->escenario->indice && sector->EnZona(entradas[i].zona))
      return static_cast<int32_t>(i);
  return std::nullopt;
}

std::span<const Vector3> ZonasPerdidas::Puntos(int32_t entrada) const {
  if (entrada < 0 || std::cmp_greater_equal(entrada, entradas.size())) return {};
  return entradas[static_cast<size_t>(entrada)].puntos;
}
