// The mission's named variables, which rules write and windows show.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class ElementoNotacion;
class FlujoMemoria;

class VariablesMision {
 public:
  using Valor = std::variant<std::monostate, int32_t, float, std::string, bool>;  // none: of an unknown type

  void Lee(const ElementoNotacion& lista);
  void Serializa(FlujoMemoria& flujo);

  int32_t Indice(std::string_view nombre) const;  // in any letter case; -1 when there is none
  const Valor* GetValor(int32_t indice) const;    // null when there is none
  void PonEntero(int32_t indice, int32_t valor);  // nothing unless that is an INT

 private:
  struct Variable {
    std::string nombre;
    Valor valor;
  };
  std::vector<Variable> variables;
};
