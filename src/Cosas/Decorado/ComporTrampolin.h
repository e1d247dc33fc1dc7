// A diving board, which has water on one of its sides.
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosTrampolin.h"
#include "Mundo/Bicho/Marcas.h"

class ComporTrampolin final : public ComporDecorado<TipoBicho::TRAMPOLIN, DatosTrampolin> {
 public:
  void IniciarEnMundo() override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->clasesUso |= kUsoTrampolin; }
  void SerializaCampos(FlujoMemoria& flujo) override;
};
