// Filled polygons beside SDL2's software renderer on a surface of the same format.
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>
#include <vector>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/Tramo.h"

namespace {

// Fills the same turned squares with AreaDibujo and with SDL's software renderer and counts
// squares per second. Cuadros lays them out for a given size, Dibujo holds the texels and colours,
// and DibujoSDL builds its texture from a Dibujo, so both sides show the same image. Clase selects
// the kind of fill, and PAREJA registers one kind for both sides; the smoothed one runs for ours
// alone.
constexpr int kAncho = 640, kAlto = 480, kLado = 64;

// Turned squares of this size, all over the surface.
std::vector<std::array<EsquinaTextura, 4>> Cuadros(float lado) {
  std::vector<std::array<EsquinaTextura, 4>> cuadros;
  // Corners lie 0.7 sides from the centre and centres 1.5 sides apart, so squares neither overlap
  // nor leave the surface. At size 200 just one fits.
  for (float y = lado; y + lado < kAlto; y += lado * 1.5f)
    for (float x = lado; x + lado < kAncho; x += lado * 1.5f) {
      std::array<EsquinaTextura, 4> c;
      for (size_t i = 0; i < 4; ++i) {
        const float a = 0.3f + x * y - static_cast<float>(i) * 1.5707963f;
        // The corners take the texture's own in turn: 0 0, 63 0, 63 63 and 0 63.
        c[i] = {x + std::cos(a) * lado * 0.7f, y + std::sin(a) * lado * 0.7f, i == 1 || i == 2 ? 63.f : 0.f,
                i >= 2 ? 63.f : 0.f};
      }
      cuadros.push_back(c);
    }
  return cuadros;
}

struct Dibujo {
  Dibujo() {
    // The row number is mixed in so that rows differ: texel 515, in row 2, gets 21 ^ 2 = 23.
    for (size_t i = 0; i < texeles.size(); ++i) texeles[i] = static_cast<uint8_t>(i * 7 ^ i >> 8);
    for (size_t i = 0; i < colores.size(); ++i) colores[i] = static_cast<uint16_t>(i * 257);
  }
  Superficie superficie{kAncho, kAlto};
  std::array<uint8_t, 65536> texeles;
  std::array<uint16_t, 256> colores;
  // This points at the two arrays above, so a copied Dibujo would still read those of the first.
  Textura textura{texeles.data(), colores.data(), kLado, kLado};
};

struct DibujoSDL {
  explicit DibujoSDL(const Dibujo& d) {
    // SDL reads this hint when a texture is created, so it has to come before that.
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "0");
    superficie = SDL_CreateRGBSurfaceWithFormat(0, kAncho, kAlto, 16, SDL_PIXELFORMAT_RGB565);
    pintor = SDL_CreateSoftwareRenderer(superficie);
    SDL_Surface* s = SDL_CreateRGBSurfaceWithFormat(0, kLado, kLado, 16, SDL_PIXELFORMAT_RGB565);
    // Only the top left 64 x 64 texels are used, out of rows of 256.
    for (int y = 0; y < kLado; ++y)
      for (int x = 0; x < kLado; ++x)
        reinterpret_cast<uint16_t*>(static_cast<uint8_t*>(s->pixels) + y * s->pitch)[x] =
            d.colores[d.texeles[static_cast<size_t>(y * 256 + x)]];
    textura = SDL_CreateTextureFromSurface(pintor, s);
    SDL_FreeSurface(s);
  }
  ~DibujoSDL() {
    // The texture belongs to the renderer, and the renderer draws on the surface, so they go in
    // the reverse order of their making.
    SDL_DestroyTexture(textura);
    SDL_DestroyRenderer(pintor);
    SDL_FreeSurface(superficie);
  }
  SDL_Surface* superficie;
  SDL_Renderer* pintor;
  SDL_Texture* textura;
};

enum Clase { kColor, kTextura, kSumaTextura, kSuave };

void Nuestro(benchmark::State& estado, Clase clase) {
  Dibujo d;
  const AreaDibujo area(d.superficie);
  const auto cuadros = Cuadros(static_cast<float>(estado.range(0)));
  for (auto _ : estado)
    for (const auto& c : cuadros) {
      if (clase == kColor) {
        const Punto2 p[] = {{c[0].x, c[0].y}, {c[1].x, c[1].y}, {c[2].x, c[2].y}, {c[3].x, c[3].y}};
        area.RellenaPoligono(p, 0x1234);
      } else {
        area.RellenaPoligonoTexturado(c, d.textura, clase == kSuave ? 2 : 0,
                                      clase == kSumaTextura ? kSuma : kSolido);
      }
    }
  estado.SetItemsProcessed(static_cast<int64_t>(estado.iterations() * cuadros.size()));
}

void DeSDL(benchmark::State& estado, Clase clase) {
  const Dibujo d;
  DibujoSDL sdl(d);
  SDL_SetTextureBlendMode(sdl.textura, clase == kSumaTextura ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawBlendMode(sdl.pintor, SDL_BLENDMODE_NONE);
  const auto cuadros = Cuadros(static_cast<float>(estado.range(0)));
  constexpr int indices[] = {0, 1, 2, 0, 2, 3};
  for (auto _ : estado) {
    for (const auto& c : cuadros) {
      SDL_Vertex v[4];
      // The plain colour is 0x1234 of our side in 8 bits a channel: 20, 70, 160 shorten to 2, 17,
      // 20. White leaves the texels as they are, and SDL wants texture coordinates from 0 to 1.
      for (size_t i = 0; i < 4; ++i)
        v[i] = {{c[i].x, c[i].y},
                clase == kColor ? SDL_Color{20, 70, 160, 255} : SDL_Color{255, 255, 255, 255},
                {c[i].u / kLado, c[i].v / kLado}};
      SDL_RenderGeometry(sdl.pintor, clase == kColor ? nullptr : sdl.textura, v, 4, indices, 6);
    }
    // SDL queues geometry, so without the flush the drawing could fall outside the measured pass.
    SDL_RenderFlush(sdl.pintor);
  }
  estado.SetItemsProcessed(static_cast<int64_t>(estado.iterations() * cuadros.size()));
}

}  // namespace

#define PAREJA(nombre, clase)                                           \
  BENCHMARK_CAPTURE(Nuestro, nombre, clase)->Arg(8)->Arg(40)->Arg(200); \
  BENCHMARK_CAPTURE(DeSDL, nombre, clase)->Arg(8)->Arg(40)->Arg(200)

PAREJA(color, kColor);
PAREJA(textura, kTextura);
PAREJA(suma, kSumaTextura);
BENCHMARK_CAPTURE(Nuestro, suavizada, kSuave)->Arg(8)->Arg(40)->Arg(200);
