// The orders of member scripts: their names, who carries each out, and what it takes.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

struct ArgumentoScript;
enum class TipoScript : int32_t;

enum class OrdenScript : int32_t {
#define ORDEN(nombre, ...) nombre,
#define ORDEN_ESCRITA(nombre, texto, ...) nombre,
#include "Mision/Guiones/OrdenesScript.inc"
#undef ORDEN
#undef ORDEN_ESCRITA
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
