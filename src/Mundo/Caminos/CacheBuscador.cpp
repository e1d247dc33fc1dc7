#include "Mundo/Caminos/CacheBuscador.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Referencias.h"

void CacheBuscador::Anota(const Entrada& entrada) {
  if (entradas.size() >= kCapacidad) entradas.erase(entradas.begin());
  entradas.push_back(entrada);
}

bool CacheBuscador::Contiene(const Entrada& entrada) const {
  return std::ranges::find(entradas, entrada) != entradas.end();
}

const CacheBuscador::Entrada* CacheBuscador::Reciente(size_t n) const {
  return n < entradas.size() ? &entradas[entradas.size() - 1 - n] : nullptr;
}

void CacheBuscador::Serializa(FlujoMemoria& flujo) {
  if (flujo.Desde(7)) return;
  constexpr size_t kBytes = 32;
  for (size_t n = flujo.Cuenta(0, kBytes); n > 0; --n) {
    Entrada e;
    SerializaRef(flujo, e.inicio);
    SerializaRef(flujo, e.fin);
    flujo.Campos(e.particionInicio, e.particionFin, e.movilidad, e.flags);
    e.requisitos.Serializa(flujo);
  }
}
