// The mission stands still, as a picture, until a key is pressed.
#pragma once

#include "Juego/Pantalla.h"
#include "LibreriaGrafica/GraficoPixels.h"

class PantallaPausa final : public Pantalla {
 public:
  void Sale() override { congelada = {}; }
  void Actualiza() override {}
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  GraficoPixels congelada;
};
