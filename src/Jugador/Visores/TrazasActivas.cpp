#include "Jugador/Visores/TrazasActivas.h"

#include <algorithm>

PintorTrazas* pintorTrazas = nullptr;

void TrazasActivas::Anade(int indice) {
  static uint32_t turno = 0;
  trazas.push_back({indice, ++turno});
}

void TrazasActivas::Quita(int indice) {
  std::erase_if(trazas, [indice](const Traza& t) { return t.indice == indice; });
}

bool TrazasActivas::Tiene(int indice) const {
  return std::ranges::find(trazas, indice, &Traza::indice) != trazas.end();
}
