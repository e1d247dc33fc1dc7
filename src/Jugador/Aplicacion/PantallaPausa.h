// The mission stands still, as a picture, until a key or a button of the pad is pressed.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class PantallaPausa final : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override {}
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  GraficoPixels congelada;
};
