// The commands of the running mission that concern the program: saving, loading, the menu, the window.
#pragma once

#include <string>

#include "Medios/Input/EventoInput.h"
#include "Medios/Input/OrdenesJuego.h"

bool OrdenesTeclado(OrdenJuego orden);  // false: it is none of these

// For screens that come over the mission. Whether this is the key that does it in play:
bool SuTecla(OrdenJuego orden, const EventoInput& evento);
// While the mission stands still it can be saved and loaded by the same keys; false: it was none of them.
bool OrdenesSobreMision(const EventoInput& evento);

std::string TextoGuardado(bool guardada);  // what became of a save
void CuentaGuardado(bool guardada);        // tells the player in play
