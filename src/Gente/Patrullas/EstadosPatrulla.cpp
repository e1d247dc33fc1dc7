#include "Gente/Patrullas/EstadosPatrulla.h"

#include <algorithm>
#include <array>

#include "Mundo/Bicho/Marcas.h"

namespace {

using Fila = FilaEstadoPatrulla;

constexpr uint32_t kIntocables = 0, kAtentos = kRasgoBlanco | kRasgoAcuchillable,
                   kConfiados = kAtentos | kRasgoDistraible;

constexpr auto kEstados = [] {
  using enum Fila::Opcion;
  using enum MiradaPatrulla;
  return std::to_array<Fila>({
#define ESTADO(numero, nombre, lider, tropa, codigo, espera, opciones) \
  {EstadoPatrulla::nombre, lider, tropa, codigo, Fila::Espera::espera, opciones},
#include "Gente/Patrullas/EstadosPatrulla.inc"
#undef ESTADO
  });
}();
static_assert(std::ranges::is_sorted(kEstados, {}, &Fila::estado));

}  // namespace

const FilaEstadoPatrulla* BuscaEstado(EstadoPatrulla estado) {
  const auto fila = std::ranges::lower_bound(kEstados, estado, {}, &Fila::estado);
  return fila != kEstados.end() && fila->estado == estado ? &*fila : nullptr;
}
