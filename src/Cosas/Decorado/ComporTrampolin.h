// A diving board, which has water on one of its sides.
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"

struct DatosTrampolin : DatosTipo {
  Angulo angulo = 0;   // the heading towards the water
  Vector3 posA, posB;  // its ends; the water is to the left of the way from the first
};

class ComporTrampolin final : public ComporDecorado<TipoBicho::TRAMPOLIN, DatosTrampolin> {
 public:
  void IniciarEnMundo() override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->clasesUso |= kUsoTrampolin; }
  void SerializaCampos(FlujoMemoria& flujo) override;
};
