// The film that greets the player. It covers the menus until it ends or he has had enough.
#pragma once

#include "Medios/LibreriaGrafica/ReproductorVideo.h"
#include "Medios/Ventanas/PantallaVentanas.h"

class VentanaIntro final : public ManejadorEventos {
 public:
  explicit VentanaIntro(PantallaVentanas& v) : ventanas(v) {}
  ~VentanaIntro() override { Termina(); }

  void Empieza();  // nothing happens where there is no film
  void Termina();

  void ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;
  void Pinta(const AreaDibujo& area) override;

 private:
  PantallaVentanas& ventanas;
  ReproductorVideo video;
};
