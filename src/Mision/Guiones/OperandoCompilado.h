// An argument of a member script, compiled: a literal, a variable, an element of a list, a call or a logical
// expression.
#pragma once

#include <vector>

#include "Mision/Guiones/LecturaGuiones.h"
#include "Mision/Guiones/TablaVariablesScript.h"

// The type that an item has by its form; Indefinido for a plain literal, which takes the one that is asked
// for.
TipoScript TipoOperando(const ElementoNotacion& item, const TablaVariablesScript& variables);

class OperandoCompilado {
 public:
  // Without variables, as in a SIMPLE script, every item is a literal.
  static bool CompilarArgumentos(Items items, std::span<const ArgumentoScript> argumentos,
                                 const TablaVariablesScript* variables,
                                 std::vector<OperandoCompilado>& operandos, ErrorScript& error);
  bool ResuelveReferencias(ErrorScript& error);

  ContenedorDato EvaluaOperando(const TablaVariablesScript& variables) const;
  // Nothing unless it is a variable.
  void AsignaOperando(const ContenedorDato& dato, TablaVariablesScript& variables) const;

  ContenedorDato literal;  // without a type in every other operand

 private:
  enum class Clase { Literal, Variable, Funcion, Logica, Elemento };

  bool CompilarOperando(const ElementoNotacion& item, ArgumentoScript esperado,
                        const TablaVariablesScript& variables, ErrorScript& error);
  bool CompilarLogica(const ElementoNotacion& item, const TablaVariablesScript& variables,
                      ErrorScript& error);
  bool EvaluaLogica(const TablaVariablesScript& variables) const;
  static Clase FormaDe(const ElementoNotacion& item);
  friend TipoScript TipoOperando(const ElementoNotacion&, const TablaVariablesScript&);

  Clase clase = Clase::Literal;
  int32_t indice = -1;  // of the variable, the function or the operator
  bool circular = false;
  std::vector<OperandoCompilado> operandos;
};
