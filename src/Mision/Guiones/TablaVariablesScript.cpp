#include "Mision/Guiones/TablaVariablesScript.h"

#include "Mision/Guiones/LecturaGuiones.h"

bool TablaVariablesScript::Declara(const ElementoNotacion* lista, ErrorScript& error) {
  const int n = lista ? lista->NumHijos() : 0;
  if (n % 2) return error.Falla("variables are declared in pairs of a type and a name");
  for (int i = 0; i < n; i += 2) {
    const TipoScript tipo = TipoPorNombre(TextoEn(*lista, i));
    if (tipo == TipoScript::Indefinido) return error.Falla("there is no type", TextoEn(*lista, i));
    Declara(tipo, TextoEn(*lista, i + 1));
  }
  return true;
}

// A saved value that has no variable of its type any more is passed over.
void TablaVariablesScript::Serializa(FlujoMemoria& flujo) {
  for (size_t i = 0, n = flujo.Cuenta(variables.size(), sizeof(TipoScript)); i < n && !flujo.Fallo(); ++i) {
    ContenedorDato leido;
    (flujo.Guarda() ? variables[i].valor : leido).Serializa(flujo);
    if (!flujo.Guarda() && i < variables.size()) variables[i].valor.Asigna(leido);
  }
}

int32_t TablaVariablesScript::BuscaIndice(std::string_view nombre) const {
  const int32_t propio = IndiceSinCaja(variables, Nombre32(nombre), &VariableScript::nombre);
  if (propio >= 0 || !padre) return propio;
  const int32_t ajeno = padre->BuscaIndice(nombre);
  return ajeno < 0 ? -1 : Cuenta() + ajeno;
}

TipoScript TablaVariablesScript::GetTipoPorNombre(std::string_view nombre) const {
  const ContenedorDato* valor = GetValor(BuscaIndice(nombre));
  return valor ? valor->GetTipo() : TipoScript::Indefinido;
}

ContenedorDato* TablaVariablesScript::GetValor(int32_t indice) {
  if (VariableScript* variable = FilaEn(variables, indice)) return &variable->valor;
  return padre && indice >= 0 ? padre->GetValor(indice - Cuenta()) : nullptr;
}

const ContenedorDato* TablaVariablesScript::GetValor(int32_t indice) const {
  return const_cast<TablaVariablesScript*>(this)->GetValor(indice);
}

void TablaVariablesScript::Asigna(int32_t indice, const ContenedorDato& dato) {
  if (ContenedorDato* valor = GetValor(indice)) valor->Asigna(dato);
}
