// A briefing in a network game: its script goes by the game's ticks, and it ends for all players at once.
#pragma once

#include "Jugador/Briefing/PantallaBriefing.h"

class PantallaBriefingRed final : public PantallaBriefing {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::BriefingRed;

  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;

  // --- For the network game, at the same tick on every machine ---
  void ActualizaGuion();
  bool CorreJuego() const { return !guion || guion->correJuego; }
  void Continuar();  // all have heard the speech out
  void Termina();
};
