// What a lift and a balloon share: they carry passengers, take hits, and can be wrecked.
#pragma once

#include <memory>

#include "Cosas/Armas/ReceptorImpactos.h"
#include "Cosas/Vehiculos/Carroceria.h"
#include "Cuerpo/Habitaculos/PasajerosVehiculo.h"
#include "Mundo/Bicho/Comportamiento.h"

class Barquilla : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;  // refuses one without a cabin
  void QuitarDueno() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) final;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  virtual void Obedece(CodigoMensaje codigo, ParametroMensaje parametro) = 0;  // while it is whole
  virtual void Destruye();
  bool Falta(const char* clave);  // reports that the definition lacks it, and gives up: false
  void LlevaPasajeros();          // once a tick, after it has moved
  bool AlguienDePaso() const { return !pasajeros.EstaVacio(); }  // getting in or out

  bool activa = false;

 private:
  void RecibeImpacto(const Golpe& golpe);

  PasajerosVehiculo pasajeros;
  std::unique_ptr<ReceptorImpactos> receptor;
  DibujoQuieto dibujo;
};
