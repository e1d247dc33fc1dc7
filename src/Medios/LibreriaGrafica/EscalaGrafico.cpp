#include "Medios/LibreriaGrafica/EscalaGrafico.h"

#include <algorithm>
#include <vector>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/GraficoRLE16.h"

namespace {

// From which row or column of the original each of the copy's comes.
std::vector<int> Origenes(int lado, float escala) {
  const int n = std::clamp(mates::AEntero(static_cast<float>(lado) * escala), 0, Grafico::kLadoMaximo);
  const int64_t paso = static_cast<int64_t>(65536 / escala);
  std::vector<int> origenes(static_cast<size_t>(n));
  for (size_t i = 0; i < origenes.size(); ++i)
    origenes[i] = std::min(static_cast<int>(static_cast<int64_t>(i) * paso >> 16), lado - 1);
  return origenes;
}

template <class Pixel, class G>
void EscalaTramos(const G& g, G& copia, const std::vector<int>& filas, const std::vector<int>& columnas) {
  std::vector<Pixel> pixeles(static_cast<size_t>(g.Ancho())), salida(columnas.size());
  std::vector<ClaseTramo> clases(pixeles.size()), clasesSalida(columnas.size());
  copia.Empieza(static_cast<int>(columnas.size()));
  for (const int fila : filas) {
    std::ranges::fill(clases, ClaseTramo::Transparente);
    for (const TramoFila& t : g.Fila(fila)) {
      std::copy_n(g.Pixeles(t), t.fin - t.desde, pixeles.begin() + t.desde);
      std::fill(clases.begin() + t.desde, clases.begin() + t.fin,
                t.esBorde ? ClaseTramo::Borde : ClaseTramo::Lleno);
    }
    for (size_t i = 0; i < columnas.size(); ++i) {
      const auto c = static_cast<size_t>(columnas[i]);
      salida[i] = pixeles[c];
      clasesSalida[i] = clases[c];
    }
    copia.AnadeFila(salida.data(), clasesSalida.data());
  }
}

template <class Pixel>
void EscalaPixels(const GraficoPixels& g, GraficoPixels& copia, const std::vector<int>& filas,
                  const std::vector<int>& columnas) {
  copia.Crea(static_cast<int>(columnas.size()), static_cast<int>(filas.size()), g.Bits());
  for (size_t y = 0; y < filas.size(); ++y) {
    const Pixel* fuente = g.Fila<Pixel>(filas[y]);
    std::ranges::transform(columnas, copia.Fila<Pixel>(static_cast<int>(y)),
                           [&](int x) { return fuente[x]; });
  }
}

}  // namespace

std::unique_ptr<Grafico> EscalaGrafico(const Grafico& g, float escala) {
  if (!(escala > 0)) return nullptr;
  const std::vector<int> filas = Origenes(g.Alto(), escala), columnas = Origenes(g.Ancho(), escala);
  if (filas.empty() || columnas.empty()) return nullptr;

  std::unique_ptr<Grafico> copia;
  const auto deTramos = [&]<class G, class Pixel>(const G* original, Pixel) {
    if (!original) return;
    auto nueva = std::make_unique<G>();
    EscalaTramos<Pixel>(*original, *nueva, filas, columnas);
    copia = std::move(nueva);
  };
  deTramos(dynamic_cast<const GraficoRLE*>(&g), uint8_t{});
  deTramos(dynamic_cast<const GraficoRLE16*>(&g), uint16_t{});
  deTramos(dynamic_cast<const BufferRaster*>(&g), uint16_t{});
  if (const auto* p = dynamic_cast<const GraficoPixels*>(&g); p && p->Bits() != 32) {
    auto nueva = std::make_unique<GraficoPixels>();
    if (p->Bits() == 8)
      EscalaPixels<uint8_t>(*p, *nueva, filas, columnas);
    else
      EscalaPixels<uint16_t>(*p, *nueva, filas, columnas);
    copia = std::move(nueva);
  }
  if (!copia) return nullptr;
  copia->puntoX = mates::Suelo(static_cast<float>(g.puntoX) * escala);
  copia->puntoY = mates::Suelo(static_cast<float>(g.puntoY) * escala);
  copia->paleta = g.paleta;
  return copia;
}
