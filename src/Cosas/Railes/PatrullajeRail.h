// Carries out a driver's route scripts, tick by tick, with the follower and the turret aimer that it owns.
#pragma once

#include "Cosas/Railes/ApuntadorTorreta.h"
#include "Cosas/Railes/GuionesRutaVehiculo.h"
#include "Cosas/Railes/SeguidorRuta.h"

// It begins paused. While it is paused its driver may use the follower and the aimer for ends of his own.
class PatrullajeRail {
 public:
  void Lee(const ElementoNotacion* definicion);  // PATRULLAJE_RAIL; without scripts it never does anything
  void Serializa(FlujoMemoria& flujo);
  void AsignaConductor(Bicho& conductor);  // takes the vehicle that he sits in, and puts it on the rails
  void Actualiza();                        // the follower, the script, the aimer
  void NotificaMensaje(CodigoMensaje codigo, ParametroMensaje parametro);

  void Pausa();
  void Reanuda();  // a leg, a turn or a shot begins again; a wait is over
  void EjecutaGuion(std::string_view nombre);

  SeguidorRuta seguidor;
  ApuntadorTorreta apuntador;
  bool conTorreta = true;  // false: orders to aim and fire are passed over

 private:
  enum class Estado : int32_t {
    Listo,
    Acabado,
    EnArista,
    Esperando,
    Encarando,
    Apuntando,
    Disparando,
    EnEvento
  };

  void Paso();
  void Sigue();
  void Ejecuta();
  bool Empieza(const OrdenGuionRuta& orden);  // false when it takes no time
  void Encara(const OrdenGuionRuta& orden);
  void Aguarda(int32_t ticks);

  GuionesRutaVehiculo guiones;
  Estado estado = Estado::Acabado;
  bool pausado = true, marchaAtras = true;
  bool esperaTorreta = false;  // the order on this leg waits for the turret
  bool eventoLlegado = false;
  int32_t cuentaAtras = 0;
  bool ejecutando = false;  // an event that it raises may come back to its own driver
  bool otroGuion = false;   // that event has made it change scripts
};
