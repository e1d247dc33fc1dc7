#include "Cosas/Railes/RedRailes.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"

void RedRailes::Lee(const ElementoNotacion& lista) {
  grafos.clear();
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& entrada = *lista.GetHijoPorIndice(i);
    const ElementoNotacion *nodos = entrada.GetHijo("NODOS"), *aristas = entrada.GetHijo("ARISTAS");
    if (!nodos || !aristas || !nodos->NumHijos() || !aristas->NumHijos()) return;
    grafos.emplace_back(mundo->IndiceEscenario(entrada.GetCadena("ESCENARIO")), *nodos, *aristas);
  }
}

void RedRailes::Serializa(FlujoMemoria& flujo) {
  for (GrafoRailes& grafo : grafos) grafo.Serializa(flujo);
}

GrafoRailes* RedRailes::GrafoDeEscenario(int32_t escenario) {
  const auto grafo = std::ranges::find(grafos, escenario, &GrafoRailes::Escenario);
  return escenario >= 0 && grafo != grafos.end() ? &*grafo : nullptr;
}

AristaRail* AristaDeEscenario(int32_t escenario, int32_t id) {
  GrafoRailes* grafo = mundo->Caminos().railes->GrafoDeEscenario(escenario);
  AristaRail* arista = grafo ? grafo->BuscaArista(id) : nullptr;
  return arista && arista->Enlazada() ? arista : nullptr;
}
