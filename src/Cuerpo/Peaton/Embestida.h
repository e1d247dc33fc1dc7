// Running at a door and on through it.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Embestida : Unidad {
 public:
  using Unidad::Unidad;

  Bicho* Puerta() const;  // the door that its owner has been set on; null when there is none
  bool Atraviesa();       // goes through, on getting to the door; false when it leads nowhere
  void Actualiza();

  void Serializa(FlujoMemoria& flujo) { flujo.Campo(derribandoPuerta); }

  bool derribandoPuerta = false;
};
