// The steam vent, which kills whoever touches it while it blows.
#pragma once

#include <vector>

#include "Cosas/Decorado/ComporDecorado.h"

// A switch starts it, either way, and ends it early.
class ComporVapor final : public ComporDecorado<TipoBicho::VAPOR> {
 public:
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Quieto, Arrancando, Soplando, Parando };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->SetVisible(false); }
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Entra(Estado nuevo);
  int32_t Muestra(std::string_view secuencia);  // plays this animation, and answers how many ticks it takes
  void Sopla();

  Estado estado = Estado::Quieto;
  int32_t cuenta = 0, cuentaSoplo = 0, ticksSoplo = 0;
  bool pedido = false;
  bool marcaSector = false;  // once it has blown for a while, routes keep out of its sector
  std::vector<Ref<Bicho>> victimas;
};
