#include "Juego/Geometria/VolumenEspecial.h"

#include "Juego/Bicho/Referencias.h"
#include "Juego/Registros/Registros.h"

void VolumenEspecial::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(opciones, angulo);
  ::Serializa(flujo, lugar);
  ::Serializa(flujo, referencia);
  RegistroFormas::Serializa(flujo, forma);
}
