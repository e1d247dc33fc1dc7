#include "Juego/Geometria/ZonaDeteccion.h"

#include <algorithm>

#include "Juego/Bicho/Bicho.h"
#include "Juego/Bicho/Referencias.h"
#include "utils/FlujoMemoria.h"

void ZonaDeteccion::AnadeBicho(Bicho& bicho) {
  if (!std::ranges::count(bichos, &bicho, &Ref<Bicho>::Get)) bichos.emplace_back(&bicho);
}

void ZonaDeteccion::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(clave, escenario);
  ::Serializa(flujo, lugar);
  forma.Serializa(flujo);
  bichos.resize(flujo.Cuenta(bichos.size(), sizeof(uint32_t)));
  for (Ref<Bicho>& bicho : bichos) SerializaRef(flujo, bicho);
}
