// Three small things of a scene: a shower, the bubbles behind a harpoon, and something that falls over.
#pragma once

#include <optional>

#include "Juego/Animadores/EfectoParticulas.h"
#include "Juego/Escena/ObjetoContorno.h"
#include "Juego/Escena/ObjetoEspecial.h"

class Bicho;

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

// Plays its animation once, lies there, and goes when nobody looks.
class PegableYDesaparecible final : public ObjetoEspecial {
 public:
  static constexpr int32_t kTicksEnRed = 100;

  void Inicia(std::string_view modelo, int32_t escenario, const Vector3& posicion, Angulo angulo);

  void Actualiza() override;
  bool HaTerminado() const override { return terminado; }
  void Serializa(FlujoMemoria& flujo) override;

 private:
  ObjetoContorno objeto;
  bool pegado = false, terminado = false;
  int32_t cuentaAtras = 0;
};
