// A piece of scenery that an explosion wrecks, once.
#pragma once

#include <string>

#include "Cosas/Armas/ComporObjeto.h"
#include "Cosas/Armas/Explosion.h"

class ComporExplotable final : public ComporObjeto {
 public:
  ComporExplotable() : ComporObjeto({TipoBicho::EXPLOTABLE, 0}) {}

  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Explota();

  ParametrosExplosion::Intensidad umbral{};
  EventoMision evento{};
  uint32_t destrozoGrafico = 0, script = 0;
  std::string representacion;  // the file of the wreck's model
  bool explotado = false, cache = false;
  int32_t framesRestantes = 0;
};
