// Puts a stretch of source pixels over a row, eight at a time, with or without a row of mask bytes.
#pragma once

#include <cstdint>
#include <cstring>
#include <type_traits>

#include "LibreriaGrafica/MascaraGrafica.h"
#include "LibreriaGrafica/Pixel565.h"

// n is 8, 4, 2 or 1; what lies above n pixels is 0.
template <int n>
__m128i LeePixeles(const void* p) {
  if constexpr (n == 8) {
    return _mm_loadu_si128(static_cast<const __m128i*>(p));
  } else {
    uint64_t v = 0;
    std::memcpy(&v, p, n * sizeof(uint16_t));
    return _mm_cvtsi64_si128(static_cast<int64_t>(v));
  }
}

template <int n>
void GuardaPixeles(uint16_t* p, __m128i v) {
  if constexpr (n == 8) {
    _mm_storeu_si128(reinterpret_cast<__m128i*>(p), v);
  } else {
    const int64_t bajos = _mm_cvtsi128_si64(v);
    std::memcpy(p, &bajos, n * sizeof(uint16_t));
  }
}

// Eight values (or n) of 16 bits that don't lie side by side.
template <int n, class F>
__m128i Reune(const F& valor) {
  const auto v = [&](int i) { return static_cast<short>(i < n ? valor(i) : 0); };
  return _mm_set_epi16(v(7), v(6), v(5), v(4), v(3), v(2), v(1), v(0));
}

// Calls paso<8>(i), paso<4>(i), ... until n pixels are done.
template <class Paso>
void PorOchos(int n, const Paso& paso) {
  int i = 0;
  for (; i + 8 <= n; i += 8) paso(std::integral_constant<int, 8>(), i);
  if (n & 4) paso(std::integral_constant<int, 4>(), i), i += 4;
  if (n & 2) paso(std::integral_constant<int, 2>(), i), i += 2;
  if (n & 1) paso(std::integral_constant<int, 1>(), i);
}

// fuente.Toma<n>(i) gives the source pixels i to i + n - 1.
template <class Fuente, class Op>
void MezclaPixeles(uint16_t* destino, int n, const Fuente& fuente, const Op& op) {
  PorOchos(n, [&](auto k, int i) {
    GuardaPixeles<k>(destino + i, op.Ocho(fuente.template Toma<k>(i), LeePixeles<k>(destino + i)));
  });
}

struct Nada {};  // the operation that leaves a pixel as it is

// mascara.Toma<n>(i) gives mask bytes, widened to 16 bits: op where they are visible, opBorde at the edges.
template <class Fuente, class Mascara, class Op, class OpBorde>
void MezclaPixeles(uint16_t* destino, int n, const Fuente& fuente, const Mascara& mascara, const Op& op,
                   const OpBorde& opBorde) {
  PorOchos(n, [&](auto k, int i) {
    const __m128i m = mascara.template Toma<k>(i);
    const __m128i visible = _mm_cmpeq_epi16(m, _mm_set1_epi16(kVisible));
    const __m128i borde = _mm_cmpeq_epi16(m, _mm_set1_epi16(kBorde));
    constexpr bool pintaBorde = !std::is_same_v<OpBorde, Nada>;
    const __m128i pinta = pintaBorde ? _mm_or_si128(visible, borde) : visible;
    if (_mm_movemask_epi8(pinta) == 0) return;

    const __m128i s = fuente.template Toma<k>(i), d = LeePixeles<k>(destino + i);
    __m128i r = _mm_and_si128(visible, op.Ocho(s, d));
    if constexpr (pintaBorde) r = _mm_or_si128(r, _mm_and_si128(borde, opBorde.Ocho(s, d)));
    GuardaPixeles<k>(destino + i, _mm_or_si128(r, _mm_andnot_si128(pinta, d)));
  });
}
