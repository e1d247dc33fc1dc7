#include "Juego/Briefing/BriefingsMision.h"

#include <utility>

#include "Juego/GestorAplicacion.h"
#include "Juego/Intendencia/LecturaReglas.h"

void BriefingsMision::Lee(const ElementoNotacion& seccion) {
  inicial = seccion.GetCadena("INICIAL");
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("EVENTOS")))
    if (const std::string evento = e.GetCadena("EV"); evento.size() == 4)
      eventos.push_back({Id4(evento), e.GetCadena("BRI")});
}

void BriefingsMision::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(flujo, eventos, [&](PorEvento& e) { flujo.Campo(e.lanzado); });
  pendientes.resize(flujo.Cuenta(pendientes.size(), sizeof(uint32_t)));
  for (std::string& nombre : pendientes) flujo.Cadena(nombre);
}

void BriefingsMision::AlEvento(uint32_t evento) {
  const auto e = std::ranges::find(eventos, evento, &PorEvento::evento);
  if (e != eventos.end() && !std::exchange(e->lanzado, true) && !e->nombre.empty())
    pendientes.push_back(e->nombre);
}

void BriefingsMision::Actualiza() {
  if (!pendientes.empty() && gestorAplicacion && gestorAplicacion->PideBriefing(pendientes.front()))
    pendientes.erase(pendientes.begin());
}
