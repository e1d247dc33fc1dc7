// The routines that put picture rows on the screen: one template over row format, step, mask and draw mode,
// and the table of its instances.
#pragma once

#include <algorithm>
#include <array>
#include <utility>

#include "Medios/LibreriaGrafica/GraficoTramos.h"
#include "Medios/LibreriaGrafica/MezclaPixeles.h"

namespace filas {

struct NivelDeMedia {
  op565::Nivel nivel;
  __m128i Ocho(__m128i s, __m128i d) const { return nivel.Ocho(op565::Media().Ocho(s, d), d); }
};

// What a draw mode does to the pixels of a run.
template <unsigned modo, ClaseTramo clase, class Formato, bool conMascara>
auto Operacion(int nivel) {
  constexpr bool borde = clase == ClaseTramo::Borde;
  if constexpr (modo == kReflejado || modo == kSolido) {
    return std::conditional_t<borde, op565::Mitad, op565::Copia>();
  } else if constexpr (modo == kResta) {
    return op565::Resta();
  } else if constexpr (modo == kMitadJusta && Formato::kMediaExacta && !conMascara) {
    return op565::Media();
  } else if constexpr (modo == kMitad || modo == kMitadJusta) {
    return op565::Mitad();
  } else if constexpr (modo == kSuma) {
    return op565::Suma();
  } else {
    return std::conditional_t<borde, NivelDeMedia, op565::Nivel>{nivel};
  }
}

// Under an edge of the mask, where scaled pictures with a palette leave out what is half transparent already.
template <unsigned modo, ClaseTramo clase, class Formato, bool escalada, class Op>
auto OpBajoBorde(const Op& op) {
  constexpr bool yaMedia =
      modo == kMitad || modo == kMitadJusta || (modo == kSolido && clase == ClaseTramo::Borde);
  if constexpr (yaMedia && escalada && sizeof(typename Formato::Pixel) == 1) {
    return Nada();
  } else if constexpr (modo == kSolido) {
    return op565::Mitad();
  } else {
    return op;
  }
}

// From which source column a pixel comes. Columns count from the first one drawn.
//
// Hasta(c) is the number of pixels that come from before column c, Desde(k) the column of pixel k.
// Columnas(k, n)(i)(j) is the column of pixel k + i + j of a stretch of n, less Desde(k): in two steps, so
// that what all pixels of a block share is worked out once.

struct UnoAUno {
  static constexpr bool kSeguido = true, kEscalado = false;
  explicit UnoAUno(const TrozoFila& t) : primera(t.x) {}
  int Hasta(int columna) const { return columna; }
  int Desde(int k) const { return k; }
  auto Columnas(int, int) const {
    return [](int i) { return [i](int j) { return static_cast<size_t>(i) + j; }; };
  }

  int primera;
};

// Right to left on the screen.
struct Espejo : UnoAUno {
  static constexpr bool kSeguido = false;
  using UnoAUno::UnoAUno;
  auto Columnas(int, int n) const {
    return [n](int i) { return [ultima = static_cast<size_t>(n - 1 - i)](int j) { return ultima - j; }; };
  }
};

struct Escalado {
  static constexpr bool kSeguido = false, kEscalado = true;
  explicit Escalado(const TrozoFila& t)
      : primera(static_cast<int>(static_cast<uint32_t>(t.x) >> 16)),
        u(t.x & 0xFFFF),
        paso(static_cast<uint32_t>(t.paso)) {}
  int Hasta(int columna) const {
    return columna <= 0 ? 0 : static_cast<int>(((static_cast<uint32_t>(columna) << 16) - u - 1) / paso + 1);
  }
  int Desde(int k) const { return static_cast<int>((u + static_cast<uint32_t>(k) * paso) >> 16); }
  auto Columnas(int k, int) const {
    return [f = (u + static_cast<uint32_t>(k) * paso) & 0xFFFF, p = paso](int i) {
      return [v = f + static_cast<uint32_t>(i) * p, p](int j) -> size_t {
        return (v + static_cast<uint32_t>(j) * p) >> 16;
      };
    };
  }

  int primera;
  uint32_t u, paso;  // 16.16
};

// A row format has a Pixel, walks a row's runs with Recorre, and says what is special about its drawing: its
// last mode, whether it can be mirrored, and whether kMitadJusta rounds only once where there is no mask.

constexpr std::integral_constant<ClaseTramo, ClaseTramo::Borde> kBordeTramo;
constexpr std::integral_constant<ClaseTramo, ClaseTramo::Lleno> kLleno;

template <class G>
struct FormatoTramos {
  using Pixel = std::remove_cvref_t<decltype(*std::declval<G>().Pixeles({}))>;

  // Calls tramo(clase, desde, fin, pixeles) for one run after the other from a column on, until it answers
  // false. The class is a constant of its own type, so that each gets its own code.
  template <class F>
  [[gnu::always_inline]] static void Recorre(const Grafico& grafico, int fila, int columna, const F& tramo) {
    const G& g = static_cast<const G&>(grafico);
    for (const TramoFila& t : g.Fila(fila)) {
      const int desde = static_cast<int>(t.desde) - columna, fin = static_cast<int>(t.fin) - columna;
      if (fin <= 0) continue;
      const int salta = std::max(-desde, 0);
      const Pixel* const pixeles = g.Pixeles(t) + salta;
      if (!(t.esBorde ? tramo(kBordeTramo, desde + salta, fin, pixeles)
                      : tramo(kLleno, desde + salta, fin, pixeles)))
        return;
    }
  }
};

template <class Pixel, bool seguido, class Columnas>
struct FuentePixeles {
  const Pixel* pixeles;
  const uint16_t* colores;
  Columnas columnas;

  template <int n>
  [[gnu::always_inline]] __m128i Toma(int i) const {
    if constexpr (sizeof(Pixel) == 2 && seguido) return LeePixeles<n>(pixeles + i);
    return Reune<n>([&, columna = columnas(i)](int j) {
      const Pixel p = pixeles[columna(j)];
      return sizeof(Pixel) == 1 ? colores[p] : p;
    });
  }
};

template <bool seguido, class Columnas>
struct FuenteMascara {
  const uint8_t* bytes;
  Columnas columnas;

  template <int n>
  [[gnu::always_inline]] __m128i Toma(int i) const {
    if constexpr (seguido) {
      uint64_t v = 0;
      std::memcpy(&v, bytes + i, n);
      return _mm_unpacklo_epi8(_mm_cvtsi64_si128(static_cast<int64_t>(v)), _mm_setzero_si128());
    } else {
      return Reune<n>([&, columna = columnas(i)](int j) { return bytes[columna(j)]; });
    }
  }
};

// An example: somebody's picture, a GraficoRLE, half transparent and behind scenery. AreaDibujo asks it for
// GetRutinaFila(kMitad, false, true), and gets PintaFila<Formato, UnoAUno, true, kMitad>. The screen's edge
// cuts two columns off, so t.x is 2, and Recorre gives a run from column 5 to 9 as 3 to 7. Its first pixel,
// say colour 17 of the palette, belongs at destino[3]: if mascara[3] is kVisible, op565::Mitad mixes
// colores[17] with what is there. MezclaPixeles does that for up to eight pixels at once.
template <class Formato, class Paso, bool conMascara, unsigned modo>
void PintaFila(const Grafico& grafico, const TrozoFila& t) {
  using Pixel = typename Formato::Pixel;
  const Paso paso(t);
  const int todos = std::min(t.cuenta, paso.Hasta(grafico.Ancho() - paso.primera));
  if (todos <= 0 || (sizeof(Pixel) == 1 && !t.colores)) return;
  uint16_t* destino = t.destino;
  for (int fila = t.fila; fila < t.fila + t.filas; ++fila, destino += t.salto) {
    Formato::Recorre(grafico, fila, paso.primera, [&](auto clase, int desde, int fin, const Pixel* pixeles) {
      const int k = paso.Hasta(desde), hasta = std::min(paso.Hasta(fin), todos), n = hasta - k;
      if (n > 0) {
        const auto columnas = paso.Columnas(k, n);
        const FuentePixeles<Pixel, Paso::kSeguido, decltype(columnas)> fuente{
            pixeles + (paso.Desde(k) - desde), t.colores, columnas};
        uint16_t* const d = destino + (std::is_same_v<Paso, Espejo> ? t.cuenta - hasta : k);
        const auto op = Operacion<modo, clase, Formato, conMascara>(t.nivel);
        if constexpr (conMascara) {
          const FuenteMascara<Paso::kSeguido, decltype(columnas)> mascara{t.mascara + paso.Desde(k),
                                                                          columnas};
          MezclaPixeles(d, n, fuente, mascara, op, OpBajoBorde<modo, clase, Formato, Paso::kEscalado>(op));
        } else {
          MezclaPixeles(d, n, fuente, op);
        }
      }
      return hasta < todos;
    });
  }
}

template <class Formato, unsigned modo, bool escalada, bool conMascara>
constexpr RutinaFila Rutina() {
  if constexpr (modo > Formato::kUltimoModo) {
    return nullptr;
  } else if constexpr (modo == kReflejado) {
    return Formato::kEspejo && !escalada && !conMascara ? PintaFila<Formato, Espejo, false, kReflejado>
                                                        : nullptr;
  } else {
    // kMitad and kMitadJusta only differ in one format; the others share one routine.
    constexpr bool comoMitad = modo == kMitadJusta && !(Formato::kMediaExacta && !conMascara);
    constexpr unsigned m = comoMitad ? unsigned{kMitad} : modo;
    return PintaFila<Formato, std::conditional_t<escalada, Escalado, UnoAUno>, conMascara, m>;
  }
}

constexpr unsigned kModos = kANivel + 1;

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
