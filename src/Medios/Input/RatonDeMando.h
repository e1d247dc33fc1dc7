// The pad in place of a mouse, where it is all that the player has: its four directions move the pointer, its
// first two buttons are the mouse's.
#pragma once

#include "Base/utils/Tipos.h"
#include "Medios/Input/EventoInput.h"

class RatonDeMando {
 public:
  static bool Recibe(const EventoInput& evento);  // false: that button is none of the mouse's
  void Actualiza(PuntoEntero2 pantalla);          // once a frame, with the screen's size

 private:
  int frames = 0;  // for which a direction has been held
};
