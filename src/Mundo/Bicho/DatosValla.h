// What a fence to climb over publishes, and those of wire that are cut.
#pragma once

#include "Mundo/Bicho/Bicho.h"

struct DatosValla : DatosTipo {
  Vector3 posIni, posFin;
  float altura = 0;
  bool haciaDerecha = true, haciaIzquierda = true;  // to which sides of that line it may be crossed
  float holguraDerecha = 0, holguraIzquierda = 0;
  bool especial = false;  // also for those who climb no other
  bool derribada = false;
};

struct DatosAlambrada : DatosTipo {
  PosicionMundo ladoA, ladoB;
  bool marca = false;                               // somebody is cutting it
  bool rota = false;                                // cut or run over
  std::vector<PosicionNombrada*> posicionesEspera;  // for those who wait for that; null for an unknown name
};

struct DatosVallaElectrificable : DatosAlambrada {
  bool electrica = false;      // it can carry current,
  bool electrificada = false;  // and does
};
