// The screen on which an interlude plays while the mission goes on under it. In a network game each
// player has his own.
#pragma once

#include <memory>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Briefing/Interludio.h"

class PantallaInterludio final : public Pantalla {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Interludio;

  // Before the screen comes up; without an interlude it leaves at once.
  void CargaInterludio(std::string_view nombre, PuntoEntero2 pos) {
    interludio = Interludio::Carga(nombre, pos, false);
  }

  void Entra() override;
  void Sale() override { interludio.reset(); }
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  std::unique_ptr<Interludio> interludio;
};
