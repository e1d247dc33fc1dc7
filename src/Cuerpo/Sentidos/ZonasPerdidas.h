// The places where soldiers search for somebody whom they have lost in a zone.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
struct Sector;

class ZonasPerdidas {
 public:
  // The mission's ZONAS_PERDIDAS_ALEMANES. An entry that names no zone is reported and never found.
  void Lee(const ElementoNotacion& mision);

  std::optional<int32_t> BuscaZona(const Sector* sector) const;  // the last entry whose zone has this sector
  std::span<const Vector3> Puntos(int32_t entrada) const;        // none out of range

 private:
  struct Entrada {
    int escenario, zona;
    std::vector<Vector3> puntos;
  };
  std::vector<Entrada> entradas;
};
