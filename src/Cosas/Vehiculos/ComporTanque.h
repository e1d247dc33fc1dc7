// A tank: a vehicle that turns on the spot, with a turret that aims and fires by itself once it is told
// where.
#pragma once

#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/Estela.h"
#include "Cosas/Vehiculos/GestorAnimTanque.h"

class ComporTanque final : public ComporVehiculo {
 public:
  ComporTanque();

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  GestorAnimTanque& Animaciones() override { return animaciones; }
  void ActualizaPropio() override;
  void ActualizaRestos() override;
  void RecibeImpacto(const Golpe& golpe) override;
  void Destruye() override;
  void ConduceSegunTeclado(const TeclasVehiculo& teclas) override;

  void Vadea();
  void SacaTripulante();

  // --- Its gun ---
  void MandaTorreta(CodigoMensaje codigo, ParametroMensaje parametro);
  Bicho* Artillero() const;  // who fires the gun: the driver, or else anybody in the tank
  bool PuedeDisparar(const Bicho& artillero, const Vector3& punto) const;
  void ApuntaA(const Vector3& punto);
  void Apunta(const Bicho& artillero);
  void SigueApuntando();
  void IntentaDisparo(const Bicho& artillero, float distanciaMinima);
  void DejaDeApuntar();
  void CentraTorreta();
  void SuenaTorreta();

  GiroProgresivo torreta, canon;
  GestorAnimTanque animaciones{torreta, canon};
  Estela estela{Estela::De::Cadenas};

  Vector3 pivote, blanco;
  float elevacionMaxima = 0, distanciaMinima = 0;
  int32_t recarga = 0, ticksRecarga = 0;
  int32_t ticksOcio = 0;  // until the turret goes back to the front
  bool hundido = false;
  float alturaEnSeco = 0;  // the height of its body on land
};
