// Which briefings a mission has: the one with which it begins, and those that its events start, each once.
// The interludes that its events start wait their turn here too.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class ElementoNotacion;
class FlujoMemoria;
struct EventoInterludio;

class BriefingsMision {
 public:
  void Lee(const ElementoNotacion& seccion);
  void Serializa(FlujoMemoria& flujo);

  void AlEvento(uint32_t evento);
  void Actualiza();  // asks for the next that waits, once the player is back in the mission
  std::optional<std::string> TomaBriefing();  // the next that waits, for whoever shows it
  const EventoInterludio* TomaInterludio();   // null when there is none

  const std::string& Inicial() const { return inicial; }  // may be empty
  std::string tutorial;                                   // with which it begins instead; may be empty

 private:
  struct PorEvento {
    uint32_t evento;
    std::string nombre;
    bool lanzado = false;
  };

  std::string inicial;
  std::vector<PorEvento> eventos;
  std::vector<std::string> pendientes;
  std::optional<uint32_t> interludio;  // the event whose interlude waits
};
