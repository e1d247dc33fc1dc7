// The screen of the menus outside a mission.
#pragma once

#include "LibreriaGrafica/ImagenArlc.h"
#include "Menus/PantallaConMenu.h"
#include "Menus/VentanaIntro.h"

class PantallaMenus final : public PantallaConMenu {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;
  void Pinta(const AreaDibujo& area) override;

 private:
  const TablaMenu& Primero() const override;
  void Fuera() override;
  bool ConMusica() const override { return ventanas.Manejador() != &intro; }

  ImagenArlc fondo;
  VentanaIntro intro{ventanas};
  bool primeraVez = true;
};
