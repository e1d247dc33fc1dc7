// Pictures beside SDL2 and pixman: the same pixels onto surfaces of the same format.
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <pixman.h>

#include <cmath>
#include <cstring>
#include <memory>
#include <vector>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// Draws the same models with our graphics and with the other libraries and counts the pixels of
// both in the same way. A Modelo holds a picture as palette indices and as colours; helpers turn
// it into our Grafico or an SDL surface, and a table of Linea joins the two with the options and
// scale to draw them. A lambda that runs before main registers the benchmarks from that table. The
// models and the mask are globals the table points to, so they must be defined above it.
constexpr int kAncho = 640, kAlto = 480;

// A picture as index and colour of every pixel; 0 is transparent.
struct Modelo {
  Modelo(int w, int h, bool figura)
      : ancho(w), alto(h), indices(static_cast<size_t>(w * h)), colores(indices.size()) {
    paleta.Reserva(256, 1);
    for (unsigned i = 0; i < 256; ++i) paleta.PonEntrada(0, i, static_cast<uint16_t>(i * 257 + 1));
    for (int y = 0; y < h; ++y)
      for (int x = 0; x < w; ++x) {
        const size_t i = static_cast<size_t>(y * w + x);
        // Both vectors start as zeros, so a pixel outside the figure stays transparent.
        if (figura && !Dentro(x, y)) continue;
        // The remainder plus one lies in 1 to 255, so a drawn pixel never takes the transparent
        // index. For x = 2, y = 1: 62 ^ 17 = 47, which gives 48.
        indices[i] = static_cast<uint8_t>(1 + (x * 31 ^ y * 17) % 255);
        colores[i] = paleta.Fila(0)[indices[i]];
      }
  }
  // Something like a person: head, body, arms apart from it, legs.
  bool Dentro(int x, int y) const {
    // Pixel centres in shares of the picture: u runs from -0.5 to 0.5 around the middle, v from 0
    // at the top to 1. In the 48 x 96 figure, pixel (24, 9) has u = 0.01 and v = 0.10, inside the
    // head.
    const double u = (x + 0.5) / ancho - 0.5, v = (y + 0.5) / alto;
    const auto elipse = [&](double cx, double cy, double rx, double ry) {
      return std::pow((u - cx) / rx, 2) + std::pow((v - cy) / ry, 2) < 1;
    };
    return elipse(0, 0.1, 0.13, 0.1) || elipse(0, 0.38, 0.2, 0.2) || elipse(-0.34, 0.4, 0.08, 0.2) ||
           elipse(0.34, 0.4, 0.08, 0.2) || elipse(-0.12, 0.78, 0.1, 0.22) || elipse(0.14, 0.76, 0.1, 0.22);
  }

  int ancho, alto;
  // The constructor sizes colores from indices.size(), and members are initialised in the order
  // declared here, so indices must stay before colores.
  std::vector<uint8_t> indices;
  std::vector<uint16_t> colores;
  mutable PaletaGrafica paleta;
};

template <class G, class Pixel>
std::unique_ptr<Grafico> Comprimido(const Modelo& m, const std::vector<Pixel>& pixeles) {
  // G is fed row by row after Empieza has told it the width. Pixel must be the type that G's
  // AnadeFila takes.
  auto g = std::make_unique<G>();
  g->Empieza(m.ancho);
  std::vector<ClaseTramo> clases(static_cast<size_t>(m.ancho));
  for (int y = 0; y < m.alto; ++y) {
    const size_t fila = static_cast<size_t>(y * m.ancho);
    // Transparency comes from the indices even when the pixels are colours, so both forms of a
    // model have the same outline.
    for (size_t x = 0; x < clases.size(); ++x)
      clases[x] = m.indices[fila + x] ? ClaseTramo::Lleno : ClaseTramo::Transparente;
    g->AnadeFila(&pixeles[fila], clases.data());
  }
  return g;
}
// Copies the picture in one go from row 0, which counts on a GraficoPixels without gaps between
// rows. Any depth but 8 takes the 16-bit colours.
std::unique_ptr<Grafico> Seguido(const Modelo& m, int bits) {
  auto g = std::make_unique<GraficoPixels>();
  g->Crea(m.ancho, m.alto, bits);
  if (bits == 8)
    std::copy(m.indices.begin(), m.indices.end(), g->Fila<uint8_t>(0));
  else
    std::copy(m.colores.begin(), m.colores.end(), g->Fila<uint16_t>(0));
  return g;
}

SDL_Surface* SuperficieSDL(const Modelo& m, int bits) {
  SDL_Surface* const s = SDL_CreateRGBSurfaceWithFormat(
      0, m.ancho, m.alto, bits, bits == 8 ? SDL_PIXELFORMAT_INDEX8 : SDL_PIXELFORMAT_RGB565);
  for (int y = 0; y < m.alto; ++y) {
    // SDL may pad its rows, so they are copied one by one by its own pitch.
    char* const fila = static_cast<char*>(s->pixels) + y * s->pitch;
    const size_t i = static_cast<size_t>(y * m.ancho);
    if (bits == 8)
      std::memcpy(fila, &m.indices[i], static_cast<size_t>(m.ancho));
    else
      std::memcpy(fila, &m.colores[i], static_cast<size_t>(m.ancho) * 2);
  }
  return s;
}

// Whole screens, or a crowd of figures at even and odd places.
std::vector<PuntoEntero2> Sitios(const Modelo& m) {
  if (m.ancho == kAncho) return {{0, 0}};
  std::vector<PuntoEntero2> sitios;
  // Needs a model smaller than the screen in both directions, as the remainder by zero is
  // undefined. For the 48 x 96 figure the limits are 592 and 384: i = 10 lands at (610 % 592, 370)
  // = (18, 370), and the whole figure fits at scale 1.
  for (int i = 0; i < 100; ++i) sitios.push_back({i * 61 % (kAncho - m.ancho), i * 37 % (kAlto - m.alto)});
  return sitios;
}
void Cuenta(benchmark::State& estado, const Modelo& m) {
  // Counts the pixels of the model, transparent ones included and before scaling. The figure gives
  // 100 * 48 * 96 = 460,800 for each iteration.
  estado.SetItemsProcessed(static_cast<int64_t>(estado.iterations() * Sitios(m).size()) * m.ancho * m.alto);
}

// Changes the surface it was given and returns the same pointer, as ConClave does, so that the
// table can wrap a new surface in the call.
SDL_Surface* ConAlfa(SDL_Surface* s, uint8_t alfa) {
  SDL_SetSurfaceBlendMode(s, SDL_BLENDMODE_BLEND);
  SDL_SetSurfaceAlphaMod(s, alfa);
  return s;
}
SDL_Surface* ConClave(SDL_Surface* s, bool rle) {
  SDL_SetColorKey(s, SDL_TRUE, 0);
  SDL_SetSurfaceRLE(s, rle);
  return s;
}

Modelo pantalla(kAncho, kAlto, false), figura(48, 96, true), mitad(kAncho / 2, kAlto / 2, false);

void PixmanSuma(benchmark::State& estado) {
  // Two 16-bit pixels share each 32-bit word, as pixman takes its bits as uint32_t: 153,600 words
  // hold the 307,200 pixels.
  std::vector<uint32_t> destino(kAncho * kAlto / 2), fuente(destino.size());
  std::memcpy(fuente.data(), pantalla.colores.data(), fuente.size() * 4);
  pixman_image_t* const d =
      pixman_image_create_bits(PIXMAN_r5g6b5, kAncho, kAlto, destino.data(), kAncho * 2);
  pixman_image_t* const f = pixman_image_create_bits(PIXMAN_r5g6b5, kAncho, kAlto, fuente.data(), kAncho * 2);
  for (auto _ : estado)
    pixman_image_composite32(PIXMAN_OP_ADD, f, nullptr, d, 0, 0, 0, 0, 0, 0, kAncho, kAlto);
  Cuenta(estado, pantalla);
  // Releases pixman's images only; the pixels belong to the vectors.
  pixman_image_unref(d);
  pixman_image_unref(f);
}

// Scenery in front of the lower right half.
struct Media : MascaraGrafica {
  void Posiciona(const Rect&) override {}
  // The border slants: row 0 hides from x = 49 on, row 60 from x = 19 on, as 19 + 30 is the first
  // sum above 48. Posiciona ignores its rectangle, so the answer depends on nothing but the row
  // and column asked for.
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int) override {
    for (int i = 0; i < cuenta; ++i)
      bytes[static_cast<size_t>(i)] = x + i + fila / 2 > 48 ? kOculto : kVisible;
    return false;
  }
  bool FilaMascaraEscala(int, int, int, FilaDeMascara&, float) override { return false; }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect&, int) override { return nullptr; }
} media;

// One line of the table: what we do, and the other library's way to the same pixels.
struct Linea {
  const char* nombre;
  Modelo& modelo;
  // Owned by the line and freed with the static table; fuente is a bare pointer that lives as long
  // as the program.
  std::unique_ptr<Grafico> grafico;
  OpcionesGrafico opciones;
  float escala;
  SDL_Surface* fuente;  // null: SDL2 has nothing like it
};

void Nuestro(benchmark::State& estado, const Linea& l) {
  Superficie s(kAncho, kAlto);
  const AreaDibujo area(s);
  const auto sitios = Sitios(l.modelo);
  for (auto _ : estado)
    for (const auto p : sitios)
      area.PintaGraficoF(static_cast<float>(p.x), static_cast<float>(p.y), l.escala, l.grafico.get(),
                         l.opciones);
  Cuenta(estado, l.modelo);
}

void DeSDL(benchmark::State& estado, const Linea& l) {
  SDL_Surface* const s = SDL_CreateRGBSurfaceWithFormat(0, kAncho, kAlto, 16, SDL_PIXELFORMAT_RGB565);
  const auto sitios = Sitios(l.modelo);
  for (auto _ : estado)
    for (const auto p : sitios) {
      // Made anew for each place, because SDL_BlitSurface writes the clipped rectangle back into
      // it. A plain blit takes only the position from it; the scaled one also the size, which for
      // the figure at 1.5 is 72 x 144.
      SDL_Rect r{p.x, p.y, static_cast<int>(l.modelo.ancho * l.escala),
                 static_cast<int>(l.modelo.alto * l.escala)};
      l.escala == 1 ? SDL_BlitSurface(l.fuente, nullptr, s, &r) : SDL_BlitScaled(l.fuente, nullptr, s, &r);
    }
  Cuenta(estado, l.modelo);
  SDL_FreeSurface(s);
}

// A global's initialiser runs before main, so the benchmarks are known by the time the library
// runs them. The table is static because the registered lambdas keep references to its lines and
// are called long after this one has returned.
const bool registrado = [] {
  static Linea lineas[] = {
      {"copy", pantalla, Seguido(pantalla, 16), {}, 1, SuperficieSDL(pantalla, 16)},
      {"half", pantalla, Seguido(pantalla, 16), {.modo = 3}, 1, ConAlfa(SuperficieSDL(pantalla, 16), 128)},
      {"level",
       pantalla,
       Seguido(pantalla, 16),
       {.modo = 6, .nivel = 12},
       1,
       ConAlfa(SuperficieSDL(pantalla, 16), 96)},
      {"add", pantalla, Seguido(pantalla, 16), {.modo = 5}, 1, nullptr},
      {"palette",
       pantalla,
       Seguido(pantalla, 8),
       {.paleta = &pantalla.paleta},
       1,
       SuperficieSDL(pantalla, 8)},
      {"enlarged", mitad, Seguido(mitad, 16), {}, 1.9f, SuperficieSDL(mitad, 16)},
      {"reduced", pantalla, Seguido(pantalla, 16), {}, 0.7f, SuperficieSDL(pantalla, 16)},
      {"figures, palette",
       figura,
       Comprimido<GraficoRLE>(figura, figura.indices),
       {.paleta = &figura.paleta},
       1,
       ConClave(SuperficieSDL(figura, 8), false)},
      {"figures, palette, rle",
       figura,
       Comprimido<GraficoRLE>(figura, figura.indices),
       {.paleta = &figura.paleta},
       1,
       ConClave(SuperficieSDL(figura, 8), true)},
      {"figures",
       figura,
       Comprimido<BufferRaster>(figura, figura.colores),
       {},
       1,
       ConClave(SuperficieSDL(figura, 16), false)},
      {"figures, rle",
       figura,
       Comprimido<BufferRaster>(figura, figura.colores),
       {},
       1,
       ConClave(SuperficieSDL(figura, 16), true)},
      {"figures, enlarged",
       figura,
       Comprimido<BufferRaster>(figura, figura.colores),
       {},
       1.5f,
       ConClave(SuperficieSDL(figura, 16), false)},
      {"figures, masked",
       figura,
       Comprimido<BufferRaster>(figura, figura.colores),
       {.mascara = &media},
       1,
       nullptr},
  };
  for (Linea& l : lineas) {
    const std::string nombre = l.nombre;
    benchmark::RegisterBenchmark((nombre + " / ours").c_str(), [&l](benchmark::State& e) { Nuestro(e, l); });
    if (l.fuente)
      benchmark::RegisterBenchmark((nombre + " / SDL2").c_str(), [&l](benchmark::State& e) { DeSDL(e, l); });
    // The sum has no SDL2 surface in the table, so pixman stands beside it instead.
    if (nombre == "add") benchmark::RegisterBenchmark("add / pixman", PixmanSuma);
  }
  return true;
}();

}  // namespace
