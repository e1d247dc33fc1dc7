// Owns the animation definitions of a mission, and shares those that come from a macro among all who use it.
#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "Cuerpo/Animadores/DefinicionAnimacion.h"

class GestorDefinicionesAnimacion {
 public:
  // The macro's name is empty for an element that stands in the file itself. Whoever uses a macro first
  // defines its states for all. Null when the element names no state.
  const DefinicionAnimacion* Obtener(const RepresentacionAnimacion& representacion,
                                     const ElementoNotacion& elemento, std::string_view macro);

 private:
  std::deque<DefinicionAnimacion> definiciones;
  std::map<std::pair<std::string, IdAnimacion>, const DefinicionAnimacion*> deMacros;  // names in upper case
};
