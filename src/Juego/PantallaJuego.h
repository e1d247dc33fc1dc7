// The screen on which the player plays: the running mission.
#pragma once

#include "Juego/Pantalla.h"
#include "Trazas/TeclasDesarrollo.h"

class PantallaJuego final : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  int GetCursor() const override;
  void RecibeEvento(const EventoInput& evento) override;
  void PunteroFuera() override;
  bool PerdidaCaptura() override;

 private:
  TeclasDesarrollo teclasDesarrollo;
};
