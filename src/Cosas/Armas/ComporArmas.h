// Firearms and magazines as items. They only count: whoever holds one does the firing.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Bicho/Marcas.h"

class ComporArmaDeFuego : public ComporObjeto {
 public:
  void IniciarEnMundo() override;
  std::optional<std::string> TextoContador() const override;

 protected:
  explicit ComporArmaDeFuego(TipoBicho tipo);

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosArma datos;
};

template <TipoBicho Tipo>
struct ArmaDeFuego final : ComporArmaDeFuego {
  ArmaDeFuego() : ComporArmaDeFuego(Tipo) {}
};

using ComporPistola = ArmaDeFuego<TipoBicho::PISTOLA>;
using ComporRifle = ArmaDeFuego<TipoBicho::RIFLE>;
using ComporRifleFranco = ArmaDeFuego<TipoBicho::RIFLE_FRANCO>;
using ComporMetralleta = ArmaDeFuego<TipoBicho::METRALLETA>;
using ComporArpon = ArmaDeFuego<TipoBicho::ARPON>;
using ComporBazooka = ArmaDeFuego<TipoBicho::BAZOOKA>;

class ComporCargador final : public ComporObjeto {
 public:
  ComporCargador() : ComporObjeto({TipoBicho::CARGADOR, kRecogidaCargador}, &datos) {}
  std::optional<std::string> TextoContador() const override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosCargador datos;
};
