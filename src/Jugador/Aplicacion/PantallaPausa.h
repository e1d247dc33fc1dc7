// The mission stands still, as a picture, until a key or a button of the pad is pressed. Meanwhile the player
// can look around, see who sees what, point at things to read what they are, and open the notebook.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Visores/CamaraVisor.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class PantallaPausa final : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  GraficoPixels congelada;
  CamaraVisor::Estado vista;
  std::optional<PuntoEntero2> puntero;
  int porPintar = 0;  // frames in which the picture may still change
};
