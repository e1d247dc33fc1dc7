#include "Juego/FormaSimple.h"

#include "utils/ElementoNotacion.h"
#include "utils/FlujoMemoria.h"

bool FormaSimple::Lee(const ElementoNotacion& definicion) {
  altura = definicion.GetReal("ALTURA");
  return valida = definicion.Tiene("ALTURA");
}

void FormaSimple::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(valida);
  if (valida) flujo.Campo(altura);
}
