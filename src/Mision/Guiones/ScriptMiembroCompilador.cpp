// Turns the order list of a member script into orders whose jumps are indexes.
#include "Base/utils/FicheroAPrueba.h"
#include "Mision/Guiones/ScriptMiembro.h"

namespace {

using enum OrdenScript;

class Compilador {
 public:
  Compilador(const TablaVariablesScript* v, std::vector<OrdenCompilada>& o, ErrorScript& e)
      : variables(v), ordenes(o), error(e) {}

  bool CompilarOrden(const OrdenEscrita& escrita) {
    const auto orden = BuscaOrdenScript(escrita.nombre);
    if (!orden) return error.Falla("there is no such order" + LineasDe(escrita.nombre));
    if (!variables && (EsOrdenTipada(*orden) || orden == FOR))
      return error.Falla("it needs variables; give the script SIMPLE 0");
    const TipoScript primero = variables && !escrita.argumentos.empty()
                                   ? TipoOperando(*escrita.argumentos[0], *variables)
                                   : TipoScript::Indefinido;
    const auto argumentos = ArgumentosDe(*orden, primero);
    if (!argumentos) return error.Falla("it takes no first argument of the type", NombreTipo(primero));
    ordenes.push_back({*orden, {}});
    return OperandoCompilado::CompilarArgumentos(escrita.argumentos, *argumentos, variables,
                                                 ordenes.back().argumentos, error) &&
           EnlazaEstructura();
  }

  // An open DO does nothing, and an open WHILE_DO leaves by the script's start.
  bool Termina() {
    ordenes.emplace_back();
    return ResuelveEtiquetas() && (sis.empty() || error.Falla("an IF has no ENDIF")) &&
           (sinos.empty() || error.Falla("an ELSE has no ENDIF")) &&
           (bucles.empty() || error.Falla("a FOR has no NEXT"));
  }

 private:
  using Pila = std::vector<size_t>;  // of the constructs that are open
  static constexpr size_t kMaxAbiertas = 10;

  size_t Esta() const { return ordenes.size() - 1; }
  Nombre32 Palabra(size_t argumento) const { return ordenes.back().argumentos[argumento].literal.Cadena(); }

  void Apunta(size_t orden, size_t argumento, size_t destino) {
    if (EtiquetaScript* etiqueta = ordenes[orden].argumentos[argumento].literal.Etiqueta())
      etiqueta->orden = static_cast<int32_t>(destino);
  }

  bool Cabe(const Pila& pila) {
    return pila.size() < kMaxAbiertas || error.Falla("ten of its kind are open");
  }
  bool Abre(Pila& pila) {
    if (!Cabe(pila)) return false;
    pila.push_back(Esta());
    return true;
  }
  bool Hay(const Pila& pila, std::string_view cual) {
    return !pila.empty() || error.Falla("there is no open", cual);
  }
  static size_t Cierra(Pila& pila) {
    const size_t abierta = pila.back();
    pila.pop_back();
    return abierta;
  }

  // The one that opened the loop leaves by this argument, and this order goes back to it.
  bool CierraBucle(Pila& pila, std::string_view cual, size_t salida) {
    if (!Hay(pila, cual)) return false;
    const size_t inicio = Cierra(pila);
    Apunta(Esta(), 0, inicio);
    Apunta(inicio, salida, Esta() + 1);
    return true;
  }

  bool EnlazaSi() {
    const Nombre32 salto = Palabra(ArgumentoSi::kSalto), resto = Palabra(ArgumentoSi::kResto);
    if (salto != "GOTO" && salto != "NOGOTO") return error.Falla("GOTO or NOGOTO is due, not", salto);
    if (resto != "ELSE" && resto != "NOELSE" && resto != "ENDIF")
      return error.Falla("ELSE, NOELSE or ENDIF is due, not", resto);
    if (salto == "NOGOTO")
      Apunta(Esta(), ArgumentoSi::kDestino, Esta() + 1);
    else if (resto == "NOELSE")
      esperaSino = true;
    else if (resto == "ENDIF")
      Apunta(Esta(), ArgumentoSi::kSino, Esta() + 1);
    return salto == "NOGOTO" || resto == "NOELSE" ? Abre(sis) : Cabe(sis);
  }

  bool EnlazaEstructura() {
    switch (ordenes.back().orden) {
      case IF: return EnlazaSi();
      case ELSE:
        if (!Hay(sis, "IF")) return false;
        if (esperaSino && sis.back() + 1 != Esta())
          return error.Falla("it must follow its IF ... GOTO at once");
        esperaSino = false;
        Apunta(sis.back(), ArgumentoSi::kSino, Esta() + 1);
        return Abre(sinos);
      case ENDIF:
        if (!Hay(sis, "IF")) return false;
        if (const size_t si = Cierra(sis); !sinos.empty() && sinos.back() > si)
          Apunta(Cierra(sinos), 0, Esta() + 1);
        else
          Apunta(si, ArgumentoSi::kSino, Esta() + 1);
        return true;
      case FOR: return Palabra(2) == "TO" ? Abre(bucles) : error.Falla("TO is due, not", Palabra(2));
      case NEXT: return CierraBucle(bucles, "FOR", 4);
      case WHILE_DO: return Abre(mientras);
      case END_WHILE_DO: return CierraBucle(mientras, "WHILE_DO", 1);
      case DO: return Abre(haceres);
      case WHILE:
        if (!Hay(haceres, "DO")) return false;
        Apunta(Esta(), 1, Cierra(haceres) + 1);
        return true;
      default: return true;
    }
  }

  int32_t BuscaEtiqueta(std::string_view nombre) {
    for (size_t i = 0; i < ordenes.size(); ++i)
      if (ordenes[i].orden == ETIQUETA)
        if (const auto* e = ordenes[i].argumentos[0].literal.Etiqueta(); e && IgualSinCaja(e->nombre, nombre))
          return static_cast<int32_t>(i);
    return -1;
  }

  bool ResuelveEtiquetas() {
    for (int32_t i = 0; OrdenCompilada & orden : ordenes) {
      for (OperandoCompilado& argumento : orden.argumentos) {
        EtiquetaScript* etiqueta = argumento.literal.Etiqueta();
        if (!etiqueta) continue;
        if (IgualSinCaja(etiqueta->nombre, kEtiquetaNula)) {
          if (orden.orden == ETIQUETA) return error.Falla("no label may be called", kEtiquetaNula);
          continue;
        }
        etiqueta->orden = BuscaEtiqueta(etiqueta->nombre);
        if (etiqueta->orden < 0) return error.Falla("there is no label", etiqueta->nombre);
        if (orden.orden == ETIQUETA && etiqueta->orden != i)
          return error.Falla("two labels are called", etiqueta->nombre);
      }
      ++i;
    }
    return true;
  }

  const TablaVariablesScript* variables;
  std::vector<OrdenCompilada>& ordenes;
  ErrorScript& error;
  Pila sis, sinos, bucles, mientras, haceres;
  bool esperaSino = false;
};

}  // namespace

bool CompilarOrdenes(const ElementoNotacion& lista, const TablaVariablesScript* variables,
                     std::vector<OrdenCompilada>& ordenes, ErrorScript& error) {
  const std::vector<OrdenEscrita> escritas = SeparaOrdenes(lista);
  if (escritas.empty()) return error.Falla("ORDENES holds no order");
  Compilador compilador(variables, ordenes, error);
  for (size_t i = 0; i < escritas.size(); ++i)
    if (!compilador.CompilarOrden(escritas[i]))
      return error.En("order", std::to_string(i + 1).append(", ").append(escritas[i].nombre));
  return compilador.Termina();
}
