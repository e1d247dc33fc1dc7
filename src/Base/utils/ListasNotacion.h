// Walks the items of a list in the bracketed notation.
#pragma once

#include <ranges>

#include "Base/utils/ElementoNotacion.h"

// The items of a list; none of one that is absent.
inline auto Elementos(const ElementoNotacion* lista) {
  return std::views::iota(0, lista ? lista->NumHijos() : 0) |
         std::views::transform(
             [lista](int i) -> const ElementoNotacion& { return *lista->GetHijoPorIndice(i); });
}
