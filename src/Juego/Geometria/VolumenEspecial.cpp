#include "Juego/Geometria/VolumenEspecial.h"

#include "Juego/Referencias.h"
#include "Juego/Registros.h"

void VolumenEspecial::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(opciones, angulo);
  ::Serializa(flujo, lugar);
  ::Serializa(flujo, referencia);
  RegistroFormas::Serializa(flujo, forma);
}
