#include "Mundo/ObjetoEspecial.h"

#include "Base/utils/FlujoMemoria.h"

bool ObjetoEspecial::Lee(const ElementoNotacion&) {
  activo = true;
  return true;
}

void ObjetoEspecial::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(activo);
  if (activo) flujo.Campo(id);
}
