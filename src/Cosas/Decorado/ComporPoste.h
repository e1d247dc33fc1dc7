// A pole that characters can climb.
#pragma once

#include <optional>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosPoste.h"

class ComporPoste final : public ComporDecorado<TipoBicho::POSTE, DatosPoste> {
 public:
  void IniciarEnMundo() override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  bool conOclusor = false;               // false: the pointer finds it at its entity, as everything else
  std::optional<Vector3> posicionBicho;  // where its entity goes when the world starts
};
