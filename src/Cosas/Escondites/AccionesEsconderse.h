// The actions by which a character gets out of sight.
#pragma once

#include "Gente/Acciones/AccionFases.h"

// Lasts while he is hidden. Any other order brings him out first, where he went in.
class AUEsconderse final : public AccionFases {
 public:
  AUEsconderse();
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void Deshace() override;
  void Mete(Bicho& escondite);
};

// Hides in soft ground, where soldiers take him for a part of the ground.
class AUEnterrarse final : public AccionFases {
 public:
  AUEnterrarse() : AccionFases({IdAccion::Enterrarse}) {}
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Deshace() override;

  bool eraIntruso = false;
};
