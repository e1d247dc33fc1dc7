// Turning on the spot, and stepping sideways without turning.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Giros : Unidad {
 public:
  using Unidad::Unidad;

  // For a move that begins facing some way: sets the motor under way, and in that state unless it does
  // already.
  enum class Estilo { AlArrancar, Parado };
  bool DebeGirar(Angulo rumbo, EstadoPeaton girando, Estilo estilo = Estilo::AlArrancar);
  bool AcabaDeGirar();  // a tick of that state; the move fails unless the place proposed stays free

  void ActualizaGirar();
  void ActualizaGirarEnHabitaculo();
  void ActualizaAndarLateral();
  void DejaPasoLateral();  // unless that is its posture

  void Serializa(FlujoMemoria& flujo) { flujo.Campos(pasoGiroFijo, giroSentado, ladoPaso); }

  Angulo pasoGiroFijo = 0;
  Angulo giroSentado = 0;  // of whoever stands in a tank's hatch, from the way that faces
  bool ladoPaso = false;   // a quarter turn counter-clockwise from its heading
};
