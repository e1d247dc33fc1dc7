// The menus over a mission that stands still.
#pragma once

#include "Menus/PantallaConMenu.h"

class PantallaMenuEnJuego final : public PantallaConMenu {
 public:
  void Pinta(const AreaDibujo& area) override;

 private:
  const TablaMenu& Primero() const override;
  void Fuera() override;  // back to the mission
};
