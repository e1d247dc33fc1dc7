// The screen on which an interlude plays while the game goes on under it and can be played. In a network game
// each player has his own.
#pragma once

#include <memory>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Briefing/Interludio.h"

class PantallaInterludio final : public Pantalla {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Interludio;

  // Before the screen comes up, over that of the game; without an interlude it leaves at once.
  void CargaInterludio(std::string_view nombre, PuntoEntero2 pos, Pantalla& deJuego) {
    interludio = Interludio::Carga(nombre, pos, false);
    juego = &deJuego;
  }

  bool Queda() const { return interludio != nullptr; }  // also behind another screen, where it waits
  void Termina() { interludio.reset(); }

  void Entra() override { juego->Entra(); }
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  int GetCursor() const override { return juego->GetCursor(); }
  void RecibeEvento(const EventoInput& evento) override;  // Esc or a click on the interlude ends it
  void PunteroFuera() override { juego->PunteroFuera(); }
  bool PerdidaCaptura() override { return juego->PerdidaCaptura(); }

 private:
  std::unique_ptr<Interludio> interludio;
  Pantalla* juego = nullptr;
};
