// The menus over a mission, which stands still unless it is a network game.
#pragma once

#include "Jugador/Menus/PantallaConMenu.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class PantallaMenuEnJuego : public PantallaConMenu {
 public:
  bool SobreMision() const override { return true; }
  bool AplazaAvisos() const override { return true; }
  void Entra() override;
  void Sale() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  const TablaMenu& Primero() const override;
  void Fuera() override;  // back to the mission

  GraficoPixels fondo;  // the mission's last picture, if it had another size than the menus'
};

class PantallaMenuEnJuegoRed final : public PantallaMenuEnJuego {
  const TablaMenu& Primero() const override;
  bool ConMusica() const override { return false; }
};
