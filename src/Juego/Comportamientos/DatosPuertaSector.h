// What a door between two rooms publishes. It stands in a small sector of its own, a wall while it is closed.
#pragma once

#include "Juego/Comportamientos/DatosPuerta.h"

struct DatosPuertaSector : DatosTipo {
  enum class Estado : int32_t { Abriendo, Cerrando, Abierta, Cerrada };

  bool abierta = false;  // all the way
  Estado estadoPublico = Estado::Cerrada;
  bool bloqueada = false, forzable = false, candada = false;
  bool retenida = false;  // by the sliding door that goes with it
  bool electrificable = false, electrificada = false;
  TipoPuerta tipoPuerta = TipoPuerta::Puerta;

  PosicionMundo puntoLadoA, puntoLadoB;  // one in each room
  Vector3 base0, centro;                 // the first hinge, and the middle of the opening
  Angulo anguloApertura = 0;
};
