// Something that falls over: it plays its animation once, lies there, and goes when nobody looks.
#pragma once

#include <string_view>

#include "Cuerpo/Escena/ObjetoContorno.h"
#include "Mundo/ObjetoEspecial.h"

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
