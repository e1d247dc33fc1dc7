// What an entity is: the kind code that its behaviour gives it, tested everywhere and named in mission data.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

// Spelled as in the data, where "TPB_" stands before each name.
enum class TipoBicho : int32_t {
#define TIPO(nombre) nombre,
#include "Mundo/Bicho/TiposBicho.inc"
#undef TIPO
};
inline constexpr int kNumTiposBicho = 0
#define TIPO(nombre) +1
#include "Mundo/Bicho/TiposBicho.inc"
#undef TIPO
    ;

// "TPB_VENTANA" and so on; empty for a code that has none.
std::string_view NombreTipoBicho(TipoBicho tipo);
std::string_view NombreCorto(TipoBicho tipo);                          // "VENTANA"
std::optional<TipoBicho> TipoBichoPorNombre(std::string_view nombre);  // in any letter case

constexpr bool EsSoldado(TipoBicho tipo) {
  return tipo == TipoBicho::SOLDADO || tipo == TipoBicho::PATRULLERO;
}
