#include "Mision/Guiones/OrdenesScript.h"

#include <array>
#include <concepts>

#include "Mision/Guiones/FuncionesScript.h"
#include "Mision/Intendencia/LecturaReglas.h"

namespace {

using T = TipoScript;
using C = CategoriaOrden;

using enum QuienScript;
constexpr uint32_t kTodos = kSoldado | kAliado | kEquipo;

struct FilaOrden {
  std::string_view nombre;
  CategoriaOrden categoria;
  uint32_t quienes;  // of a creature's order: who can carry it out
  std::array<ArgumentoScript, 9> argumentos;
};

constexpr FilaOrden Fila(std::string_view nombre, CategoriaOrden categoria,
                         std::same_as<ArgumentoScript> auto... argumentos) {
  return {nombre, categoria, 0, {argumentos...}};
}
constexpr FilaOrden Fila(std::string_view nombre, CategoriaOrden categoria, uint32_t quienes,
                         auto... argumentos) {
  return {nombre, categoria, quienes, {argumentos...}};
}

// An argument that may be left out, and what it is then; a word that may be there or not.
constexpr ArgumentoScript Si(ArgumentoScript argumento, std::string_view falta) {
  return {argumento.tipo, falta};
}
constexpr ArgumentoScript Opcion(std::string_view palabra) { return {T::Bool, "FALSE", palabra}; }

constexpr ArgumentoScript kCorriendo{T::Bool, "ANDANDO", "CORRIENDO", "ANDANDO"};
constexpr ArgumentoScript kSalto = Si(arg::kEtiqueta, kEtiquetaNula);  // which the compiler fills in

constexpr auto kTablaOrdenesScript = std::to_array({
#define ORDEN(nombre, ...) Fila(#nombre, __VA_ARGS__),
#define ORDEN_ESCRITA(nombre, texto, ...) Fila(texto, __VA_ARGS__),
#include "Mision/Guiones/OrdenesScript.inc"
#undef ORDEN
#undef ORDEN_ESCRITA
});

const FilaOrden& FilaDe(OrdenScript orden) { return kTablaOrdenesScript[static_cast<size_t>(orden)]; }

}  // namespace

std::optional<OrdenScript> BuscaOrdenScript(std::string_view nombre) {
  const int32_t i = IndiceSinCaja(kTablaOrdenesScript, nombre, &FilaOrden::nombre);
  if (i < 0) return std::nullopt;
  return OrdenScript{i};
}

std::string_view NombreOrdenScript(OrdenScript orden) { return FilaDe(orden).nombre; }
CategoriaOrden CategoriaDe(OrdenScript orden) { return FilaDe(orden).categoria; }

bool SabeHacer(QuienScript quien, OrdenScript orden) { return FilaDe(orden).quienes & quien; }

bool EsOrdenTipada(OrdenScript orden) {
  using enum OrdenScript;
  return orden == IF || orden == WHILE_DO || orden == WHILE || orden == SETVAR || orden == ADDVAR ||
         orden == GLOGVAR;
}

std::optional<std::vector<ArgumentoScript>> ArgumentosDe(OrdenScript orden, TipoScript t) {
  using enum OrdenScript;
  using Lista = std::vector<ArgumentoScript>;
  const auto si = [](bool admitido, Lista lista) { return admitido ? std::optional(lista) : std::nullopt; };
  const bool condicion =
      t == T::Bool || t == T::Numero || t == T::PosPredef || t == T::Bicho || t == T::Miembro;
  switch (orden) {
    case IF:
      return si(condicion, {{t}, Si(arg::kCadena, "NOGOTO"), kSalto, Si(arg::kCadena, "NOELSE"), kSalto});
    case WHILE_DO:
    case WHILE: return si(condicion, {{t}, kSalto});
    case SETVAR: return si(t >= T::Etiqueta, {{t}, {t}});
    case ADDVAR: return si(t == T::Cadena || t == T::Numero || t == T::PosXyzEsc, {{t}, {t}});
    case GLOGVAR:
      return si(t >= T::Etiqueta && t <= T::ListaMiembro && t != T::FlagsReact,
                {{t}, t == T::EstadoLogico ? arg::kPostura : arg::kCadena});
    default: break;
  }
  const auto argumentos = ArgumentosDeFila(FilaDe(orden).argumentos);
  return Lista(argumentos.begin(), argumentos.end());
}
