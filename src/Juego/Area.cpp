/*
 * Starts, empties and saves an area; an invalid one saves only its flag, so loading it leaves the
 * other fields untouched.
 */
#include "Juego/Area.h"

#include "Juego/Registros.h"
#include "Juego/Volumen.h"

Area::Area() = default;
Area::~Area() = default;

void Area::Inicia(int32_t e) {
  Libera();
  escenario = e;
  valida = true;
}

void Area::Libera() {
  volumen.reset();
  valida = false;
}

void Area::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(valida);
  if (!valida) return;
  flujo.Nombre(nombre);
  flujo.Campos(opciones, escenario, tipo);
  RegistroVolumenes::Serializa(flujo, volumen);
}
