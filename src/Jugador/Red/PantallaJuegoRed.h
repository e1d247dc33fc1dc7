// The screen on which the player plays a network game.
#pragma once

#include <span>

#include "Jugador/Aplicacion/PantallaJuego.h"
#include "Medios/Input/OrdenesJuego.h"

// The commands that every screen of a running network game carries out: pause and chat. Whether it was one.
bool AtiendeMandosDeRed(std::span<const OrdenJuego> ordenes);

class PantallaJuegoRed final : public PantallaJuego {
 public:
  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;
};
