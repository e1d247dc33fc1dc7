// The screen on which the player plays: the running mission.
#pragma once

#include "Juego/Pantalla.h"

class PantallaJuego final : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
};
