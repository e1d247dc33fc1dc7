// The page of the notebook that explains a kind of thing. Those about buttons stand with them, in
// Jugador/Interfaz/ObjetoInventarioTipo.cpp.
#pragma once

#include <string_view>

#include "Mundo/Bicho/TipoBicho.h"

std::string_view BuscaTextoObjeto(TipoBicho tipo);  // empty for what has none
