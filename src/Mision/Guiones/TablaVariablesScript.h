// The variables of one scope: of a running script, of its group, or of the whole mission.
#pragma once

#include <vector>

#include "Mision/Guiones/ContenedorDato.h"

// Indexes count its own variables first and go on through the scopes around it, which must outlive it.
class TablaVariablesScript {
 public:
  TablaVariablesScript() = default;
  explicit TablaVariablesScript(TablaVariablesScript* p) : padre(p) {}

  bool Declara(const ElementoNotacion* lista, ErrorScript& error);  // ( TYPE name ... ); may be null
  void Declara(TipoScript tipo, std::string_view nombre) {
    variables.push_back({nombre, ContenedorDato(tipo)});
  }
  void Serializa(FlujoMemoria& flujo);  // the values of its own

  int32_t Cuenta() const { return static_cast<int32_t>(variables.size()); }
  int32_t BuscaIndice(std::string_view nombre) const;  // the first, in any letter case; -1 for none
  TipoScript GetTipoPorNombre(std::string_view nombre) const;
  ContenedorDato* GetValor(int32_t indice);  // null for none
  const ContenedorDato* GetValor(int32_t indice) const;
  void Asigna(int32_t indice, const ContenedorDato& dato);

 private:
  struct VariableScript {
    Nombre32 nombre;
    ContenedorDato valor;
  };

  std::vector<VariableScript> variables;
  TablaVariablesScript* padre = nullptr;
};
