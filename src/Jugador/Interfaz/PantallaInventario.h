// The screen of the backpacks, behind which the mission stands still unless it is a network game.
#pragma once

#include <functional>
#include <memory>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Medios/Input/RatonDeMando.h"

class VentanaInventario;

class PantallaInventario final : public Pantalla {
 public:
  PantallaInventario();  // that leads back to the mission
  explicit PantallaInventario(std::function<void()> alCerrar);
  ~PantallaInventario() override;

  void Entra() override;  // for whichever of the player's characters has his backpack open
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
  bool AvisosArriba() const override { return true; }

  const VentanaInventario* Ventana() const { return ventana.get(); }

 private:
  std::function<void()> alCerrar;
  std::unique_ptr<VentanaInventario> ventana;
  RatonDeMando raton;
};
