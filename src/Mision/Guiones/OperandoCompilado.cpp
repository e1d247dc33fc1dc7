#include "Mision/Guiones/OperandoCompilado.h"

#include <array>
#include <charconv>

#include "Mision/Guiones/FuncionesScript.h"

namespace {

enum Operador { kY, kO, kNo, kSi, kIgual, kMenor, kMayor, kDistinto, kMayorOIgual, kMenorOIgual };
constexpr std::array<std::string_view, 10> kOperadores{
    "&&", "||", "!", "?", "==", "<", ">", "!=", ">=", "<="};

// ( operator operand ) or ( operand operator operand ); -1 for any other item.
int32_t OperadorDe(const ElementoNotacion& item) {
  const int n = item.NumHijos();
  return n == 2 || n == 3 ? IndiceSinCaja(kOperadores, TextoEn(item, n - 2)) : -1;
}

// Of a variable or a function, without its sign.
std::string_view NombreEn(const ElementoNotacion& item) {
  return (item.NumHijos() ? TextoEn(item, 0) : item.ComoTexto()).substr(1);
}

// Stands in for an argument that was left out.
class Defecto final : public ElementoNotacion {
 public:
  explicit Defecto(std::string_view t) : texto(t) {}
  std::string_view ComoTexto() const override { return texto; }
  int32_t ComoEntero() const override {
    int32_t n = 0;
    std::from_chars(texto.data(), texto.data() + texto.size(), n);
    return n;
  }

 private:
  std::string_view texto;
};

}  // namespace

OperandoCompilado::Clase OperandoCompilado::FormaDe(const ElementoNotacion& item) {
  const auto empieza = [&item](int i, char c) { return TextoEn(item, i).starts_with(c); };
  if (item.ComoTexto().starts_with('$')) return Clase::Variable;
  if (item.NumHijos() == 4 && empieza(0, '$') && empieza(1, '{') && empieza(3, '}')) return Clase::Elemento;
  if (item.NumHijos() == 2 && empieza(0, '%')) return Clase::Funcion;
  return OperadorDe(item) >= 0 ? Clase::Logica : Clase::Literal;
}

TipoScript TipoOperando(const ElementoNotacion& item, const TablaVariablesScript& variables) {
  using enum OperandoCompilado::Clase;
  switch (OperandoCompilado::FormaDe(item)) {
    case Variable: return variables.GetTipoPorNombre(NombreEn(item));
    case Elemento: return TipoElemento(variables.GetTipoPorNombre(NombreEn(item)));
    case Funcion: {
      const FuncionScript* funcion = GetFuncionScript(IndiceFuncionScript(NombreEn(item)));
      return funcion ? funcion->resultado : TipoScript::Indefinido;
    }
    case Logica: return TipoScript::Bool;
    case Literal: break;
  }
  return TipoDeCast(item);
}

bool OperandoCompilado::CompilarArgumentos(Items items, std::span<const ArgumentoScript> argumentos,
                                           const TablaVariablesScript* variables,
                                           std::vector<OperandoCompilado>& operandos, ErrorScript& error) {
  if (items.size() > argumentos.size()) return error.Falla("there are too many arguments");
  operandos.resize(argumentos.size());
  for (size_t i = 0; i < argumentos.size(); ++i) {
    const bool dado = i < items.size();
    if (!dado && argumentos[i].defecto.empty()) return error.Falla("there are too few arguments");
    const Defecto defecto(argumentos[i].defecto);
    const ElementoNotacion& item = *(dado ? items[i] : &defecto);
    if (!(variables ? operandos[i].CompilarOperando(item, argumentos[i], *variables, error)
                    : operandos[i].literal.CompilarLiteral(item, argumentos[i], error)))
      return error.En("argument", std::to_string(i + 1));
  }
  return true;
}

bool OperandoCompilado::CompilarOperando(const ElementoNotacion& item, ArgumentoScript esperado,
                                         const TablaVariablesScript& variables, ErrorScript& error) {
  const TipoScript tipo = TipoOperando(item, variables);
  if (esperado.tipo == TipoScript::Cualquiera) esperado.tipo = tipo;
  clase = FormaDe(item);
  if (clase == Clase::Literal) return literal.CompilarLiteral(item, esperado, error);
  if (tipo == TipoScript::Indefinido)
    return error.Falla(clase == Clase::Funcion    ? "there is no function"
                       : clase == Clase::Variable ? "there is no variable"
                                                  : "there is no list",
                       NombreEn(item));
  if (tipo != esperado.tipo)
    return error.Falla(
        std::string(NombreTipo(esperado.tipo)).append(" is due, not ").append(NombreTipo(tipo)));

  if (clase == Clase::Logica) return CompilarLogica(item, variables, error);
  if (clase == Clase::Funcion) {
    indice = IndiceFuncionScript(NombreEn(item));
    return CompilarArgumentos(ItemsDe(*item.GetHijoPorIndice(1)), GetFuncionScript(indice)->Argumentos(),
                              &variables, operandos, error) ||
           error.En("function", NombreEn(item));
  }
  indice = variables.BuscaIndice(NombreEn(item));
  if (clase == Clase::Variable) return true;
  circular = TextoEn(item, 1) != "{{" || TextoEn(item, 3) != "}}";
  return operandos.emplace_back().CompilarOperando(*item.GetHijoPorIndice(2), {TipoScript::Numero}, variables,
                                                   error);
}

bool OperandoCompilado::CompilarLogica(const ElementoNotacion& item, const TablaVariablesScript& variables,
                                       ErrorScript& error) {
  indice = OperadorDe(item);
  const bool unario = indice == kNo || indice == kSi;
  if (unario != (item.NumHijos() == 2))
    return error.Falla("wrong number of operands for", kOperadores[static_cast<size_t>(indice)]);
  const ElementoNotacion& primero = *item.GetHijoPorIndice(unario ? 1 : 0);
  const ArgumentoScript tipo{TipoOperando(primero, variables)};
  return operandos.emplace_back().CompilarOperando(primero, tipo, variables, error) &&
         (unario ||
          operandos.emplace_back().CompilarOperando(*item.GetHijoPorIndice(2), tipo, variables, error));
}

bool OperandoCompilado::ResuelveReferencias(ErrorScript& error) {
  bool todos = literal.ResuelveReferencias(error);
  for (OperandoCompilado& operando : operandos) todos = operando.ResuelveReferencias(error) && todos;
  return todos;
}

ContenedorDato OperandoCompilado::EvaluaOperando(const TablaVariablesScript& variables) const {
  switch (clase) {
    case Clase::Literal: break;
    case Clase::Variable: return *variables.GetValor(indice);
    case Clase::Elemento:
      return variables.GetValor(indice)->GetElemento(operandos[0].EvaluaOperando(variables).Entero(),
                                                     circular);
    case Clase::Logica: return ContenedorDato::De(EvaluaLogica(variables));
    case Clase::Funcion: {
      std::array<ContenedorDato, FuncionScript::kMaxArgumentos> valores;
      for (size_t i = 0; i < operandos.size(); ++i) valores[i] = operandos[i].EvaluaOperando(variables);
      return GetFuncionScript(indice)->cuerpo(valores);
    }
  }
  return literal;
}

bool OperandoCompilado::EvaluaLogica(const TablaVariablesScript& variables) const {
  const ContenedorDato a = operandos[0].EvaluaOperando(variables);
  if (operandos.size() == 1) return a.EsCierto() == (indice == kSi);
  const ContenedorDato b = operandos[1].EvaluaOperando(variables);
  switch (indice) {
    case kY: return a.EsCierto() && b.EsCierto();
    case kO: return a.EsCierto() || b.EsCierto();
    case kIgual: return a.EsIgual(b);
    case kMenor: return a.EsMenor(b);
    case kMayor: return b.EsMenor(a);
    case kDistinto: return !a.EsIgual(b);
    case kMayorOIgual: return a.EsIgual(b) || b.EsMenor(a);
    default: return a.EsIgual(b) || a.EsMenor(b);
  }
}

void OperandoCompilado::AsignaOperando(const ContenedorDato& dato, TablaVariablesScript& variables) const {
  if (clase == Clase::Variable) variables.Asigna(indice, dato);
  if (clase == Clase::Elemento)
    variables.GetValor(indice)->AsignaElemento(operandos[0].EvaluaOperando(variables).Entero(), dato);
}
