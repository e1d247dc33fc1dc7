// A screen for developers, which only shows that a picture and its letters reach the window.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"

class PantallaPrueba final : public Pantalla {
 public:
  void Actualiza() override {}
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
};
