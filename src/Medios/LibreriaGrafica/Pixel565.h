// The arithmetic of 5-6-5 pixels: each way to put a source pixel over an old one, for one pixel and for
// eight.
#pragma once

#include <emmintrin.h>

#include <algorithm>
#include <cstdint>

// Red in bits 11 to 15, green in 5 to 10, blue in 0 to 4.
constexpr uint16_t Color565(int r, int g, int b) {
  return static_cast<uint16_t>((r >> 3) << 11 | (g >> 2) << 5 | b >> 3);
}

// A colour of 8 bits a channel, as palettes and palette files hold it.
struct Rgb {
  uint8_t r = 0, g = 0, b = 0;
  bool operator==(const Rgb&) const = default;
};
constexpr uint16_t Color565(Rgb c) { return Color565(c.r, c.g, c.b); }

constexpr int Rojo565(uint16_t p) { return p >> 11; }
constexpr int Verde565(uint16_t p) { return p >> 5 & 0x3F; }
constexpr int Azul565(uint16_t p) { return p & 0x1F; }

// With the low bits clear, so that Color565 gives the pixel again.
constexpr Rgb Rgb565(uint16_t p) {
  return {static_cast<uint8_t>(Rojo565(p) << 3), static_cast<uint8_t>(Verde565(p) << 2),
          static_cast<uint8_t>(Azul565(p) << 3)};
}

// A pixel with its channels so far apart that up to 32 of them can be added. Cierra565 takes the sum after a
// shift to the right has divided it.
constexpr uint32_t kCanalesAbiertos = 0x07E0F81F;
constexpr uint32_t Abre565(uint16_t p) { return (p | static_cast<uint32_t>(p) << 16) & kCanalesAbiertos; }
constexpr uint16_t Cierra565(uint32_t s) {
  s &= kCanalesAbiertos;
  return static_cast<uint16_t>(s | s >> 16);
}

// Each operation takes the source s and the old pixel d. Uno and Ocho give the same bits.
namespace op565 {

struct Copia {
  uint16_t Uno(uint16_t s, uint16_t) const { return s; }
  __m128i Ocho(__m128i s, __m128i) const { return s; }
};

// Half of each, the lowest bits lost.
struct Mitad {
  uint16_t Uno(uint16_t s, uint16_t d) const {
    return static_cast<uint16_t>(((s & 0xF7DE) + (d & 0xF7DE)) >> 1);
  }
  __m128i Ocho(__m128i s, __m128i d) const {
    const __m128i m = _mm_set1_epi16(0x7BEF);
    return _mm_add_epi16(_mm_and_si128(_mm_srli_epi16(s, 1), m), _mm_and_si128(_mm_srli_epi16(d, 1), m));
  }
};

// The exact average of each channel, rounded down.
struct Media {
  uint16_t Uno(uint16_t s, uint16_t d) const {
    return static_cast<uint16_t>((s & d) + (((s ^ d) & 0xF7DE) >> 1));
  }
  __m128i Ocho(__m128i s, __m128i d) const {
    const __m128i m = _mm_set1_epi16(0x7BEF);
    return _mm_add_epi16(_mm_and_si128(s, d), _mm_and_si128(_mm_srli_epi16(_mm_xor_si128(s, d), 1), m));
  }
};

// Saturation works on channels that stand at the top of their 16 bits.
template <class Uno1, class Ocho8>
struct Saturada {
  uint16_t Uno(uint16_t s, uint16_t d) const {
    return static_cast<uint16_t>(Uno1()(Rojo565(d), Rojo565(s), 31) << 11 |
                                 Uno1()(Verde565(d), Verde565(s), 63) << 5 |
                                 Uno1()(Azul565(d), Azul565(s), 31));
  }
  __m128i Ocho(__m128i s, __m128i d) const {
    const __m128i rojo = _mm_set1_epi16(static_cast<short>(0xF800)),
                  verde = _mm_set1_epi16(static_cast<short>(0xFC00));
    const __m128i r = Ocho8()(_mm_and_si128(d, rojo), _mm_and_si128(s, rojo));
    const __m128i g =
        Ocho8()(_mm_and_si128(_mm_slli_epi16(d, 5), verde), _mm_and_si128(_mm_slli_epi16(s, 5), verde));
    const __m128i b = Ocho8()(_mm_slli_epi16(d, 11), _mm_slli_epi16(s, 11));
    return _mm_or_si128(_mm_or_si128(_mm_and_si128(r, rojo), _mm_srli_epi16(_mm_and_si128(g, verde), 5)),
                        _mm_srli_epi16(b, 11));
  }
};

struct SumaCanal {
  int operator()(int d, int s, int maximo) const { return std::min(d + s, maximo); }
};
struct RestaCanal {
  int operator()(int d, int s, int) const { return std::max(d - s, 0); }
};
struct SumaOcho {
  __m128i operator()(__m128i d, __m128i s) const { return _mm_adds_epu16(d, s); }
};
struct RestaOcho {
  __m128i operator()(__m128i d, __m128i s) const { return _mm_subs_epu16(d, s); }
};

using Suma = Saturada<SumaCanal, SumaOcho>;     // d + s, at most the channel's maximum
using Resta = Saturada<RestaCanal, RestaOcho>;  // d - s, at least 0

// nivel parts of 32 of the source, the rest of the old pixel.
struct Nivel {
  int nivel;
  uint16_t Uno(uint16_t s, uint16_t d) const {
    const auto canal = [this](int a, int b) { return (a * nivel + b * (32 - nivel)) >> 5; };
    return static_cast<uint16_t>(canal(Rojo565(s), Rojo565(d)) << 11 | canal(Verde565(s), Verde565(d)) << 5 |
                                 canal(Azul565(s), Azul565(d)));
  }
  __m128i Ocho(__m128i s, __m128i d) const {
    const __m128i n = _mm_set1_epi16(static_cast<short>(nivel));
    const auto canal = [n](__m128i a, __m128i b) {
      return _mm_add_epi16(b, _mm_srai_epi16(_mm_mullo_epi16(_mm_sub_epi16(a, b), n), 5));
    };
    const __m128i m5 = _mm_set1_epi16(0x1F), m6 = _mm_set1_epi16(0x3F);
    const __m128i r = canal(_mm_srli_epi16(s, 11), _mm_srli_epi16(d, 11));
    const __m128i g = canal(_mm_and_si128(_mm_srli_epi16(s, 5), m6), _mm_and_si128(_mm_srli_epi16(d, 5), m6));
    const __m128i b = canal(_mm_and_si128(s, m5), _mm_and_si128(d, m5));
    return _mm_or_si128(_mm_or_si128(_mm_slli_epi16(r, 11), _mm_slli_epi16(g, 5)), b);
  }
};

}  // namespace op565

// n pixels of a row, each from its own source pixel.
template <class Op>
void MezclaFila(uint16_t* destino, const uint16_t* fuente, int n, const Op& op) {
  int i = 0;
  for (; i + 8 <= n; i += 8) {
    auto* d = reinterpret_cast<__m128i*>(destino + i);
    const __m128i s = _mm_loadu_si128(reinterpret_cast<const __m128i*>(fuente + i));
    _mm_storeu_si128(d, op.Ocho(s, _mm_loadu_si128(d)));
  }
  for (; i < n; ++i) destino[i] = op.Uno(fuente[i], destino[i]);
}

// n pixels of a row, all from one colour.
template <class Op>
void MezclaColor(uint16_t* destino, uint16_t color, int n, const Op& op) {
  const __m128i s = _mm_set1_epi16(static_cast<short>(color));
  int i = 0;
  for (; i + 8 <= n; i += 8) {
    auto* d = reinterpret_cast<__m128i*>(destino + i);
    _mm_storeu_si128(d, op.Ocho(s, _mm_loadu_si128(d)));
  }
  for (; i < n; ++i) destino[i] = op.Uno(color, destino[i]);
}
