// A tutorial: steps, from a file of DATA\BRIEFING, that tell the player what to do in the running mission and
// wait until he has.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Jugador/Briefing/ElementosTutorial.h"
#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;

//   [ .BRIEFING FILE .ORDENES ( $ WORD arguments $ WORD arguments ... ) ]
class GuionTutorial {
 public:
  // Null, and reported, when it doesn't read. It mustn't outlive the running mission.
  static std::unique_ptr<GuionTutorial> Carga(std::string_view nombre);
  ~GuionTutorial();

  void Actualiza();  // once a tick; each step takes at least one
  void Pinta(const AreaDibujo& area) const;
  void NotificaEvento(EventoMision evento);
  void Adelanta();  // without waiting, to where the player has control, or to the end

  // How far it has come, for a saved game, and how it goes on from there.
  struct Lugar {
    uint32_t hechos = 0;
    int32_t contador = 0;
  };
  Lugar GetLugar() const { return {static_cast<uint32_t>(hechos), contador}; }
  void Sigue(const Lugar& lugar);

  bool Terminado() const { return terminado; }
  bool ControlJugador() const { return controlJugador; }
  // The briefing that plays beside the tutorial.
  const std::string& NombreBriefing() const { return nombreBriefing; }

 private:
  struct Paso;

  GuionTutorial();
  bool Lee(const ElementoNotacion& ordenes, const std::string& fichero);
  void Termina();  // with all that it shows
  void EjecutaPaso(const Paso& paso);
  bool SigueEsperando(const Paso& paso);
  void Anade(const Paso& paso, std::unique_ptr<ElementoTutorial> elemento);
  const ElementoTutorial* Busca(std::string_view nombre) const;
  void Quita(std::string_view nombre);

  std::vector<Paso> pasos;
  size_t hechos = 0;     // steps begun; the last of them is the current one
  int32_t contador = 0;  // ticks to wait; 1 while an event is awaited
  bool terminado = false, controlJugador = false;
  std::string nombreBriefing;
  std::vector<std::unique_ptr<ElementoTutorial>> elementos;
};
