/*
 * Moves the shots in flight and saves them.
 */
#include "Juego/Armas/ArmasMundo.h"

#include <utility>

#include "utils/FlujoMemoria.h"

// Who is hit may fire back at once.
void ArmasMundo::ActualizaDisparos() {
  // The loop walks a detached list, so shots added meanwhile join the emptied one and first move
  // on the next call.
  for (Proyectil& proyectil : std::exchange(proyectiles, {}))
    if (proyectil.Actualiza()) proyectiles.push_back(proyectil);
}

void ArmasMundo::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("shots");
  proyectiles.resize(flujo.Cuenta(proyectiles.size(), 4));
  for (Proyectil& proyectil : proyectiles) proyectil.Serializa(flujo);
}
