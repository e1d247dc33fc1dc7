// The trail of bubbles behind a harpoon.
#pragma once

#include <optional>

#include "Cuerpo/Animadores/EfectoParticulas.h"
#include "Mundo/ObjetoEspecial.h"

class Bicho;

class Arpon final : public ObjetoEspecial {
 public:
  void Inicia(const Bicho& tirador, const Vector3& destino);

  void Actualiza() override;
  bool HaTerminado() const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Construye();
  int32_t Tramos() const;
  void ColocaEmisores();

  int32_t escenario = -1, edad = 0;
  Vector3 origen, destino;
  std::optional<EfectoParticulas> efecto;
};
