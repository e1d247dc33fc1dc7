// How much of a thing goes into one place of a backpack, as the global parameters say.
#pragma once

#include <cstdint>
#include <string_view>

#include "Mundo/Bicho/TipoBicho.h"

class Bicho;

// All answer 0 for a kind without such a limit, and for a parameter that the data lack.
int32_t GetMaxFusionables(TipoBicho tipo);
int32_t GetMaxMunicion(TipoBicho arma);
int32_t GetMaxMunicionCargador(const Bicho& cargador);  // the limit of the magazine's weapon

int32_t EnteroGlobal(std::string_view nombre);
