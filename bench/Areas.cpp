// Fills and rows of pixels beside SDL2's and pixman's, on surfaces of the same format.
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <pixman.h>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// Times our fills and row blends against the other libraries' calls for the same work. Each
// benchmark makes its own surfaces, and the rivals wrap the memory of a Superficie instead of
// copying it, so the Superficie must be declared before its wrapper and outlive it. Pixeles turns
// the iterations into pixels per second, which makes areas of different sizes comparable. The
// captures at the end pair our way with the rival's for the same area or blend.
constexpr int kAncho = 640, kAlto = 480;
constexpr Rect kTodo = {0, 0, kAncho, kAlto}, kBoton = {101, 57, 75, 22}, kLinea = {33, 200, 301, 1};

Superficie Dibujo(int semilla) {
  Superficie s(kAncho, kAlto);
  // The product and the XOR are cut to 16 bits. With semilla 77, x = 10 and y = 1 give 770 ^ 1201
  // = 1971.
  for (int y = 0; y < kAlto; ++y)
    for (int x = 0; x < kAncho; ++x) s.Fila(y)[x] = static_cast<uint16_t>((x * semilla) ^ (y * 1201));
  return s;
}

// SDL's view of the same pixels.
struct DeSDL {
  // One pointer and a pitch of 1280 bytes describe the whole picture, so the rows of a Superficie
  // must follow each other without gaps.
  explicit DeSDL(Superficie& s)
      : p(SDL_CreateRGBSurfaceWithFormatFrom(s.Fila(0), kAncho, kAlto, 16, kAncho * 2,
                                             SDL_PIXELFORMAT_RGB565)) {}
  // Frees only SDL's header: pixels handed in by the caller stay the caller's.
  ~DeSDL() { SDL_FreeSurface(p); }
  SDL_Surface* p;
};

struct DePixman {
  explicit DePixman(Superficie& s)
      : p(pixman_image_create_bits(PIXMAN_r5g6b5, kAncho, kAlto, reinterpret_cast<uint32_t*>(s.Fila(0)),
                                   kAncho * 2)) {}
  ~DePixman() { pixman_image_unref(p); }
  pixman_image_t* p;
};

void Pixeles(benchmark::State& estado, const Rect& r) {
  estado.SetItemsProcessed(estado.iterations() * r.ancho * r.alto);
}

void Relleno(benchmark::State& estado, Rect r) {
  Superficie s(kAncho, kAlto);
  const AreaDibujo area(s);
  uint16_t color = 0;
  for (auto _ : estado) area.RellenaRect(r, ++color);
  Pixeles(estado, r);
}

void RellenoSDL(benchmark::State& estado, Rect r) {
  Superficie s(kAncho, kAlto);
  const DeSDL sdl(s);
  const SDL_Rect rect{r.x, r.y, r.ancho, r.alto};
  uint32_t color = 0;
  for (auto _ : estado) SDL_FillRect(sdl.p, &rect, ++color & 0xFFFF);
  Pixeles(estado, r);
}

template <class Op>
void Filas(benchmark::State& estado, Op op) {
  const Superficie fuente = Dibujo(77);
  Superficie destino = Dibujo(5);
  // The destination isn't refilled, so each pass blends onto the result of the last.
  for (auto _ : estado)
    for (int y = 0; y < kAlto; ++y) MezclaFila(destino.Fila(y), fuente.Fila(y), kAncho, op);
  Pixeles(estado, kTodo);
}

void FilasSDL(benchmark::State& estado, uint8_t alfa) {
  Superficie fuente = Dibujo(77), destino = Dibujo(5);
  const DeSDL de(fuente), a(destino);
  SDL_SetSurfaceBlendMode(de.p, alfa == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetSurfaceAlphaMod(de.p, alfa);
  for (auto _ : estado) SDL_BlitSurface(de.p, nullptr, a.p, nullptr);
  Pixeles(estado, kTodo);
}

void FilasPixman(benchmark::State& estado) {
  Superficie fuente = Dibujo(77), destino = Dibujo(5);
  const DePixman de(fuente), a(destino);
  for (auto _ : estado)
    pixman_image_composite32(PIXMAN_OP_ADD, de.p, nullptr, a.p, 0, 0, 0, 0, 0, 0, kAncho, kAlto);
  Pixeles(estado, kTodo);
}

}  // namespace

BENCHMARK_CAPTURE(Relleno, pantalla, kTodo);
BENCHMARK_CAPTURE(RellenoSDL, pantalla, kTodo);
BENCHMARK_CAPTURE(Relleno, boton, kBoton);
BENCHMARK_CAPTURE(RellenoSDL, boton, kBoton);
BENCHMARK_CAPTURE(Relleno, linea, kLinea);
BENCHMARK_CAPTURE(RellenoSDL, linea, kLinea);
BENCHMARK_CAPTURE(Filas, copia, op565::Copia());
BENCHMARK_CAPTURE(FilasSDL, copia, 255);
BENCHMARK_CAPTURE(Filas, mitad, op565::Mitad());
BENCHMARK_CAPTURE(FilasSDL, mitad, 128);
BENCHMARK_CAPTURE(Filas, nivel, op565::Nivel{12});
BENCHMARK_CAPTURE(FilasSDL, nivel, 96);
BENCHMARK_CAPTURE(Filas, suma, op565::Suma());
BENCHMARK(FilasPixman);
