#include "Mision/Intendencia/ModoDemo.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"

void ModoDemo::Lee(const ElementoNotacion& seccion) {
  *this = {};
  hay = seccion.GetBool("HAYMODODEMO");
  if (!hay) return;
  ticks = seccion.GetEntero("TIEMPODEMO");
  evento = EventoDe(seccion.GetCadena("EVENTOALINICIO"));
}

void ModoDemo::Serializa(FlujoMemoria& flujo) { flujo.Campos(corre, terminado, quedan); }

EventoMision ModoDemo::Arranca() {
  corre = true;
  quedan = ticks;
  return evento;
}

void ModoDemo::Cuenta() {
  if (!corre) return;
  if (quedan > 1) {
    --quedan;
    return;
  }
  corre = false;
  terminado = true;
}
