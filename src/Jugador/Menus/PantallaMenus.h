// The screen of the menus outside a mission.
#pragma once

#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Menus/VentanaIntro.h"
#include "Medios/LibreriaGrafica/ImagenArlc.h"

class PantallaMenus final : public PantallaConMenu {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;
  void Pinta(const AreaDibujo& area) override;
  bool AvisosArriba() const override { return true; }

 private:
  const TablaMenu& Primero() const override;
  void Fuera() override;
  bool ConMusica() const override { return ventanas.Manejador() != &intro; }

  ImagenArlc fondo;
  VentanaIntro intro{ventanas};
  bool primeraVez = true;
};
