// One picture over the whole screen: the help, or something that the player examines.
#pragma once

#include <string>
#include <utility>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class PantallaImagen final : public Pantalla {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Imagen;

  // delMando: what is shown instead to whoever plays by the pad alone, if it isn't the same.
  explicit PantallaImagen(std::string f = {}, std::string m = {})
      : fichero(std::move(f)), delMando(std::move(m)) {}
  // A JPEG file; shown when the screen is next entered.
  void PonImagen(std::string f) { fichero = std::move(f); }

  void Entra() override;
  void Sale() override { contenedor.Libera(); }
  void Actualiza() override {}
  void Pinta(const AreaDibujo& area) override;
  bool AplazaAvisos() const override;
  void RecibeEvento(const EventoInput& evento) override;

 private:
  std::string fichero, delMando;
  LibreriaGrafica contenedor;
};
