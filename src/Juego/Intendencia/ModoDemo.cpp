/*
 * Times a demo in ticks: Lee loads its settings, Arranca starts the countdown and Cuenta, called
 * once a tick, ends it.
 */
#include "Juego/Intendencia/ModoDemo.h"

#include "utils/ElementoNotacion.h"

void ModoDemo::Lee(const ElementoNotacion& seccion) {
  *this = {};
  hay = seccion.GetBool("HAYMODODEMO");
  if (!hay) return;
  ticks = seccion.GetEntero("TIEMPODEMO");
  evento = Id4(seccion.GetCadena("EVENTOALINICIO"));
}

uint32_t ModoDemo::Arranca() {
  corre = true;
  quedan = ticks;
  return evento;
}

void ModoDemo::Cuenta() {
  // With ticks at 3 the third call ends it; 0 and 1 both end at the first.
  if (!corre || quedan-- > 1) return;
  corre = false;
  terminado = true;
}
