// The commands of the running mission that concern the program: saving, loading, the menu, the window.
#pragma once

#include <string>

#include "Medios/Input/OrdenesJuego.h"

bool OrdenesTeclado(OrdenJuego orden);  // false: it is none of these

std::string TextoGuardado(bool guardada);  // what became of a save
void CuentaGuardado(bool guardada);        // tells the player in play
