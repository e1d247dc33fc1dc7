// A request for a way, in the saved game of whoever means to make it again.
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Motores/PathTool.h"

void Serializa(FlujoMemoria& flujo, PeticionCamino& peticion) {
  SerializaIndice(flujo, peticion.movilidad, Movilidad::AliadoSiguienteObjetivo, "a class of mobility");
  flujo.Campos(peticion.flags, peticion.velocidad, peticion.corre, peticion.holgura, peticion.opcionMotor);
}
