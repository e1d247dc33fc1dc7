#include "Gente/Fauna/MemoriaPresas.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

void MemoriaPresas::Anade(Bicho& bicho) { entradas.push_back({&bicho, kTicks}); }

bool MemoriaPresas::Contiene(const Bicho& bicho) const {
  return std::ranges::any_of(entradas, [&](const Entrada& e) { return e.bicho == &bicho; });
}

void MemoriaPresas::Envejece() {
  for (Entrada& entrada : entradas) --entrada.cuentaAtras;
  std::erase_if(entradas, [](const Entrada& e) { return e.cuentaAtras <= 0; });
}

void MemoriaPresas::Serializa(FlujoMemoria& flujo) {
  entradas.resize(flujo.Cuenta(entradas.size(), sizeof(int32_t)));
  for (Entrada& entrada : entradas) {
    SerializaRef(flujo, entrada.bicho);
    SerializaIndice(flujo, entrada.cuentaAtras, kTicks, "a time to forget a prey");
  }
}
