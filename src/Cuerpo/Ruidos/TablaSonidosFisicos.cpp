#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"

#include <algorithm>
#include <array>

namespace {

constexpr bool kRepetible = true, kDeUnoEnUno = false;

constexpr auto kTabla = [] {
  auto tabla = std::to_array<TipoSonidoFisico>({
#define SONIDO(letras, repetible, intervalo) {TipoSonido::letras, repetible, intervalo},
#include "Cuerpo/Ruidos/TiposSonido.inc"
#undef SONIDO
  });
  std::ranges::sort(tabla, {}, &TipoSonidoFisico::tipo);
  return tabla;
}();

}  // namespace

const TipoSonidoFisico* BuscaTipoSonido(TipoSonido tipo) {
  const auto fila = std::ranges::lower_bound(kTabla, tipo, {}, &TipoSonidoFisico::tipo);
  return fila != kTabla.end() && fila->tipo == tipo ? &*fila : nullptr;
}
