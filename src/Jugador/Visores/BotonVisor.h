// A small button in the corner of a viewer.
#pragma once

#include <functional>

#include "Medios/Ventanas/V_Ventana.h"

class BotonVisor final : public V_Ventana {
 public:
  static constexpr int kLado = 20;

  BotonVisor(char s, std::function<void()> f)
      : V_Ventana({0, 0, kLado, kLado}, 1), signo(s), alPulsar(std::move(f)) {}

  void Pinta(const AreaDibujo& areaPadre) override;
  void RatonEntra() override { encendido = true; }
  void RatonSale() override { encendido = false; }
  void ProcesaRaton(const EventoInput& evento) override;

 private:
  char signo;
  std::function<void()> alPulsar;
  bool encendido = false;
};
