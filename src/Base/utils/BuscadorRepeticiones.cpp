/*
 * Finds earlier occurrences of the bytes at a place through two hash tables, over four and over
 * three bytes, that hold the last place noted in each slot. Apunta notes a place in both and links
 * it in anterior to the one before. Busca does the same, then follows the links backwards and
 * keeps the longest match.
 */
#include "Base/utils/BuscadorRepeticiones.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace {

// Three bytes from farther away cost more than they save.
constexpr uint32_t kMaxDistanciaTres = 4096;

template <class T>
T Carga(const uint8_t* p) {
  static_assert(std::endian::native == std::endian::little);
  T valor;
  std::memcpy(&valor, p, sizeof valor);
  return valor;
}

// The lowest differing bit divided by 8 is the first differing byte. Up to seven bytes past maxima
// may be read, hence the min.
uint32_t Iguales(const uint8_t* a, const uint8_t* b, uint32_t maxima) {
  for (uint32_t n = 0; n < maxima; n += 8)
    if (const uint64_t distintos = Carga<uint64_t>(a + n) ^ Carga<uint64_t>(b + n))
      return std::min(maxima, n + static_cast<uint32_t>(std::countr_zero(distintos)) / 8);
  return maxima;
}

}  // namespace

BuscadorRepeticiones::Candidatos BuscadorRepeticiones::Apunta(const uint8_t* p, uint32_t donde) {
  constexpr uint32_t kMezcla = 0x9E3779B1;
  const uint32_t bytes = Carga<uint32_t>(p);
  uint32_t& cuatro = ultimosCuatro[bytes * kMezcla >> (32 - kBitsCuatro)];
  uint32_t& tres = ultimosTres[(bytes << 8) * kMezcla >> (32 - kBitsTres)];
  const Candidatos c{donde - cuatro, donde - tres};
  cuatro = tres = donde;
  anterior[donde % kHistoria] = static_cast<uint16_t>(c.cuatro <= kMaxDistancia ? c.cuatro : 0);
  return c;
}

// Whatever the tables say, only bytes that were compared count: places never noted, or forgotten, do no harm.
Repeticion BuscadorRepeticiones::Busca(const uint8_t* p, uint32_t donde, uint32_t maxima, uint32_t minima,
                                       int intentos) {
  if (maxima < 4) return {};
  const Candidatos c = Apunta(p, donde);
  const uint32_t bytes = Carga<uint32_t>(p);
  Repeticion mejor{std::max(minima, 3u), 0};
  // The shift drops the fourth byte. A distance of 0 wraps around in c.tres - 1 and fails the
  // test.
  if (minima < 3 && c.tres - 1 < kMaxDistanciaTres && Carga<uint32_t>(p - c.tres) << 8 == bytes << 8)
    mejor.distancia = c.tres;

  uint32_t distancia = c.cuatro;
  while (distancia - 1 < kMaxDistancia && mejor.longitud < maxima) {
    const uint8_t* antes = p - distancia;
    // The four bytes ending just past the best length come first: a place that differs there can't
    // give a longer match.
    if (Carga<uint32_t>(antes + mejor.longitud - 3) == Carga<uint32_t>(p + mejor.longitud - 3) &&
        Carga<uint32_t>(antes) == bytes) {
      const uint32_t n = Iguales(p, antes, maxima);
      if (n > mejor.longitud) mejor = {n, distancia};
    }
    const uint32_t paso = anterior[(donde - distancia) % kHistoria];
    if (paso == 0 || --intentos == 0) break;
    distancia += paso;
  }
  return mejor.distancia ? mejor : Repeticion{};
}
