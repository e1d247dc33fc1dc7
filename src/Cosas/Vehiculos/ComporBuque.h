// The larger boats, which are sent to points but not steered by the keys: the barge and the patrol boat.
#pragma once

#include "Cosas/Railes/SeguidorRuta.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/Estela.h"
#include "Cosas/Vehiculos/GestorAnimBuque.h"

class ComporBuque : public ComporVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  ComporBuque(TipoVehiculo tipo, Estela::De clase);

  GestorAnimBuque& Animaciones() override = 0;
  bool Parado() const override { return !dueno->motor || ComporVehiculo::Parado(); }
  void ActualizaRestos() override;
  bool EstaEnReposo() override { return ComporVehiculo::EstaEnReposo() && estela.EnCalma(); }
  void RecibeImpacto(const Golpe& golpe) override;
  EstadoVehiculo EstadoDeRestos() const override;
  void ConduceAPunto(const DestinoVehiculo& destino) override;

 private:
  Estela estela;
  SeguidorRuta seguidor;  // for boats with the key RAILES
};

class ComporBarcaza final : public ComporBuque {
 public:
  ComporBarcaza() : ComporBuque(TipoVehiculo::Barcaza, Estela::De::Barcaza) {}

  void IniciarEnMundo() override;

 private:
  GestorAnimBuque& Animaciones() override { return animaciones; }
  void ActualizaPropio() override { animaciones.Mece(Parado()); }

  GestorAnimBarcaza animaciones;
};

// An order to fire is dropped if it moves or turns before its turret has come round.
class ComporPatrullera final : public ComporBuque {
 public:
  ComporPatrullera();

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Fase : int32_t { Ninguna, Apuntando, Disparando };

  GestorAnimBuque& Animaciones() override { return animaciones; }
  void ActualizaPropio() override;
  void Destruye() override;

  void ApuntaA(const Vector3& punto);
  void IntentaDisparo();
  void SuenaTorreta();

  GiroProgresivo torreta;
  GestorAnimPatrullera animaciones{torreta};
  float distanciaMinima = 0;
  int32_t recarga = 0, ticksRecarga = 0;

  Fase fase = Fase::Ninguna;
  Vector3 blanco, posicionAlApuntar;
  Angulo rumboAlApuntar = 0;
};
