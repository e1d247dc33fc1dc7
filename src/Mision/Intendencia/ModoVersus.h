// Two sides play against each other, until one has nobody left.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Mision/Intendencia/ModoMision.h"

class ModoVersus final : public ModoMision {
 public:
  void Inicia() override;
  void Actualiza() override;
  void AlBichoFueraDeJuego(const Bicho& bicho) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  std::array<std::vector<std::string>, 2> enJuego;  // their tokens, by side
};
