// The mission's named flags: rules, scripts and modes set them, conditions ask for them.
#pragma once

#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

// Whoever uses a flag often keeps its index; -1 stands for none.
class FlagsMision {
 public:
  void Lee(const ElementoNotacion& lista);    // their names; all begin false
  void Serializa(FlujoMemoria& flujo);        // their values
  int Indice(std::string_view nombre) const;  // of two flags with one name the later counts
  // The same for a name that the part DONDE of the mission's data has: warns when there is no such flag.
  int Indice(std::string_view nombre, std::string_view donde) const;
  void Pon(std::string_view nombre, bool valor) { Pon(Indice(nombre), valor); }
  void Pon(int indice, bool valor);  // nothing for an index that no flag has
  bool Valor(int indice) const;      // false for one that no flag has

 private:
  struct Flag {
    Nombre32 nombre;
    bool valor = false;
  };
  bool Existe(int indice) const { return indice >= 0 && indice < static_cast<int>(flags.size()); }

  std::vector<Flag> flags;
};
