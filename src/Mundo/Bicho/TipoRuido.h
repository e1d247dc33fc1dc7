// The kinds of noise that creatures hear.
#pragma once

#include "Base/utils/Tipos.h"

// Spelled as in the data; saved games and messages hold the four letters. A sound may bear the same name.
enum class TipoRuido : uint32_t {
  Ninguno,
#define RUIDO(letras, ...) letras = Id4(#letras),
#include "Mundo/Bicho/TiposRuido.inc"
#undef RUIDO
};

// What the data name, which may be a kind that there isn't: it is never heard.
constexpr TipoRuido RuidoDe(std::string_view letras) { return TipoRuido{Id4(letras)}; }
