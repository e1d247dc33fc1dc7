// A behaviour that keeps the orders it gets.
#pragma once

#include <vector>

#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Ordenes/Orden.h"

class Oyente final : public Comportamiento {
 public:
  explicit Oyente(std::vector<Orden>& o) : oidas(o) {}
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    const Orden* orden = parametro.Como<const Orden>();
    if (codigo == CodigoMensaje::ORDEN && orden) oidas.push_back(*orden);
  }

 private:
  std::vector<Orden>& oidas;
};
