// A frame of the sample's yard with a crowd in it, and the picture's mere copy beside it.
#include <benchmark/benchmark.h>

#include "../tests/comun/PatioVivo.h"

namespace {

// Times Pinta on a yard filled with a chosen number of people, still or walking, at several zooms
// and with or without snow. The scene advances one step between frames with the clock stopped, so
// only the drawing counts. Copia gives the floor: what moving a frame's pixels costs by itself.
constexpr int kAncho = 1280, kAlto = 960;
constexpr Punto2 kCentro{385, 305};

void Frame(benchmark::State& estado) {
  PatioVivo patio(estado.range(3) ? ".NEVANDO 1" : "");
  const float zoom = static_cast<float>(estado.range(2)) / 100;
  const char* const como = estado.range(1) ? "ANDAR" : "QUIETO_DE_PIE";
  // Ten people to a row: i = 23 stands in column 3 of row 2, at (255, 140). One in three is the
  // PROTA.
  for (int i = 0; i < estado.range(0); ++i)
    patio.Anade(i % 3 ? "GUARDIA" : "PROTA", como,
                {60 + 65 * static_cast<float>(i % 10), 40 + 50 * static_cast<float>(i / 10)},
                static_cast<float>(37 * i), 25);
  Superficie s(kAncho, kAlto);
  for (auto _ : estado) {
    estado.PauseTiming();
    patio.Avanza();
    estado.ResumeTiming();
    patio.Pinta(s, kCentro, zoom);
  }
}
BENCHMARK(Frame)
    ->ArgNames({"people", "moving", "zoom%", "snow"})
    ->Args({0, 0, 100, 0})
    ->Args({0, 0, 100, 1})
    ->Args({100, 0, 100, 0})
    ->Args({100, 1, 100, 0})
    ->Args({100, 1, 50, 0})
    ->Args({100, 1, 200, 0})
    ->Unit(benchmark::kMillisecond);

void Copia(benchmark::State& estado) {
  Superficie de(kAncho, kAlto), a(kAncho, kAlto);
  for (auto _ : estado) {
    // Copies all 1,228,800 pixels from row 0 on, which needs rows without gaps between them.
    std::copy_n(de.Fila(0), kAncho * kAlto, a.Fila(0));
    benchmark::ClobberMemory();
  }
}
BENCHMARK(Copia)->Unit(benchmark::kMillisecond);

}  // namespace
