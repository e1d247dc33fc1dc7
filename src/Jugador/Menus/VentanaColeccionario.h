// The running mission's album: the pieces that the squad has found, and the gaps of those it hasn't.
#pragma once

#include "Jugador/Menus/VentanaPaginas.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class VentanaColeccionario final : public VentanaPaginas {
 public:
  void Entra() override;
  void Sale() override;
  int NumPaginas() const override;
  void Pinta(const AreaDibujo& areaPadre) override;

 private:
  void PintaPagina(const AreaDibujo& area) const;
  void PintaBoton(const AreaDibujo& area, Mando mando, const std::string& nombre) const;

  LibreriaGrafica tapas, cromos;  // tapas: the game's own pictures. cromos: the mission's.
};
