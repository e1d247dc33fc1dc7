// The screen on which the player plays a network game.
#pragma once

#include "Aplicacion/PantallaJuego.h"

class PantallaJuegoRed final : public PantallaJuego {
 public:
  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;
};
