// The screen of the menus outside a mission.
#pragma once

#include "Juego/Pantalla.h"

class PantallaMenus final : public Pantalla {
 public:
  void Entra() override;
  void Actualiza() override {}
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
};
