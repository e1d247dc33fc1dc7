// Makes a scripted ally's activities by their ids. Where the folder is compiled as one unit, this file has to
// come after those that define them.
#include <array>
#include <utility>

#include "Gente/Aliados/ActividadAliado.h"

namespace {

template <size_t... I>
constexpr auto Creadores(std::index_sequence<I...>) {
  return std::array{CreaActividadAliado<static_cast<IdActividadAliado>(I + 1)>...};
}

}  // namespace

std::unique_ptr<ActividadAliado> ActividadAliado::Crea(IdActividadAliado id, ComporAliadoScript& aliado) {
  constexpr auto kCreadores =
      Creadores(std::make_index_sequence<static_cast<size_t>(IdActividadAliado::Disfraz)>());
  return id == IdActividadAliado::Ninguna ? nullptr : kCreadores[static_cast<size_t>(id) - 1](aliado);
}
