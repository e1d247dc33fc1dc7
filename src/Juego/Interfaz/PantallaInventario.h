// The screen of the backpacks, behind which the mission stands still unless it is a network game.
#pragma once

#include <memory>

#include "Aplicacion/Pantalla.h"
#include "Input/RatonDeMando.h"

class VentanaInventario;

class PantallaInventario final : public Pantalla {
 public:
  PantallaInventario();
  ~PantallaInventario() override;

  void Entra() override;  // for whichever of the player's characters has his backpack open
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

  const VentanaInventario* Ventana() const { return ventana.get(); }

 private:
  std::unique_ptr<VentanaInventario> ventana;
  RatonDeMando raton;
};
