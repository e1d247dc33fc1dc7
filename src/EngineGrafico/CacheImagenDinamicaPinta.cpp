// Draws the tiles that are there: each row in stretches of one tile.
#include <algorithm>
#include <cmath>
#include <cstring>

#include "EngineGrafico/CacheImagenDinamica.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "LibreriaGrafica/MezclaPixeles.h"
#include "LibreriaGrafica/Superficie.h"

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

template <class Op>
void PintaTramo(uint16_t* destino, int n, const uint16_t* fila, uint32_t desde, uint32_t paso) {
  if (paso == kUno)
    MezclaPixeles(destino, n, Seguidos{fila + (desde >> kBits)}, Op());
  else
    MezclaPixeles(destino, n, Ampliados{fila, desde, paso}, Op());
}

}  // namespace

struct CacheImagenDinamica::Tramo {
  int columna, x, n;
  uint32_t desde;  // within the tile
  const PixelesTesela* pixeles = nullptr;
};

Rect CacheImagenDinamica::Sitio(Punto2 esquina) const {
  if (!nivel || nivel->factor <= 0) return {};
  const double aumento = double{escala} / nivel->factor;
  const auto suelo = [](double v) { return static_cast<int>(std::floor(v)); };
  const int x = suelo(esquina.x), y = suelo(esquina.y);
  return {x, y, suelo(esquina.x + nivel->ancho * aumento) - x, suelo(esquina.y + nivel->alto * aumento) - y};
}

const PixelesTesela* CacheImagenDinamica::Pixeles(int columna, int fila, bool conLuz) const {
  const uint16_t i = celdas[nivel->Celda(columna, fila)];
  if (i >= kIlegible || !ranuras[i].bytes || EstaVacia(*ranuras[i].bytes)) return nullptr;
  auto& pixeles = ranuras[i].pixeles[conLuz];
  if (!pixeles) {
    pixeles = std::make_unique<PixelesTesela>();
    Descomprime(*ranuras[i].bytes, imagen->Colores().Colores(conLuz), *pixeles);
  }
  return pixeles.get();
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

  std::vector<Tramo> tramos;
  for (int x = 0; x < v.r.ancho;) {
    const int64_t u = enX.En(x), columna = u / kCelda, hasta = (columna + 1) * kCelda;
    if (columna >= nivel->columnas) break;
    const int n = static_cast<int>(std::min<int64_t>((hasta - u + enX.paso - 1) / enX.paso, v.r.ancho - x));
    tramos.push_back({static_cast<int>(columna), x, n, static_cast<uint32_t>(u % kCelda)});
    x += n;
  }

  Superficie& s = *area.GetSuperficie();
  int64_t celda = -1, anterior = -1;
  for (int y = 0; y < v.r.alto; ++y) {
    uint16_t* const destino = s.Fila(v.r.y + y) + v.r.x;
    const int64_t fila = enY.En(y) >> kBits;
    if (fila >= nivel->alto) break;
    if (fila == anterior && !mezclada) {
      std::memcpy(destino, destino - s.Paso(), static_cast<size_t>(v.r.ancho) * sizeof *destino);
      continue;
    }
    anterior = fila;
    if (fila / kLadoTesela != celda) {
      celda = fila / kLadoTesela;
      for (Tramo& t : tramos) t.pixeles = Pixeles(t.columna, static_cast<int>(celda), conLuz);
    }
    for (const Tramo& t : tramos) {
      const uint16_t* const fuente =
          t.pixeles ? t.pixeles->data() + fila % kLadoTesela * kLadoTesela : nullptr;
      if (fuente && mezclada)
        PintaTramo<op565::Media>(destino + t.x, t.n, fuente, t.desde, enX.paso);
      else if (fuente && enX.paso == kUno)
        std::memcpy(destino + t.x, fuente + (t.desde >> kBits), static_cast<size_t>(t.n) * sizeof *destino);
      else if (fuente)
        PintaTramo<op565::Copia>(destino + t.x, t.n, fuente, t.desde, enX.paso);
      else if (!mezclada)
        std::fill_n(destino + t.x, t.n, uint16_t{0});
    }
  }
}
