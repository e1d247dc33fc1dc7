// The routines that put picture rows on the screen: one template over row format, step, mask and draw mode,
// and the table of its instances.
#pragma once

#include <algorithm>
#include <array>
#include <utility>

#include "LibreriaGrafica/GraficoTramos.h"
#include "LibreriaGrafica/MezclaPixeles.h"

namespace filas {

// --- What a draw mode does
// ---------------------------------------------------------------------------------------

struct NivelDeMedia {
  op565::Nivel nivel;
  __m128i Ocho(__m128i s, __m128i d) const { return nivel.Ocho(op565::Media().Ocho(s, d), d); }
};

template <unsigned modo, class Formato, bool conMascara>
auto OpLlena(int nivel) {
  if constexpr (modo <= 1) {
    return op565::Copia();
  } else if constexpr (modo == 2) {
    return op565::Resta();
  } else if constexpr (modo == 4 && Formato::kMediaExacta && !conMascara) {
    return op565::Media();
  } else if constexpr (modo <= 4) {
    return op565::Mitad();
  } else if constexpr (modo == 5) {
    return op565::Suma();
  } else {
    return op565::Nivel{nivel};
  }
}

template <unsigned modo, class Formato, bool conMascara>
auto OpBorde(int nivel) {
  if constexpr (modo <= 1) {
    return op565::Mitad();
  } else if constexpr (modo == 6) {
    return NivelDeMedia{{nivel}};
  } else {
    return OpLlena<modo, Formato, conMascara>(nivel);
  }
}

// Under an edge of the mask. There, scaled pictures with a palette leave out what is half transparent
// already.
template <unsigned modo, ClaseTramo clase, class Formato, bool escalada, class Op>
auto OpBajoBorde(const Op& op) {
  constexpr bool yaMedia = modo == 3 || modo == 4 || (modo == 1 && clase == ClaseTramo::Borde);
  if constexpr (yaMedia && escalada && sizeof(typename Formato::Pixel) == 1) {
    return Nada();
  } else if constexpr (modo == 1) {
    return op565::Mitad();
  } else {
    return op;
  }
}

// --- From which column a pixel comes
// -----------------------------------------------------------------------------

// Each step knows how many destination pixels lie before a source column, and for the pixels from k on, the
// first source column and the columns after that.
struct UnoAUno {
  static constexpr bool kSeguido = true, kEscalado = false;
  explicit UnoAUno(const TrozoFila& t) : x(t.x), cuenta(t.cuenta) {}
  int PixelesAntesDe(int columna) const { return std::min(columna - x, cuenta); }
  int Columna(int k) const { return x + k; }
  auto Columnas(int, int) const {
    return [](int i) { return i; };
  }
  int Destino(int k, int) const { return k; }

  int x, cuenta;
};

// Right to left on the screen.
struct Espejo : UnoAUno {
  static constexpr bool kSeguido = false;
  using UnoAUno::UnoAUno;
  auto Columnas(int k, int hasta) const {
    return [ultima = hasta - k - 1](int i) { return ultima - i; };
  }
  int Destino(int, int hasta) const { return cuenta - hasta; }
};

struct Escalado {
  static constexpr bool kSeguido = false, kEscalado = true;
  explicit Escalado(const TrozoFila& t)
      : u(static_cast<uint32_t>(t.x)), paso(static_cast<uint32_t>(t.paso)), cuenta(t.cuenta) {}
  int PixelesAntesDe(int columna) const {
    const uint32_t fin = static_cast<uint32_t>(columna) << 16;
    return fin <= u ? 0 : static_cast<int>(std::min((fin - u - 1) / paso + 1, static_cast<uint32_t>(cuenta)));
  }
  int Columna(int k) const { return static_cast<int>((u + static_cast<uint32_t>(k) * paso) >> 16); }
  auto Columnas(int k, int) const {
    return [f = (u + static_cast<uint32_t>(k) * paso) & 0xFFFF, p = paso](int i) {
      return static_cast<int>((f + static_cast<uint32_t>(i) * p) >> 16);
    };
  }
  int Destino(int k, int) const { return k; }

  uint32_t u, paso;  // 16.16
  int cuenta;
};

// --- One row
// -----------------------------------------------------------------------------------------------------

template <class Pixel, bool seguido, class Columnas>
struct FuentePixeles {
  const uint8_t* pixeles;
  const uint16_t* colores;
  Columnas columna;

  template <int n>
  __m128i Toma(int i) const {
    if constexpr (sizeof(Pixel) == 1) {
      return Reune<n>([&](int k) { return colores[pixeles[columna(i + k)]]; });
    } else if constexpr (seguido) {
      return LeePixeles<n>(pixeles + 2 * i);
    } else {
      return Reune<n>([&](int k) {
        uint16_t p;
        std::memcpy(&p, pixeles + 2 * columna(i + k), sizeof p);
        return p;
      });
    }
  }
};

template <bool seguido, class Columnas>
struct FuenteMascara {
  const uint8_t* bytes;
  Columnas columna;

  template <int n>
  __m128i Toma(int i) const {
    if constexpr (seguido) {
      uint64_t v = 0;
      std::memcpy(&v, bytes + i, n);
      return _mm_unpacklo_epi8(_mm_cvtsi64_si128(static_cast<int64_t>(v)), _mm_setzero_si128());
    } else {
      return Reune<n>([&](int k) { return bytes[columna(i + k)]; });
    }
  }
};

template <class Formato, class Paso, bool conMascara, unsigned modo, ClaseTramo clase, class Lector>
void PintaTramo(const TrozoFila& t, const Paso& paso, const Lector& tramo, int desde, int hasta) {
  using Pixel = typename Formato::Pixel;
  const int columna = paso.Columna(desde), n = hasta - desde;
  uint16_t* const destino = t.destino + paso.Destino(desde, hasta);
  const auto columnas = paso.Columnas(desde, hasta);
  const FuentePixeles<Pixel, Paso::kSeguido, decltype(columnas)> fuente{
      tramo.Pixeles() + (columna - tramo.Desde()) * sizeof(Pixel), t.colores, columnas};

  const auto op = [&] {
    if constexpr (clase == ClaseTramo::Lleno)
      return OpLlena<modo, Formato, conMascara>(t.nivel);
    else
      return OpBorde<modo, Formato, conMascara>(t.nivel);
  }();
  if constexpr (conMascara) {
    const FuenteMascara<Paso::kSeguido, decltype(columnas)> mascara{t.mascara + (columna - paso.Columna(0)),
                                                                    columnas};
    MezclaPixeles(destino, n, fuente, mascara, op, OpBajoBorde<modo, clase, Formato, Paso::kEscalado>(op));
  } else {
    MezclaPixeles(destino, n, fuente, op);
  }
}

template <class Formato, class Paso, bool conMascara, unsigned modo>
void PintaFila(const Grafico& grafico, const TrozoFila& t) {
  const Paso paso(t);
  const int fin = paso.PixelesAntesDe(grafico.Ancho());
  if (fin <= 0) return;
  if (sizeof(typename Formato::Pixel) == 1 && !t.colores) return;
  auto tramo = Formato::Abre(grafico, t.fila);
  while (tramo.Fin() <= paso.Columna(0)) tramo.Sigue();
  for (int hecho = 0;; tramo.Sigue()) {
    const int hasta = std::min(paso.PixelesAntesDe(tramo.Fin()), fin);
    if (hasta > hecho) {
      if (tramo.Clase() == ClaseTramo::Lleno)
        PintaTramo<Formato, Paso, conMascara, modo, ClaseTramo::Lleno>(t, paso, tramo, hecho, hasta);
      else if (tramo.Clase() == ClaseTramo::Borde)
        PintaTramo<Formato, Paso, conMascara, modo, ClaseTramo::Borde>(t, paso, tramo, hecho, hasta);
      hecho = hasta;
    }
    if (hecho >= fin) return;
  }
}

// --- The table
// ---------------------------------------------------------------------------------------------------

template <class Formato, unsigned modo, bool escalada, bool conMascara>
constexpr RutinaFila Rutina() {
  if constexpr (modo > Formato::kUltimoModo) {
    return nullptr;
  } else if constexpr (modo == 0) {
    return Formato::kEspejo && !escalada && !conMascara ? PintaFila<Formato, Espejo, false, 0> : nullptr;
  } else {
    // Modes 3 and 4 only differ in one format; the others share one routine.
    constexpr unsigned m = modo == 4 && !(Formato::kMediaExacta && !conMascara) ? 3 : modo;
    return PintaFila<Formato, std::conditional_t<escalada, Escalado, UnoAUno>, conMascara, m>;
  }
}

constexpr unsigned kModos = 7;

// Rows of kModos routines: plain, scaled, masked, scaled and masked.
template <class Formato>
constexpr auto kTabla = []<size_t... i>(std::index_sequence<i...>) {
  return std::array{Rutina<Formato, i % kModos, i / kModos % 2 != 0, i / kModos / 2 != 0>()...};
}
(std::make_index_sequence<4 * kModos>());

template <class Formato>
RutinaFila GetRutina(unsigned modo, bool escalada, bool conMascara) {
  modo &= 15;
  return modo < kModos ? kTabla<Formato>[modo + kModos * (escalada + 2 * conMascara)] : nullptr;
}

}  // namespace filas
