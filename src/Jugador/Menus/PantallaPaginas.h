// The screens of the notebook and of the album, behind which the mission stands still.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"
#include "Medios/Ventanas/PantallaVentanas.h"

class VentanaPaginas;

class PantallaPaginas : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override { ventanas.Actualiza(); }
  void Pinta(const AreaDibujo& area) override;
  bool AplazaAvisos() const override { return true; }
  void RecibeEvento(const EventoInput& evento) override;
  void PunteroFuera() override { ventanas.PunteroFuera(); }
  bool PerdidaCaptura() override { return ventanas.AvisaPerdidaCaptura(); }

 private:
  virtual VentanaPaginas& Ventana() const = 0;  // the running mission's

  PantallaVentanas ventanas;
};

class PantallaLibreta final : public PantallaPaginas {
 public:
  void Entra() override;
  void Actualiza() override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  VentanaPaginas& Ventana() const override;

  int frames = 0;          // since the notebook came up
  bool enElMundo = false;  // a button is down that the mission has been told of
};

class PantallaColeccionario final : public PantallaPaginas {
  VentanaPaginas& Ventana() const override;
};
