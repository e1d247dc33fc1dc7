#include "Juego/Guiones/OrdenesScript.h"

#include <array>

#include "Juego/Guiones/FuncionesScript.h"
#include "Juego/Intendencia/LecturaReglas.h"

namespace {

using T = TipoScript;
using enum CategoriaOrden;

struct FilaOrden {
  std::string_view nombre;
  CategoriaOrden categoria;
  std::array<ArgumentoScript, 9> argumentos;
};

constexpr FilaOrden Fila(std::string_view nombre, CategoriaOrden categoria, auto... argumentos) {
  return {nombre, categoria, {argumentos...}};
}

// An argument that may be left out, and what it is then; a word that may be there or not.
constexpr ArgumentoScript Si(ArgumentoScript argumento, std::string_view falta) {
  return {argumento.tipo, falta};
}
constexpr ArgumentoScript Opcion(std::string_view palabra) { return {T::Bool, "FALSE", palabra}; }

constexpr ArgumentoScript kEtiqueta{T::Etiqueta}, kCadena{T::Cadena}, kNumero{T::Numero}, kAngulo{T::Angulo},
    kLugar{T::PosXyzEsc}, kPosicion{T::PosPredef}, kPostura{T::EstadoLogico}, kBool{T::Bool},
    kBicho{T::Bicho}, kMiembro{T::Miembro}, kFlags{T::FlagsReact};
constexpr ArgumentoScript kCorriendo{T::Bool, "ANDANDO", "CORRIENDO", "ANDANDO"};
constexpr ArgumentoScript kSalto = Si(kEtiqueta, kEtiquetaNula);  // which the compiler fills in

// In the order of OrdenScript.
constexpr auto kTablaOrdenesScript = std::to_array({
    Fila("GOTO", Flujo, kEtiqueta),
    Fila(":", Marca, kEtiqueta),
    Fila("//", Marca, Si(kCadena, "_"), Si(kCadena, "_"), Si(kCadena, "_"), Si(kCadena, "_"),
         Si(kCadena, "_")),
    Fila("IF", Flujo),
    Fila("ELSE", Flujo, kSalto),
    Fila("ENDIF", Marca),
    Fila("FOR", Flujo, kNumero, kNumero, kCadena, kNumero, kSalto),
    Fila("NEXT", Flujo, kSalto),
    Fila("WHILE_DO", Flujo),
    Fila("END_WHILE_DO", Flujo, kSalto),
    Fila("DO", Marca),
    Fila("WHILE", Flujo),
    Fila("FIN", Flujo),
    Fila("SETVAR", Inmediata),
    Fila("ADDVAR", Inmediata),
    Fila("GLOGVAR", Inmediata),
    Fila("GLOG", Inmediata, kCadena),
    Fila("ACTIVA_FLAGS", Inmediata, kFlags),
    Fila("DESACTIVA_FLAGS", Inmediata, kFlags),
    Fila("BREAKPOINT", Inmediata),
    Fila("LANZAR_SCRIPT", Inmediata, kNumero, kNumero, kMiembro, Opcion("MANTENER_ANT")),
    Fila("LANZAR_SCRIPT_NOMBRE", Inmediata, kCadena, kCadena, kMiembro, Opcion("MANTENER_ANT")),
    Fila("SET_ETIQ_RECONTINUAR", Inmediata, kEtiqueta),
    Fila("SET_POS_RECONTINUAR", Inmediata, kPosicion),
    Fila("QUITA_POS_RECONTINUAR", Inmediata),
    Fila("ACTUALIZAR_POS_RECONTINUAR", Inmediata, kBool),
    Fila("NOTIFICA_APLICACION", Inmediata, kCadena, Opcion("CON_GLOG")),
    Fila("LANZA_EVENTO", Inmediata, kCadena),
    Fila("LANZA_WAV_STREAM", Inmediata, kCadena, kCadena, Si(kCadena, "-")),
    Fila("LANZA_WAV", Inmediata, kCadena),
    Fila("LANZA_WAV_POS", Inmediata, kCadena, kLugar),
    Fila("LANZA_WAV_BICHO", Inmediata, kCadena, kMiembro),
    Fila("SET_NO_CONTROLABLE_CHUSMA", Inmediata),
    Fila("SET_EVENTO_INTERRUPCION", Inmediata, kCadena),
    Fila("ACTIVA_FLAGS_GRUPO", Inmediata, kCadena),
    Fila("ESPERAR_TIEMPO", Criatura, kNumero, Si(kCadena, "*")),
    Fila("ESPERAR_INFINITO", Criatura),
    Fila("IRAPOS", Criatura, kLugar, Si(kPostura, "NORMAL"), kCorriendo, Opcion("SLOW")),
    Fila("IRAPOSP", Criatura, kPosicion, Si(kPostura, "NORMAL"), kCorriendo, Opcion("SLOW")),
    Fila("ENGANCHA_POSICION", CriaturaUnaVez, kPosicion),
    Fila("DISPARA_POS", Criatura, kLugar),
    Fila("SET_ANGULO", Criatura, kAngulo, Si(kBicho, "-")),
    Fila("PARAPETARSE_ABAJO", Criatura),
    Fila("SET_ESTADO_LOGICO", Criatura, kPostura),
    Fila("SET_INSTANTANEO_ESTADO_LOGICO", Criatura, kPostura),
    Fila("USA_RUTA", Criatura, kCadena),
    Fila("SE_FANTASMA", Criatura),
    Fila("NOSEAS_FANTASMA", Criatura),
    Fila("ASOMA_POR_TRANSFER", Criatura),
    Fila("DEJA_DE_ASOMARTE", Criatura),
    Fila("SET_EL_VENTANA_LATERAL", Criatura, kBicho),
    Fila("SET_EL_VENTANA_ABAJO", Criatura, kBicho),
    Fila("PARAPETARSE_LATERAL", Criatura),
    Fila("PON_ANIMSECUENCIA", Criatura, kCadena, Opcion("MANTENER")),
    Fila("DISPARA_MATA", Criatura, kMiembro),
    Fila("SEGUIR_MAPA_INVASION", CriaturaUnaVez, kCadena, kCadena),
    Fila("VIGILA_ZONAPOSACT", Criatura, Si(kNumero, "-1")),
    Fila("TELEPORT", Criatura, kLugar),
    Fila("SET_INVISIBLE", Criatura, Si(kBool, "TRUE")),
    Fila("PONTE_A_ESCANEAR", Criatura),
    Fila("DEJA_DE_ESCANEAR", Criatura),
    Fila("ESCANEA_POR_DEFECTO", Criatura, Si(kBool, "TRUE")),
    Fila("PONTE_EN_MODO_ESPECIAL", Criatura, kCadena, Si(kNumero, "0")),
    Fila("SET_PERCEPCION_INVASION", Criatura),
    Fila("CORTA_ALAMBRADA", Criatura, kBicho),
    Fila("SET_MODO_HUIDA", Criatura),
    Fila("ENGANCHA_POSTE", Criatura, kCadena),
    Fila("BAJA_DE_POSTE", Criatura),
    Fila("SUBE_POSTE", Criatura),
    Fila("PONTE_EN_HABITACULO", Criatura, kBicho, kNumero),
    Fila("TESTEA_SI_CAJABOTELLAS_ESTA_NARCOTIZADA", Criatura, kBicho),
    Fila("ENTRA_EN_HABITACULO", Criatura, kBicho),
    Fila("SAL_DEL_HABITACULO", Criatura),
    Fila("BEBE_LOGICO", Criatura),
    Fila("PON_ANIM_COSTUMBRISTA", Criatura, kNumero, kCadena, Si(kNumero, "1"), Si(kNumero, "1"),
         Si(kCadena, "*"), Si(kNumero, "1"), Si(kNumero, "1"), Si(kCadena, "*"), Si(kCadena, "*")),
    Fila("EMERGER", Criatura),
    Fila("PON_VARIACION_ANDAR", Criatura, kCadena),
    Fila("QUITA_VARIACION_ANDAR", Criatura),
    Fila("SET_CONTROLABLE", Criatura),
    Fila("SET_NO_CONTROLABLE", Criatura),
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
    case IF: return si(condicion, {{t}, Si(kCadena, "NOGOTO"), kSalto, Si(kCadena, "NOELSE"), kSalto});
    case WHILE_DO:
    case WHILE: return si(condicion, {{t}, kSalto});
    case SETVAR: return si(t >= T::Etiqueta, {{t}, {t}});
    case ADDVAR: return si(t == T::Cadena || t == T::Numero || t == T::PosXyzEsc, {{t}, {t}});
    case GLOGVAR:
      return si(t >= T::Etiqueta && t <= T::ListaMiembro && t != T::FlagsReact,
                {{t}, t == T::EstadoLogico ? kPostura : kCadena});
    default: break;
  }
  const auto argumentos = ArgumentosDeFila(FilaDe(orden).argumentos);
  return Lista(argumentos.begin(), argumentos.end());
}
