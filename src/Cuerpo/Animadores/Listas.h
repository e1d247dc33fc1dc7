// Walks over the lists of animation files, most of which may be missing.
#pragma once

#include <string_view>
#include <vector>

#include "Base/utils/ElementoNotacion.h"

// None of them is null.
inline std::vector<const ElementoNotacion*> ElementosDe(const ElementoNotacion* lista) {
  std::vector<const ElementoNotacion*> elementos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) elementos.push_back(lista->GetHijoPorIndice(i));
  return elementos;
}

inline std::vector<const ElementoNotacion*> ElementosDe(const ElementoNotacion& e, std::string_view clave) {
  return ElementosDe(e.GetHijo(clave));
}
