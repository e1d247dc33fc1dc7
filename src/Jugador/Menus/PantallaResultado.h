// The pages with which the rules stop a mission: what went wrong and what to do about it, or else the win,
// its numbers and its score.
#pragma once

#include "Jugador/Menus/PantallaConMenu.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mision/Intendencia/FinalMision.h"

class PantallaResultado final : public PantallaConMenu {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Resultado;

  void PonFinal(const FinalMision& cual);  // before the screen comes up
  void PasaHoja();                         // turns a page of a win

  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
  bool AvisosArriba() const override { return true; }
  bool SePuedeSeguir() const;  // with the mission behind it
  bool Gana() const { return final.pagina == PaginaResultado::Exito; }

 private:
  enum class Hoja { Texto, Estadisticas, Puntuacion };

  const TablaMenu& Primero() const override;
  void Fuera() override;
  void PonTextoSuyo();
  void PintaAliados(const AreaDibujo& area) const;
  bool QuedanHojas() const;

  FinalMision final{};
  Hoja hoja = Hoja::Texto;
  int frames = 0;  // how long the screen has been up

  std::unique_ptr<LibreriaGrafica> contenedorFondo;
  const Grafico* graficoFondo = nullptr;
};
