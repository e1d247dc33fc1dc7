#include "Jugador/Briefing/BriefingsMision.h"

#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"

void BriefingsMision::Lee(const ElementoNotacion& seccion) {
  inicial = seccion.GetCadena("INICIAL");
  preview = seccion.GetCadena("PREVIEW");
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("EVENTOS")))
    if (const std::string evento = e.GetCadena("EV"); evento.size() == 4)
      eventos.push_back({EventoDe(evento), e.GetCadena("BRI")});
}

void BriefingsMision::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(flujo, eventos, [&](PorEvento& e) { flujo.Campo(e.lanzado); });
  pendientes.resize(flujo.Cuenta(pendientes.size(), sizeof(uint32_t)));
  for (std::string& nombre : pendientes) flujo.Cadena(nombre);
  // One that is being shown begins anew after a load.
  const auto& enCurso = partida->GetVentanas()->interludio;
  auto suyo = !interludio && enCurso ? std::optional(enCurso->evento) : interludio;
  flujo.Campo(suyo);
  if (!flujo.Guarda()) interludio = suyo;
}

void BriefingsMision::AlEvento(EventoMision evento) {
  if (mundo->Reglas().BuscaInterludio(evento)) interludio = evento;
  const auto e = std::ranges::find_if(
      eventos, [evento](const PorEvento& p) { return p.evento == evento && !p.lanzado; });
  if (e == eventos.end()) return;
  e->lanzado = true;
  if (!e->nombre.empty()) pendientes.push_back(e->nombre);
}

void BriefingsMision::Actualiza() {
  if (!gestorAplicacion) return;
  if (!pendientes.empty()) gestorAplicacion->PideBriefing();
  if (interludio) gestorAplicacion->PideInterludio();
}

std::optional<std::string> BriefingsMision::TomaBriefing() {
  if (pendientes.empty()) return std::nullopt;
  std::string nombre = std::move(pendientes.front());
  pendientes.erase(pendientes.begin());
  return nombre;
}

const EventoInterludio* BriefingsMision::TomaInterludio() {
  const auto evento = std::exchange(interludio, std::nullopt);
  return evento ? mundo->Reglas().BuscaInterludio(*evento) : nullptr;
}
