// The topics of the notebook that explain a thing or a button.
#pragma once

#include <cstdint>
#include <string_view>

#include "Mundo/Bicho/TipoBicho.h"

// Empty for what has none.
std::string_view BuscaTextoObjeto(TipoBicho tipo);
std::string_view BuscaTextoBoton(int32_t codigo);  // the code that the panel shows it by
