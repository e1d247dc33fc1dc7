// What a character can be ordered to do, and what each such verb takes with it.
#pragma once

#include <cstdint>
#include <string_view>

enum class VerboOrden : int32_t {
#define VERBO(nombre, operandos, sustituye, sale) nombre,
#include "Mundo/Ordenes/VerbosOrden.inc"
#undef VERBO
};
inline constexpr int kNumVerbos = 0
#define VERBO(...) +1
#include "Mundo/Ordenes/VerbosOrden.inc"
#undef VERBO
    ;

// In the order of the alternatives of Operandos (Orden.h).
enum class TipoOperandos : int32_t {
  Ninguno,
  Punto,
  Bicho,
  Dummy,
  Entero,
  SaltoValla,
  DosValores,
  Teclas,
  Borde,
  Trepa,
  TrepaCable,
  TrepaValla,
  DosPuntos,
  DosBichos,
  PasaObjeto,
  ColocaObjeto,
  Fachada,
  Valor,
  DosBichosInventario,
  CopiaObjeto,
  DosBichosPunto,
  TresEnteros,
  Evento,
  PuntoFachada,
};

// When a newly queued order takes the place of the last one in the queue, so that clicks don't pile up.
enum class Sustitucion : uint8_t {
  Nunca,
  Siempre,
  MismoObjetivo,
  MismaPosicion,
  MismoBordeYPosicion,
  MismosPuntos
};

struct DatosVerbo {
  std::string_view nombre;  // "V_VETE_A_PUNTO"
  TipoOperandos operandos;
  Sustitucion sustitucion;
  bool saleDeEstadoFisico;  // the character first leaves a wall, a ladder or the like
};

// Null for a number that is no verb.
const DatosVerbo* BuscaVerbo(VerboOrden verbo);
