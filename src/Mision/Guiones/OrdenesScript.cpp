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

// In the order of OrdenScript.
constexpr auto kTablaOrdenesScript = std::to_array({
    Fila("GOTO", C::Flujo, arg::kEtiqueta),
    Fila(":", C::Marca, arg::kEtiqueta),
    Fila("//", C::Marca, Si(arg::kCadena, "_"), Si(arg::kCadena, "_"), Si(arg::kCadena, "_"),
         Si(arg::kCadena, "_"), Si(arg::kCadena, "_")),
    Fila("IF", C::Flujo),
    Fila("ELSE", C::Flujo, kSalto),
    Fila("ENDIF", C::Marca),
    Fila("FOR", C::Flujo, arg::kNumero, arg::kNumero, arg::kCadena, arg::kNumero, kSalto),
    Fila("NEXT", C::Flujo, kSalto),
    Fila("WHILE_DO", C::Flujo),
    Fila("END_WHILE_DO", C::Flujo, kSalto),
    Fila("DO", C::Marca),
    Fila("WHILE", C::Flujo),
    Fila("FIN", C::Flujo, kTodos),  // a script without an order for him is at its end at once
    Fila("SETVAR", C::Inmediata),
    Fila("ADDVAR", C::Inmediata),
    Fila("GLOGVAR", C::Inmediata),
    Fila("GLOG", C::Inmediata, arg::kCadena),
    Fila("ACTIVA_FLAGS", C::Inmediata, arg::kFlags),
    Fila("DESACTIVA_FLAGS", C::Inmediata, arg::kFlags),
    Fila("BREAKPOINT", C::Inmediata),
    Fila("LANZAR_SCRIPT", C::Inmediata, arg::kNumero, arg::kNumero, arg::kMiembro, Opcion("MANTENER_ANT")),
    Fila("LANZAR_SCRIPT_NOMBRE", C::Inmediata, arg::kCadena, arg::kCadena, arg::kMiembro,
         Opcion("MANTENER_ANT")),
    Fila("SET_ETIQ_RECONTINUAR", C::Inmediata, arg::kEtiqueta),
    Fila("SET_POS_RECONTINUAR", C::Inmediata, arg::kPosicion),
    Fila("QUITA_POS_RECONTINUAR", C::Inmediata),
    Fila("ACTUALIZAR_POS_RECONTINUAR", C::Inmediata, arg::kBool),
    Fila("NOTIFICA_APLICACION", C::Inmediata, arg::kCadena, Opcion("CON_GLOG")),
    Fila("LANZA_EVENTO", C::Inmediata, arg::kCadena),
    Fila("LANZA_WAV_STREAM", C::Inmediata, arg::kCadena, arg::kCadena, Si(arg::kCadena, "-")),
    Fila("LANZA_WAV", C::Inmediata, arg::kCadena),
    Fila("LANZA_WAV_POS", C::Inmediata, arg::kCadena, arg::kLugar),
    Fila("LANZA_WAV_BICHO", C::Inmediata, arg::kCadena, arg::kMiembro),
    Fila("SET_NO_CONTROLABLE_CHUSMA", C::Inmediata),
    Fila("SET_EVENTO_INTERRUPCION", C::Inmediata, arg::kCadena),
    Fila("ACTIVA_FLAGS_GRUPO", C::Inmediata, arg::kCadena),
    Fila("ESPERAR_TIEMPO", C::Criatura, kTodos, arg::kNumero, Si(arg::kCadena, "*")),
    Fila("ESPERAR_INFINITO", C::Criatura, kTodos),
    Fila("IRAPOS", C::Criatura, kTodos, arg::kLugar, Si(arg::kPostura, "NORMAL"), kCorriendo, Opcion("SLOW")),
    Fila("IRAPOSP", C::Criatura, kTodos, arg::kPosicion, Si(arg::kPostura, "NORMAL"), kCorriendo,
         Opcion("SLOW")),
    Fila("ENGANCHA_POSICION", C::CriaturaUnaVez, kTodos, arg::kPosicion),
    Fila("DISPARA_POS", C::Criatura, kSoldado | kAliado, arg::kLugar),
    Fila("SET_ANGULO", C::Criatura, kTodos, arg::kAngulo, Si(arg::kBicho, "-")),
    Fila("PARAPETARSE_ABAJO", C::Criatura, kSoldado | kAliado),
    Fila("SET_ESTADO_LOGICO", C::Criatura, kTodos, arg::kPostura),
    Fila("SET_INSTANTANEO_ESTADO_LOGICO", C::Criatura, kSoldado | kEquipo, arg::kPostura),
    Fila("USA_RUTA", C::Criatura, kTodos, arg::kCadena),
    Fila("SE_FANTASMA", C::Criatura, kTodos),
    Fila("NOSEAS_FANTASMA", C::Criatura, kTodos),
    Fila("ASOMA_POR_TRANSFER", C::Criatura, kAliado),
    Fila("DEJA_DE_ASOMARTE", C::Criatura, kAliado),
    Fila("SET_EL_VENTANA_LATERAL", C::Criatura, kSoldado | kAliado, arg::kBicho),
    Fila("SET_EL_VENTANA_ABAJO", C::Criatura, kSoldado | kAliado, arg::kBicho),
    Fila("PARAPETARSE_LATERAL", C::Criatura, kSoldado | kAliado),
    Fila("PON_ANIMSECUENCIA", C::Criatura, kTodos, arg::kCadena, Opcion("MANTENER")),
    Fila("DISPARA_MATA", C::Criatura, kSoldado | kAliado, arg::kMiembro),
    Fila("SEGUIR_MAPA_INVASION", C::CriaturaUnaVez, kSoldado, arg::kCadena, arg::kCadena),
    Fila("VIGILA_ZONAPOSACT", C::Criatura, kSoldado | kAliado, Si(arg::kNumero, "-1")),
    Fila("TELEPORT", C::Criatura, kSoldado | kEquipo, arg::kLugar),
    Fila("SET_INVISIBLE", C::Criatura, kAliado | kEquipo, Si(arg::kBool, "TRUE")),
    Fila("PONTE_A_ESCANEAR", C::Criatura, kSoldado),
    Fila("DEJA_DE_ESCANEAR", C::Criatura, kSoldado),
    Fila("ESCANEA_POR_DEFECTO", C::Criatura, kSoldado, Si(arg::kBool, "TRUE")),
    Fila("PONTE_EN_MODO_ESPECIAL", C::Criatura, kSoldado, arg::kCadena, Si(arg::kNumero, "0")),
    Fila("SET_PERCEPCION_INVASION", C::Criatura, kSoldado),
    Fila("CORTA_ALAMBRADA", C::Criatura, kSoldado, arg::kBicho),
    Fila("SET_MODO_HUIDA", C::Criatura, kSoldado),
    Fila("ENGANCHA_POSTE", C::Criatura, kSoldado | kEquipo, arg::kCadena),
    Fila("BAJA_DE_POSTE", C::Criatura, kSoldado | kEquipo),
    Fila("SUBE_POSTE", C::Criatura, kSoldado | kEquipo),
    Fila("PONTE_EN_HABITACULO", C::Criatura, kSoldado, arg::kBicho, arg::kNumero),
    Fila("TESTEA_SI_CAJABOTELLAS_ESTA_NARCOTIZADA", C::Criatura, kSoldado, arg::kBicho),
    Fila("ENTRA_EN_HABITACULO", C::Criatura, kSoldado, arg::kBicho),
    Fila("SAL_DEL_HABITACULO", C::Criatura, kSoldado),
    Fila("BEBE_LOGICO", C::Criatura, kSoldado),
    Fila("PON_ANIM_COSTUMBRISTA", C::Criatura, kSoldado | kAliado, arg::kNumero, arg::kCadena,
         Si(arg::kNumero, "1"), Si(arg::kNumero, "1"), Si(arg::kCadena, "*"), Si(arg::kNumero, "1"),
         Si(arg::kNumero, "1"), Si(arg::kCadena, "*"), Si(arg::kCadena, "*")),
    Fila("EMERGER", C::Criatura, kSoldado | kAliado),
    Fila("PON_VARIACION_ANDAR", C::Criatura, kSoldado | kAliado, arg::kCadena),
    Fila("QUITA_VARIACION_ANDAR", C::Criatura, kSoldado | kAliado),
    Fila("SET_CONTROLABLE", C::Criatura, kEquipo),
    Fila("SET_NO_CONTROLABLE", C::Criatura, kEquipo),
});
static_assert(kTablaOrdenesScript.size() == static_cast<size_t>(OrdenScript::SET_NO_CONTROLABLE) + 1);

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
