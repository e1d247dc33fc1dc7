// What others may read of a vehicle, and what comes with the messages that drive it.
#pragma once

#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/SectorAngular.h"

class GiroProgresivo;

// What all publish that can be driven, mounts included.
struct DatosConducible : DatosTipo {
  bool enMovimiento = false;
  bool admitePunto = true;  // goes where it is sent
  bool admiteTeclado = true;
  bool conTeclado = false;  // its driver steers it by the keys
  bool estropeado = false;  // it has broken down, and stands still until it is repaired
};

struct DescriptorVehiculo : DatosConducible {
  bool Alcanza(const Bicho& vehiculo, const Vector3& punto) const {
    return arco.ContienePunto(EnPlanta(vehiculo.GetPosicion()), EnPlanta(punto));
  }

  TipoVehiculo tipo = TipoVehiculo::Willis;
  ArcoAngular arco;        // the arc that its gun keeps to
  bool apuntando = false;  // from an order to fire until the shot has left
  const GiroProgresivo *torreta = nullptr, *canon = nullptr;
  Vector3 pivote;  // the turret's pivot in the model
};

struct DestinoVehiculo {
  PosicionMundo lugar;
  int32_t nivel = 0;  // the level of speed, 0 to 2
};

struct TeclasVehiculo {
  bool izquierda = false, derecha = false, avanza = false, retrocede = false;
  bool torreta = false;  // the turning keys turn the turret
  bool rapido = false, muyRapido = false;
};

// What whoever leads a vehicle along a route tells its engine.
enum class MarchaRuta : uint32_t { Normal, Rapida, MuyRapida, Parada, Pausa, Reanuda };
