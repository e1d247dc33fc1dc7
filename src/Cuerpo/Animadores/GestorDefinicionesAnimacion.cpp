#include "Cuerpo/Animadores/GestorDefinicionesAnimacion.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"

const DefinicionAnimacion* GestorDefinicionesAnimacion::Obtener(const RepresentacionAnimacion& representacion,
                                                                const ElementoNotacion& elemento,
                                                                std::string_view macro) {
  const IdAnimacion estado = IndiceAnimacion(elemento.GetNombre32("SEC"));
  if (estado == kSinAnimacion) return nullptr;
  const auto lee = [&] { return &definiciones.emplace_back(estado, elemento, representacion); };
  if (macro.empty()) return lee();

  std::string nombre(macro);
  std::ranges::transform(nombre, nombre.begin(), Mayuscula);
  const DefinicionAnimacion*& compartida = deMacros[{nombre, estado}];
  if (!compartida) compartida = lee();
  return compartida;
}
