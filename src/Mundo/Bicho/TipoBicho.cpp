#include "Mundo/Bicho/TipoBicho.h"

#include <array>

#include "Base/utils/Tipos.h"

static constexpr auto kNombres = std::to_array<std::string_view>({
#define TIPO(nombre) "TPB_" #nombre,
#include "Mundo/Bicho/TiposBicho.inc"
#undef TIPO
});

std::string_view NombreTipoBicho(TipoBicho tipo) {
  const auto i = static_cast<uint32_t>(tipo);
  return i < kNombres.size() ? kNombres[i] : std::string_view();
}

std::string_view NombreCorto(TipoBicho tipo) {
  const std::string_view nombre = NombreTipoBicho(tipo);
  return nombre.substr(nombre.find('_') + 1);
}

std::optional<TipoBicho> TipoBichoPorNombre(std::string_view nombre) {
  for (size_t i = 0; i < kNombres.size(); ++i)
    if (IgualSinCaja(kNombres[i], nombre)) return static_cast<TipoBicho>(i);
  return {};
}
