// The copy to the screen, from 5-6-5 to 8 bits a channel, beside libyuv.
#include <benchmark/benchmark.h>
#include <libyuv.h>

#include <vector>

#include "Base/Plataforma/Pantalla.h"

namespace {

// Widens the same 640 x 480 picture of 16-bit pixels to 32 bits, once with the program's own
// routine and once with libyuv.
constexpr int kAncho = 640, kAlto = 480;

struct Cuadro {
  Cuadro() {
    // The factor is odd, so 65536 consecutive pixels go through every 16-bit value once.
    for (size_t i = 0; i < fuente.size(); ++i) fuente[i] = static_cast<uint16_t>(i * 40503);
  }
  std::vector<uint16_t> fuente = std::vector<uint16_t>(kAncho * kAlto);
  std::vector<uint32_t> destino = std::vector<uint32_t>(kAncho * kAlto);
};

void Pantalla(benchmark::State& state) {
  Cuadro c;
  for (auto _ : state) {
    plataforma::Amplia565(c.destino.data(), c.fuente.data(), c.fuente.size());
    benchmark::ClobberMemory();
  }
}
BENCHMARK(Pantalla);

void Pantalla_libyuv(benchmark::State& state) {
  Cuadro c;
  for (auto _ : state) {
    // libyuv takes row strides in bytes: 1280 and 2560.
    libyuv::RGB565ToARGB(reinterpret_cast<const uint8_t*>(c.fuente.data()), kAncho * 2,
                         reinterpret_cast<uint8_t*>(c.destino.data()), kAncho * 4, kAncho, kAlto);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(Pantalla_libyuv);

}  // namespace
