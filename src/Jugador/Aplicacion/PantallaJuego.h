// The screen on which the player plays: the running mission.
#pragma once

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Visores/PunteroDrama.h"
#include "Programa/Trazas/TeclasDesarrollo.h"

class PantallaJuego : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  int GetCursor() const override;
  void RecibeEvento(const EventoInput& evento) override;
  void PunteroFuera() override;
  bool PerdidaCaptura() override;

  void SueltaMandos();  // no key is held any more, and the mouse is free

 private:
  TeclasDesarrollo teclasDesarrollo;
  PunteroDrama punteroDrama;
};
