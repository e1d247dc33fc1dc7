// A list of entities about which the mission's rules ask as a whole.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "Mision/Intendencia/ReferenciaBicho.h"

class ElementoNotacion;

// Whoever dies or goes stays in it. Questions pass over those that aren't in the world.
class ListaBichosMision {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false when it has no name or doesn't say who is in it
  void Anade(Bicho& bicho) { bichos.emplace_back(bicho); }
  void Inicia();    // at the first tick
  void Resuelve();  // after a load
  void Serializa(FlujoMemoria& flujo);

  int32_t Total() const { return static_cast<int32_t>(bichos.size()); }
  int32_t CuentaVivos(bool yCapaces) const;  // and neither helpless nor gagged

  // Whether that is so of all of them, or else of any.
  bool Cumplen(bool todos, auto cumple) const {
    const auto decide = [&](const ReferenciaBicho& r) { return r.Get() && cumple(*r.Get()) != todos; };
    return std::ranges::any_of(bichos, decide) != todos;
  }

  std::string nombre;

 private:
  std::vector<ReferenciaBicho> bichos;
  bool todosLosAlemanes = false;  // as they are at the first tick
};
