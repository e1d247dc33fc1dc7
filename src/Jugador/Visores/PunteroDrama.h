// Gives the mouse to the dramatic viewer while the selected character looks or aims through it.
#pragma once

#include "Jugador/Visores/GestorDrama.h"

class PunteroDrama {
 public:
  void Actualiza();  // once a frame, after the mission
  void Suelta();     // called when the mission's screen is left

 private:
  GestorDrama::Puntero modo = GestorDrama::Puntero::Libre;
};
