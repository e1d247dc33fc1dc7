#include "Mundo/Geometria/ZonasFlotantes.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// Empty when fewer than three corners are left without those that stand on the one before.
std::vector<Punto2> LeePoligono(const ElementoNotacion& lista) {
  std::vector<Punto2> esquinas;
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& punto = *lista.GetHijoPorIndice(i);
    if (punto.NumHijos() != 2) punto.ComoPunto2();  // tells whoever has written it
    if (punto.NumHijos() < 2) continue;
    const Punto2 esquina{punto.GetHijoPorIndice(0)->ComoReal(), punto.GetHijoPorIndice(1)->ComoReal()};
    if (esquinas.empty() || esquina != esquinas.back()) esquinas.push_back(esquina);
  }
  while (esquinas.size() > 1 && esquinas.front() == esquinas.back()) esquinas.pop_back();
  if (esquinas.size() < 3) esquinas.clear();
  return esquinas;
}

}  // namespace

bool LeeZonasFlotantes(const ElementoNotacion& lista) {
  std::vector<std::pair<const Escenario*, int>> nuevas;
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& definicion = *lista.GetHijoPorIndice(i);
    const Nombre32 nombre = definicion.GetNombre32("NOMBRE");
    const auto falla = [&](const char* motivo) {
      Informa(Gravedad::Error, "floating zone %d %s: %s", i, nombre.c_str(), motivo);
      return false;
    };
    if (nombre.Vacio()) return falla("NOMBRE is missing");
    Escenario* escenario = mundo->BuscaEscenarioPorNombre(definicion.GetCadena("ESCENARIO"));
    if (!escenario) return falla("ESCENARIO is missing, or names none");

    int zona = escenario->IndiceZona(nombre);
    if (std::ranges::count(nuevas, std::pair<const Escenario*, int>(escenario, zona)) > 0)
      return falla("there are two of that name in its scenario");
    if (zona < 0) {
      if (!escenario->AnadeZona(nombre)) return falla("its scenario has too many zones already");
      zona = escenario->IndiceZona(nombre);
      nuevas.emplace_back(escenario, zona);
    }
    if (definicion.GetBool("TODO_EL_ESCENARIO")) {
      escenario->AnadeTodosLosSectoresAZona(zona);
      continue;
    }
    const ElementoNotacion* poligonos = definicion.GetHijo("LISTA_POLYS");
    if (!poligonos || poligonos->NumHijos() == 0)
      return falla("it needs polygons in LISTA_POLYS, or TODO_EL_ESCENARIO");
    for (int j = 0; j < poligonos->NumHijos(); ++j)
      escenario->AnadeZonaPorPoligono(zona, LeePoligono(*poligonos->GetHijoPorIndice(j)));
  }
  return true;
}
