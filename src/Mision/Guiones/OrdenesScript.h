// The orders of member scripts: their names, who carries each out, and what it takes.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

struct ArgumentoScript;
enum class TipoScript : int32_t;

enum class OrdenScript : int32_t {
  GOTO,
  ETIQUETA,
  COMENTARIO,
  IF,
  ELSE,
  ENDIF,
  FOR,
  NEXT,
  WHILE_DO,
  END_WHILE_DO,
  DO,
  WHILE,
  FIN,
  SETVAR,
  ADDVAR,
  GLOGVAR,
  GLOG,
  ACTIVA_FLAGS,
  DESACTIVA_FLAGS,
  BREAKPOINT,
  LANZAR_SCRIPT,
  LANZAR_SCRIPT_NOMBRE,
  SET_ETIQ_RECONTINUAR,
  SET_POS_RECONTINUAR,
  QUITA_POS_RECONTINUAR,
  ACTUALIZAR_POS_RECONTINUAR,
  NOTIFICA_APLICACION,
  LANZA_EVENTO,
  LANZA_WAV_STREAM,
  LANZA_WAV,
  LANZA_WAV_POS,
  LANZA_WAV_BICHO,
  SET_NO_CONTROLABLE_CHUSMA,
  SET_EVENTO_INTERRUPCION,
  ACTIVA_FLAGS_GRUPO,
  ESPERAR_TIEMPO,
  ESPERAR_INFINITO,
  IRAPOS,
  IRAPOSP,
  ENGANCHA_POSICION,
  DISPARA_POS,
  SET_ANGULO,
  PARAPETARSE_ABAJO,
  SET_ESTADO_LOGICO,
  SET_INSTANTANEO_ESTADO_LOGICO,
  USA_RUTA,
  SE_FANTASMA,
  NOSEAS_FANTASMA,
  ASOMA_POR_TRANSFER,
  DEJA_DE_ASOMARTE,
  SET_EL_VENTANA_LATERAL,
  SET_EL_VENTANA_ABAJO,
  PARAPETARSE_LATERAL,
  PON_ANIMSECUENCIA,
  DISPARA_MATA,
  SEGUIR_MAPA_INVASION,
  VIGILA_ZONAPOSACT,
  TELEPORT,
  SET_INVISIBLE,
  PONTE_A_ESCANEAR,
  DEJA_DE_ESCANEAR,
  ESCANEA_POR_DEFECTO,
  PONTE_EN_MODO_ESPECIAL,
  SET_PERCEPCION_INVASION,
  CORTA_ALAMBRADA,
  SET_MODO_HUIDA,
  ENGANCHA_POSTE,
  BAJA_DE_POSTE,
  SUBE_POSTE,
  PONTE_EN_HABITACULO,
  TESTEA_SI_CAJABOTELLAS_ESTA_NARCOTIZADA,
  ENTRA_EN_HABITACULO,
  SAL_DEL_HABITACULO,
  BEBE_LOGICO,
  PON_ANIM_COSTUMBRISTA,
  EMERGER,
  PON_VARIACION_ANDAR,
  QUITA_VARIACION_ANDAR,
  SET_CONTROLABLE,
  SET_NO_CONTROLABLE,
};

enum class CategoriaOrden {
  Marca,           // passed over
  Flujo,           // chooses the next order
  Inmediata,       // carried out by ScriptEnCurso
  Criatura,        // by the behaviour; and again when a script launched on top of it has ended
  CriaturaUnaVez,  // likewise, but not again
};

inline constexpr std::string_view kEtiquetaNula = "_ETIQUETA_NULA_";

std::optional<OrdenScript> BuscaOrdenScript(std::string_view nombre);  // in any letter case
std::string_view NombreOrdenScript(OrdenScript orden);
CategoriaOrden CategoriaDe(OrdenScript orden);

// Who runs scripts. A patrol has orders of its own among them (EntePatrullaGuion.cpp).
enum QuienScript : uint32_t { kSoldado = 0x1, kAliado = 0x2, kEquipo = 0x4 };
bool SabeHacer(QuienScript quien, OrdenScript orden);  // else he passes it over

// What a typed order takes depends on the type of its first argument; none when it has no variant for that.
bool EsOrdenTipada(OrdenScript orden);
std::optional<std::vector<ArgumentoScript>> ArgumentosDe(OrdenScript orden, TipoScript primero);
