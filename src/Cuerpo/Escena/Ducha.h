// A shower that runs in a scene.
#pragma once

#include <optional>

#include "Cuerpo/Animadores/EfectoParticulas.h"
#include "Mundo/ObjetoEspecial.h"

class Ducha final : public ObjetoEspecial {
 public:
  void Inicia(int32_t escenario, const Vector3& posicion);

  bool Lee(const ElementoNotacion& definicion) override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  int32_t escenario = -1;
  Vector3 posicion;
  std::optional<EfectoParticulas> efecto;
};
