#include "Mision/Intendencia/VariablesMision.h"

#include "Mision/Intendencia/LecturaReglas.h"

namespace {

VariablesMision::Valor LeeValor(const ElementoNotacion& e) {
  const std::string tipo = e.GetCadena("TIPO");
  if (IgualSinCaja(tipo, "INT")) return e.GetEntero("VALOR");
  if (IgualSinCaja(tipo, "FLOAT")) return e.GetReal("VALOR");
  if (IgualSinCaja(tipo, "STR")) return e.GetCadena("VALOR");
  if (IgualSinCaja(tipo, "BOOL")) return e.GetBool("VALOR");
  return {};
}

}  // namespace

void VariablesMision::Lee(const ElementoNotacion& lista) {
  for (const ElementoNotacion& e : Elementos(&lista)) variables.push_back({e.GetCadena("VAR"), LeeValor(e)});
}

void VariablesMision::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(flujo, variables, [&](Variable& v) {
    int32_t* entero = std::get_if<int32_t>(&v.valor);  // play changes no others
    int32_t nada = 0;
    flujo.Campo(entero ? *entero : nada);
  });
}

int32_t VariablesMision::Indice(std::string_view nombre) const {
  return IndiceSinCaja(variables, nombre, &Variable::nombre);
}

const VariablesMision::Valor* VariablesMision::GetValor(int32_t indice) const {
  const Variable* v = FilaEn(variables, indice);
  return v ? &v->valor : nullptr;
}

void VariablesMision::PonEntero(int32_t indice, int32_t valor) {
  if (Variable* v = FilaEn(variables, indice); v && std::holds_alternative<int32_t>(v->valor))
    v->valor = valor;
}
