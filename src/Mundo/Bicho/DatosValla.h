// What fences publish: those to climb over, and those of wire, which are cut.
#pragma once

#include "Mundo/Bicho/Bicho.h"

struct DatosValla : DatosTipo {
  Vector3 posIni, posFin;
  float altura = 0;
  bool haciaDerecha = true, haciaIzquierda = true;  // to which sides of the fence it may be crossed
  float holguraDerecha = 0, holguraIzquierda = 0;
  bool especial = false;  // those who climb no other fence climb this one
  bool derribada = false;
};

struct DatosAlambrada : DatosTipo {
  PosicionMundo ladoA, ladoB;
  bool marca = false;  // somebody is cutting it
  bool rota = false;   // cut or run over
  // Where others wait while the wire is cut; null for an unknown name.
  std::vector<PosicionNombrada*> posicionesEspera;
};

struct DatosVallaElectrificable : DatosAlambrada {
  bool electrica = false;      // the wire can carry current
  bool electrificada = false;  // the wire carries current now
};
