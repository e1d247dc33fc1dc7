// From the bank into the water, with a dive or without.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Zambullidas : Unidad {
 public:
  using Unidad::Unidad;

  void Empieza(EstadoPeaton estado);  // facing puntoDestino
  void ActualizaGirar();
  void Actualiza();
  void Termina();

  void Serializa(FlujoMemoria& flujo) { flujo.Campos(cabezaPrimero, reptando, tickCambio, mitad, paso); }

  bool cabezaPrimero = false;

 private:
  bool reptando = false;   // slips in, and is done at half time
  int32_t tickCambio = 0;  // of the countdown, when it hits the water
  int32_t mitad = 1;       // of the countdown, when it has gone all the way
  Punto2 paso;
};
