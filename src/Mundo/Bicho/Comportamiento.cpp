#include "Mundo/Bicho/Comportamiento.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"

bool Comportamiento::LeerDefinicion(const ElementoNotacion&) {
  Activar();
  return true;
}

void Comportamiento::Activar() {
  Desactivar();
  dueno = nullptr;
  inicializado = true;
}

bool Comportamiento::Desactivar() { return std::exchange(inicializado, false); }

bool Comportamiento::AsignarDueno(Bicho& bicho) {
  if (dueno) return false;
  dueno = &bicho;
  return true;
}

void Comportamiento::Serializa(FlujoMemoria& flujo) { flujo.Campo(inicializado); }
