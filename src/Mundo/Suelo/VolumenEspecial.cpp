#include "Mundo/Suelo/VolumenEspecial.h"

#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"

void VolumenEspecial::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(opciones, angulo);
  ::Serializa(flujo, lugar);
  ::Serializa(flujo, referencia);
  RegistroFormas::Serializa(flujo, forma);
}
