// A driver who takes his vehicle along named routes, and halts it to fire at whoever he sees.
#pragma once

#include "Cosas/Railes/RutaVehiculo.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Mundo/Bicho/Comportamiento.h"

class ComporConductorRailes final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override { eventos.Suscribe(*dueno); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Vigila();

  RutaVehiculo rutas;
  EventosRuta eventos;
  bool primerTick = true, avistando = false, activo = false;
};
