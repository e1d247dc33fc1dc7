// The commands of the running mission that concern the program: saving, loading, the menu, the window.
#pragma once

#include "Medios/Input/OrdenesJuego.h"

bool OrdenesTeclado(OrdenJuego orden);  // false: it is none of these

void CuentaGuardado(bool guardada);  // tells the player what became of a save
