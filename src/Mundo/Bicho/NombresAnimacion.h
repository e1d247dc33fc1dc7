// The animation states that anything can show: data call them "ANDAR", code calls them ANIM_ANDAR.
#pragma once

#include <cstdint>
#include <string_view>

using IdAnimacion = int32_t;

enum : IdAnimacion {
#define ESTADO(nombre) ANIM_##nombre,
#include "Mundo/Bicho/NombresAnimacion.inc"
#undef ESTADO
  kNumAnimaciones
};
inline constexpr IdAnimacion kSinAnimacion = -1;

constexpr bool EsAnimacion(IdAnimacion id) { return id >= 0 && id < kNumAnimaciones; }

IdAnimacion IndiceAnimacion(std::string_view nombre);  // in any letter case; kSinAnimacion when unknown
std::string_view NombreAnimacion(IdAnimacion id);      // empty for a number that is no state

// What a body, a box or a rider shows while its carrier shows this; kSinAnimacion when that doesn't matter.
IdAnimacion AnimacionPareja(IdAnimacion delPortador);
