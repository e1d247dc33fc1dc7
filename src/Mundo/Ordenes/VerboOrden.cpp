#include "Mundo/Ordenes/VerboOrden.h"

#include <array>

static constexpr auto kVerbos = std::to_array<DatosVerbo>({
#define VERBO(nombre, operandos, sustituye, sale) \
  {"V_" #nombre, TipoOperandos::operandos, Sustitucion::sustituye, sale},
#include "Mundo/Ordenes/VerbosOrden.inc"
#undef VERBO
});

const DatosVerbo* BuscaVerbo(VerboOrden verbo) {
  const auto i = static_cast<uint32_t>(verbo);
  return i < kVerbos.size() ? &kVerbos[i] : nullptr;
}
