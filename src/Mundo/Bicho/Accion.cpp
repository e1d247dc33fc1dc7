#include "Mundo/Bicho/Accion.h"

#include "Base/utils/FlujoMemoria.h"

bool Accion::Preparar(const ElementoNotacion&) {
  dueno = nullptr;
  activa = true;
  return true;
}

bool Accion::Vincular(Bicho& bicho) {
  if (dueno) return false;
  dueno = &bicho;
  return true;
}

void Accion::Serializa(FlujoMemoria& flujo) { flujo.Campo(activa); }
