// Which briefings a mission has: the one with which it begins, and those that its events start, each once.
// The interludes that its events start wait their turn here too.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;
struct EventoInterludio;

class BriefingsMision {
 public:
  void Lee(const ElementoNotacion& seccion);
  void Serializa(FlujoMemoria& flujo);

  void AlEvento(EventoMision evento);
  // Asks for the next briefing that waits, once the player is back in the mission.
  void Actualiza();
  std::optional<std::string> TomaBriefing();  // the next briefing that waits, for whoever shows it
  const EventoInterludio* TomaInterludio();   // the next interlude that waits; null when none does

  // The one with which the mission begins, and the one that the list of missions plays; they may be empty.
  const std::string& Inicial() const { return inicial; }
  const std::string& Preview() const { return preview.empty() ? inicial : preview; }
  // The tutorial with which the mission begins instead of Inicial; may be empty.
  std::string tutorial;

 private:
  struct PorEvento {
    EventoMision evento;
    std::string nombre;
    bool lanzado = false;
  };

  std::string inicial, preview;
  std::vector<PorEvento> eventos;
  std::vector<std::string> pendientes;
  std::optional<EventoMision> interludio;  // the event whose interlude waits
};
