// The screen on which an interlude plays while the game goes on under it and can be played. In a network game
// each player has his own.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"

class PantallaInterludio final : public Pantalla {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Interludio;

  void PonSobre(Pantalla& deJuego) { juego = &deJuego; }  // before it comes up

  void Entra() override { juego->Entra(); }
  void Sale() override { juego->Sale(); }
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  int GetCursor() const override { return juego->GetCursor(); }
  void RecibeEvento(const EventoInput& evento) override;  // Esc or a click on the interlude ends it
  void PunteroFuera() override { juego->PunteroFuera(); }
  bool PerdidaCaptura() override { return juego->PerdidaCaptura(); }

 private:
  void Termina();

  Pantalla* juego = nullptr;
};
