// The uniforms and skins that a model may be shown in, by the names that data give them.
#pragma once

#include <cstdint>
#include <string_view>

inline constexpr int32_t kNumAspectos = 51, kSinAspecto = 0;

int32_t IdAspecto(std::string_view nombre);  // in any letter case; kSinAspecto when unknown
std::string_view NombreAspecto(int32_t id);
