// Turning on the spot, and stepping sideways without turning.
#pragma once

#include "Juego/Peaton/Unidad.h"

class MotorPeaton::Giros : Unidad {
 public:
  using Unidad::Unidad;

  void ActualizaGirar();
  void ActualizaAndarLateral();
  void DejaPasoLateral();  // unless that is its posture

  void Serializa(FlujoMemoria& flujo) { flujo.Campos(pasoGiroFijo, ladoPaso); }

  Angulo pasoGiroFijo = 0;
  bool ladoPaso = false;  // a quarter turn counter-clockwise from its heading
};
