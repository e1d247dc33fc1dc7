// Puts a stretch of source pixels over a row, eight at a time, with or without a row of mask bytes.
#pragma once

#include <cstdint>
#include <cstring>
#include <type_traits>

#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

// n is 8, 4, 2 or 1. What lies above n pixels is anything.
template <int n>
__m128i LeePixeles(const void* p) {
  if constexpr (n == 8) {
    return _mm_loadu_si128(static_cast<const __m128i*>(p));
  } else {
    std::conditional_t<n == 4, uint64_t, std::conditional_t<n == 2, uint32_t, uint16_t>> v;
    std::memcpy(&v, p, sizeof v);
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

// Eight values of 16 bits (or n of them) that don't lie side by side.
template <int n, class F>
[[gnu::always_inline]] inline __m128i Reune(const F& valor) {
  const auto v = [&](int i) { return static_cast<short>(i < n ? valor(i) : 0); };
  return _mm_set_epi16(v(7), v(6), v(5), v(4), v(3), v(2), v(1), v(0));
}

// Replaces n pixels by what nuevos<k>(i) makes of the k pixels from i on, with k as large as possible. The
// last block may overlap the one before it: it is made first, from the old pixels, and stored last.
template <class Nuevos>
[[gnu::always_inline]] inline void PorBloques(uint16_t* destino, int n, const Nuevos& nuevos) {
  constexpr std::integral_constant<int, 8> ocho;
  constexpr std::integral_constant<int, 4> cuatro;
  constexpr std::integral_constant<int, 2> dos;
  if (n >= 8) {
    const __m128i ultimos = nuevos(ocho, n - 8);
    for (int i = 0; i < n - 8; i += 8) GuardaPixeles<8>(destino + i, nuevos(ocho, i));
    GuardaPixeles<8>(destino + n - 8, ultimos);
  } else if (n >= 4) {
    const __m128i ultimos = nuevos(cuatro, n - 4);
    GuardaPixeles<4>(destino, nuevos(cuatro, 0));
    GuardaPixeles<4>(destino + n - 4, ultimos);
  } else if (n >= 2) {
    const __m128i ultimos = nuevos(dos, n - 2);
    GuardaPixeles<2>(destino, nuevos(dos, 0));
    GuardaPixeles<2>(destino + n - 2, ultimos);
  } else if (n == 1) {
    GuardaPixeles<1>(destino, nuevos(std::integral_constant<int, 1>(), 0));
  }
}

// fuente.Toma<k>(i) gives the source pixels i to i + k - 1.
template <class Fuente, class Op>
void MezclaPixeles(uint16_t* destino, int n, const Fuente& fuente, const Op& op) {
  const auto nuevos = [&](auto k, int i) __attribute__((always_inline)) {
    const __m128i s = fuente.template Toma<k>(i);
    return op.Ocho(s, LeePixeles<k>(destino + i));
  };
  PorBloques(destino, n, nuevos);
}

struct Nada {};  // the operation that leaves a pixel as it is

// mascara.Toma<k>(i) gives mask bytes, widened to 16 bits: op where they are visible, opBorde at the edges.
template <class Fuente, class Mascara, class Op, class OpBorde>
void MezclaPixeles(uint16_t* destino, int n, const Fuente& fuente, const Mascara& mascara, const Op& op,
                   const OpBorde& opBorde) {
  const auto nuevos = [&](auto k, int i) __attribute__((always_inline)) {
    const __m128i m = mascara.template Toma<k>(i), d = LeePixeles<k>(destino + i);
    const __m128i visible = _mm_cmpeq_epi16(m, _mm_set1_epi16(kVisible));
    const __m128i borde = _mm_cmpeq_epi16(m, _mm_set1_epi16(kBorde));
    constexpr bool pintaBorde = !std::is_same_v<OpBorde, Nada>;
    const __m128i pinta = pintaBorde ? _mm_or_si128(visible, borde) : visible;
    if (_mm_movemask_epi8(pinta) == 0) return d;

    const __m128i s = fuente.template Toma<k>(i);
    __m128i r = _mm_and_si128(visible, op.Ocho(s, d));
    if constexpr (pintaBorde) r = _mm_or_si128(r, _mm_and_si128(borde, opBorde.Ocho(s, d)));
    return _mm_or_si128(r, _mm_andnot_si128(pinta, d));
  };
  PorBloques(destino, n, nuevos);
}
