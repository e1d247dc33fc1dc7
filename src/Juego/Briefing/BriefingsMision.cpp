/*
 * Queues the briefings and the interlude that mission events call for, and hands them to the
 * application when it accepts them. AlEvento only records; Actualiza does the asking and retries
 * on later calls. Lee must fill the event rows before a saved game is loaded, as the stream
 * carries just their fired flags.
 */
#include "Juego/Briefing/BriefingsMision.h"

#include <utility>

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Intendencia/LecturaReglas.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"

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
  flujo.Campo(interludio);
}

// Each row fires once, and is marked as fired even if it names no briefing. A later interlude
// event replaces one that is still waiting.
void BriefingsMision::AlEvento(uint32_t evento) {
  if (mundo->Reglas().BuscaInterludio(evento)) interludio = evento;
  const auto e = std::ranges::find(eventos, evento, &PorEvento::evento);
  if (e != eventos.end() && !std::exchange(e->lanzado, true) && !e->nombre.empty())
    pendientes.push_back(e->nombre);
}

void BriefingsMision::Actualiza() {
  if (!gestorAplicacion) return;
  // The name leaves the queue only when the request is accepted, so briefings go out in the order
  // of their events.
  if (!pendientes.empty() && gestorAplicacion->PideBriefing(pendientes.front()))
    pendientes.erase(pendientes.begin());

  const EventoInterludio* const e = interludio ? mundo->Reglas().BuscaInterludio(*interludio) : nullptr;
  if (!e || !gestorAplicacion->PideInterludio(e->fichero, e->posVentana)) return;
  interludio.reset();
  GestorVisores& visores = partida->GetVentanas()->Visores();
  visores.CambiaDisposicion(0, true);
  // A zoom of 0 or less in the rules is passed on as no zoom at all.
  visores.Visor(0).camara.Muestra({e->vista, e->zoom > 0 ? std::optional(e->zoom) : std::nullopt});
}
