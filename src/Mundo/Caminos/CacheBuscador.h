// The latest requests for which there was no route, so that asking again and again costs no search.
#pragma once

#include <cstdint>
#include <vector>

#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Geometria/RequisitosSector.h"

class FlujoMemoria;
struct Sector;

// Whatever may open a new way empties it.
class CacheBuscador {
 public:
  static constexpr size_t kCapacidad = 50;
  struct Entrada {
    bool operator==(const Entrada&) const = default;

    Sector *inicio = nullptr, *fin = nullptr;
    int32_t particionInicio = -1, particionFin = -1;
    Movilidad movilidad = Movilidad::Aliado;
    uint32_t flags = 0;
    RequisitosSector requisitos = {};
  };

  CacheBuscador() { entradas.reserve(kCapacidad); }

  void Anota(const Entrada& entrada);  // in place of the oldest, when it is full
  bool Contiene(const Entrada& entrada) const;
  void Vacia() { entradas.clear(); }
  size_t Cuenta() const { return entradas.size(); }
  const Entrada* Reciente(size_t n) const;  // 0 is the last; null beyond the oldest

  // A loaded game starts with an empty list; this only passes over the entries that older games hold.
  void Serializa(FlujoMemoria& flujo);

 private:
  std::vector<Entrada> entradas;  // the oldest first
};
