// What others may read of a vehicle, and what comes with the messages that drive it.
#pragma once

#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/SectorAngular.h"

class GiroProgresivo;

// Of mounts too.
struct DatosConducible : DatosTipo {
  bool enMovimiento = false;
  bool admiteTeclado = true;
  bool conTeclado = false;  // its driver steers it by the keys
};

struct DescriptorVehiculo : DatosConducible {
  bool Alcanza(const Bicho& vehiculo, const Vector3& punto) const {
    return arco.ContienePunto(EnPlanta(vehiculo.GetPosicion()), EnPlanta(punto));
  }

  TipoVehiculo tipo = TipoVehiculo::Willis;
  ArcoAngular arco;        // that its gun keeps to
  bool apuntando = false;  // from an order to fire until the shot has left
  const GiroProgresivo *torreta = nullptr, *canon = nullptr;
  Vector3 pivote;  // of the turret, in the model
};

struct DestinoVehiculo {
  PosicionMundo lugar;
  int32_t nivel = 0;  // of speed: 0 to 2
};

struct TeclasVehiculo {
  bool izquierda = false, derecha = false, avanza = false, retrocede = false;
  bool torreta = false;  // the turning keys turn that
  bool rapido = false, muyRapido = false;
};

// What the one who leads it along a route tells its engine.
enum class MarchaRuta : uint32_t { Normal, Rapida, MuyRapida, Parada, Pausa, Reanuda };
