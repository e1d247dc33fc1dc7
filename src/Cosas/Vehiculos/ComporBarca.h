// What the inflatable boat and the motor boat share: they are driven like cars, bob, leave a wake and sink.
#pragma once

#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/Estela.h"
#include "Cosas/Vehiculos/GestorAnimacionesVehiculo.h"

class ComporBarca : public ComporVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void QuitarDueno() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  ComporBarca(TipoVehiculo tipo, Estela::De clase) : estela(clase) { descriptor.tipo = tipo; }

  AnimacionesVehiculo& Animaciones() override { return animaciones; }
  bool Parado() const override;
  void ActualizaPropio() override;
  void ActualizaRestos() override;
  bool EstaEnReposo() override { return ComporVehiculo::EstaEnReposo() && estela.EnCalma(); }
  void Destruye() override;
  void PideMarcha(const TeclasVehiculo& teclas) override { PideMarchaEnseguida(teclas); }

  bool hundiendose = false;

 private:
  GestorAnimacionesVehiculo animaciones;
  Estela estela;
};

// Buoys hold it back.
class ComporLanchaMotora final : public ComporBarca {
 public:
  ComporLanchaMotora() : ComporBarca(TipoVehiculo::LanchaMotora, Estela::De::LanchaMotora) {}

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool SePasa() const override;
  void Destruye() override;
  void Arrolla(const Bicho& boya);
};
