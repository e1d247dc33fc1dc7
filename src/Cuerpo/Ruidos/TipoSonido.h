// The kinds of sound that the player hears from a mission.
#pragma once

#include "Mundo/Bicho/TipoRuido.h"

// Spelled as in the data; saved games hold the four letters, as do the names of the samples.
enum class TipoSonido : uint32_t {
  Ninguno,
#define SONIDO(letras, ...) letras = Id4(#letras),
#include "Cuerpo/Ruidos/TiposSonido.inc"
#undef SONIDO
};

// What the data name, which may be a kind that there isn't: it is never heard.
constexpr TipoSonido SonidoDe(std::string_view letras) { return TipoSonido{Id4(letras)}; }
// A noise and a sound may bear the same name.
constexpr TipoSonido SonidoDe(TipoRuido ruido) { return TipoSonido{static_cast<uint32_t>(ruido)}; }
constexpr TipoRuido RuidoDe(TipoSonido sonido) { return TipoRuido{static_cast<uint32_t>(sonido)}; }
constexpr uint32_t MuestraDe(TipoSonido tipo) { return static_cast<uint32_t>(tipo); }

// Some kinds are one sound in several variants, whose names end in digits that follow each other.
constexpr TipoSonido Variante(TipoSonido primero, uint32_t cual) {
  return TipoSonido{MuestraDe(primero) + cual};
}
