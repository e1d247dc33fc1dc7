// Draws the tiles that are there: each row of cells in blocks of tiles that lie side by side in memory.
#include <immintrin.h>

#include <algorithm>
#include <climits>
#include <cmath>

#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/MezclaPixeles.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

constexpr int kBits = 16;  // of the fraction in a place of the level
constexpr int64_t kUno = int64_t{1} << kBits, kCelda = kLadoTesela * kUno;

// Where the drawn pixels of one axis lie in the level.
struct Recorrido {
  int64_t desde;
  uint32_t paso;

  // A pixel shows what lies at its far edge, so a picture that begins within a pixel is seen in it. The
  // pixels count from the area's beginning, as the picture's corner does.
  Recorrido(int primero, float esquina, float aumento)
      : desde(std::max(static_cast<int64_t>((primero + 1.0 - esquina) / aumento * kUno) - 1, int64_t{0})),
        paso(std::max(static_cast<uint32_t>(kUno / double{aumento}), 1u)) {}
  int64_t En(int i) const { return desde + i * int64_t{paso}; }
  // How many pixels lie before a place.
  int Hasta(int64_t lugar) const {
    return static_cast<int>(std::clamp<int64_t>((lugar - desde + paso - 1) / paso, 0, INT_MAX));
  }
};

// Pixels of a tile's row, side by side.
struct Seguidos {
  const uint16_t* fila;
  template <int n>
  __m128i Toma(int i) const {
    return LeePixeles<n>(fila + i);
  }
};

struct Ampliados {
  const uint16_t* fila;
  uint32_t desde, paso;
  template <int n>
  __m128i Toma(int i) const {
    const uint32_t u = desde + static_cast<uint32_t>(i) * paso;
    return Reune<n>([=, this](int j) { return fila[(u + static_cast<uint32_t>(j) * paso) >> kBits]; });
  }
};

constexpr int kLinea = 32;  // pixels in a line of the cache

struct LineaSse {
  static void Copia(uint16_t* destino, const uint16_t* fuente) {
    for (int k = 0; k < kLinea; k += 8) GuardaPixeles<8>(destino + k, LeePixeles<8>(fuente + k));
  }
};

struct LineaAvx {
  [[gnu::target("avx2")]] static void Copia(uint16_t* destino, const uint16_t* fuente) {
    const auto* const de = reinterpret_cast<const __m256i*>(fuente);
    auto* const a = reinterpret_cast<__m256i*>(destino);
    const __m256i una = _mm256_loadu_si256(de), otra = _mm256_loadu_si256(de + 1);
    _mm256_storeu_si256(a, una);
    _mm256_storeu_si256(a + 1, otra);
  }
};

// Whole lines of the destination, while the source's next row, which lies so many pixels on, is being
// fetched.
template <class Linea>
[[gnu::always_inline]] inline void CopiaLineas(uint16_t* destino, const uint16_t* fuente, int n,
                                               int pasoFuente) {
  const auto linea = [=](int i) __attribute__((always_inline)) {
    __builtin_prefetch(fuente + i + pasoFuente);
    Linea::Copia(destino + i, fuente + i);
  };
  linea(0);
  const auto dentro = static_cast<int>(reinterpret_cast<uintptr_t>(destino) / sizeof *destino % kLinea);
  for (int i = kLinea - dentro; i < n - kLinea; i += kLinea) linea(i);
  linea(n - kLinea);
}

void CopiaConSse(uint16_t* destino, const uint16_t* fuente, int n, int pasoFuente) {
  CopiaLineas<LineaSse>(destino, fuente, n, pasoFuente);
}
[[gnu::target("avx2")]] void CopiaConAvx(uint16_t* destino, const uint16_t* fuente, int n, int pasoFuente) {
  CopiaLineas<LineaAvx>(destino, fuente, n, pasoFuente);
}

void CopiaFila(uint16_t* destino, const uint16_t* fuente, int n, int pasoFuente) {
  static const auto copia = __builtin_cpu_supports("avx2") ? CopiaConAvx : CopiaConSse;
  if (n < kLinea) return MezclaPixeles(destino, n, Seguidos{fuente}, op565::Copia());
  copia(destino, fuente, n, pasoFuente);
}

// A rectangle of the screen whose pixels come from one piece of memory.
struct Bloque {
  uint16_t* destino;
  int pasoDestino, ancho, alto;
  const uint16_t* fuente;
  int pasoFuente;
  uint32_t u, v, paso;  // of its first pixel there, and from one to the next

  template <class Op>
  void Pinta() const {
    constexpr bool copia = std::is_same_v<Op, op565::Copia>;
    const auto fila = [this](int y) {
      return fuente + ((v + static_cast<uint32_t>(y) * paso) >> kBits) * pasoFuente;
    };
    uint16_t* d = destino;
    for (int y = 0; y < alto; ++y, d += pasoDestino)
      if (copia && paso == kUno)
        CopiaFila(d, fila(y) + (u >> kBits), ancho, y + 1 < alto ? pasoFuente : 0);
      else if (copia && y > 0 && fila(y) == fila(y - 1))
        std::copy_n(d - pasoDestino, ancho, d);
      else if (paso == kUno)
        MezclaPixeles(d, ancho, Seguidos{fila(y) + (u >> kBits)}, Op());
      else
        MezclaPixeles(d, ancho, Ampliados{fila(y), u, paso}, Op());
  }
  void Borra() const {
    for (int y = 0; y < alto; ++y) std::fill_n(destino + ptrdiff_t{y} * pasoDestino, ancho, uint16_t{0});
  }
};

}  // namespace

struct CacheImagenDinamica::Tramo {
  int columna, x, n;
  uint32_t desde;                     // within its first tile
  const uint16_t* pixeles = nullptr;  // of that tile; null where there is nothing to show
};

Rect CacheImagenDinamica::Sitio(Punto2 esquina) const {
  if (!nivel || nivel->factor <= 0) return {};
  const double aumento = double{escala} / nivel->factor;
  const auto suelo = [](double v) { return static_cast<int>(std::floor(v)); };
  const int x = suelo(esquina.x), y = suelo(esquina.y);
  return {x, y, suelo(esquina.x + nivel->ancho * aumento) - x, suelo(esquina.y + nivel->alto * aumento) - y};
}

const uint16_t* CacheImagenDinamica::Pixeles(int columna, int fila, bool conLuz) const {
  const uint16_t i = celdas[nivel->Celda(columna, fila)];
  if (i >= kIlegible || !ranuras[i].bytes) return nullptr;
  RanuraTesela& ranura = ranuras[i];
  const uint16_t*& suyos = ranura.pixeles[conLuz];
  if (suyos || EstaVacia(*ranura.bytes)) return suyos;
  Superficie& s = pixeles[conLuz];
  if (s.Ancho() != columnas * kLadoTesela || s.Alto() != filas * kLadoTesela)
    s.Crea(columnas * kLadoTesela, filas * kLadoTesela);
  uint16_t* const sitio = s.Fila(i / columnas * kLadoTesela) + i % columnas * kLadoTesela;
  Descomprime(*ranura.bytes, imagen->Colores().Colores(conLuz), sitio, static_cast<size_t>(s.Paso()));
  return suyos = sitio;
}

void CacheImagenDinamica::UneTramos(const std::vector<Tramo>& porCelda, int fila, bool conLuz,
                                    std::vector<Tramo>& tramos) const {
  tramos.clear();
  const uint16_t* anterior = nullptr;
  for (Tramo t : porCelda) {
    t.pixeles = Pixeles(t.columna, fila, conLuz);
    if (t.pixeles && anterior && t.pixeles - anterior == kLadoTesela)
      tramos.back().n += t.n;
    else
      tramos.push_back(t);
    anterior = t.pixeles;
  }
}

void CacheImagenDinamica::Pinta(const AreaDibujo& area, Punto2 esquina, bool conLuz, bool mezclada) const {
  const Rect sitio = Sitio(esquina);
  const AreaDibujo::Visible v = area.Recorta(sitio);
  if (!v) return;
  if (!Muestra()) {
    if (!mezclada) area.RellenaRect(sitio, 0);
    return;
  }
  const float aumento = escala / nivel->factor;
  const Recorrido enX(sitio.x + v.saltaX, esquina.x, aumento), enY(sitio.y + v.saltaY, esquina.y, aumento);

  std::vector<Tramo> porCelda, tramos;
  porCelda.reserve(static_cast<size_t>(columnas));
  for (int x = 0; x < v.r.ancho;) {
    const int64_t u = enX.En(x), columna = u / kCelda;
    if (columna >= nivel->columnas) break;
    const int n = std::min(enX.Hasta((columna + 1) * kCelda), v.r.ancho) - x;
    porCelda.push_back({static_cast<int>(columna), x, n, static_cast<uint32_t>(u % kCelda)});
    x += n;
  }

  Superficie& s = *area.GetSuperficie();
  const int alto = std::min(v.r.alto, enY.Hasta(nivel->alto * kUno));
  for (int y = 0, fin; y < alto; y = fin) {
    const int64_t celda = enY.En(y) / kCelda;
    fin = std::min(alto, enY.Hasta((celda + 1) * kCelda));
    UneTramos(porCelda, static_cast<int>(celda), conLuz, tramos);
    for (const Tramo& t : tramos) {
      const Bloque b{s.Fila(v.r.y + y) + v.r.x + t.x,
                     s.Paso(),
                     t.n,
                     fin - y,
                     t.pixeles,
                     pixeles[conLuz].Paso(),
                     t.desde,
                     static_cast<uint32_t>(enY.En(y) % kCelda),
                     enX.paso};
      if (t.pixeles) {
        if (mezclada)
          b.Pinta<op565::Media>();
        else
          b.Pinta<op565::Copia>();
      } else if (!mezclada)
        b.Borra();
    }
  }
}
