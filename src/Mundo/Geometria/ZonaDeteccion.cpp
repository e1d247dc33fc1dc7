#include "Mundo/Geometria/ZonaDeteccion.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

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
