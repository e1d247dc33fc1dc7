// Who is knocked out, and who can't fight at all: masks of Bicho::marcas.
#pragma once

#include "Mundo/Bicho/Marcas.h"

constexpr uint64_t kMarcasSinSentido = kMarcaAtontado | kMarcaAturdido;
constexpr uint64_t kMarcasIndefenso = kMarcasSinSentido | kMarcaAmordazado;
