// Streamed pictures in a view: their ground beside pixman's copies of a whole picture, their tiles beside
// JPEG's.
#include <benchmark/benchmark.h>
#include <pixman.h>

#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

#include <jpeglib.h>

#include "../sample/herramientas/EscritorTeselas.h"
#include "EngineGrafico/CacheImagenDinamica.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "LibreriaGrafica/Superficie.h"

namespace {

constexpr int kAncho = 640, kAlto = 480, kLado = 1024;

// From 0 to 1.
float Ruido(int x, int y) {
  return static_cast<float>((static_cast<uint32_t>(x) * 73856093u ^ static_cast<uint32_t>(y) * 19349663u) %
                            1021u) /
         1020;
}

EscritorTeselas::Nivel Campo(int lado) {
  EscritorTeselas::Nivel n{0, lado, lado, {}, {}, {}};
  for (int y = 0; y < lado; ++y)
    for (int x = 0; x < lado; ++x)
      n.tonos.push_back({60 + 60 * Ruido(x / 3, y / 3), 90 + 40 * Ruido(x, y), 50});
  return n;
}

std::shared_ptr<const ImagenDinamica> Imagen() {
  static const auto imagen = [] {
    EscritorTeselas e;
    e.camaras = {{Campo(kLado)}};
    auto bytes = std::make_shared<std::string>(e.Bytes());
    return std::shared_ptr<const ImagenDinamica>(ImagenDinamica::Lee(
        [bytes](uint64_t desde, std::span<uint8_t> trozo) {
          return desde + trozo.size() <= bytes->size() &&
                 bytes->copy(reinterpret_cast<char*>(trozo.data()), trozo.size(), desde);
        },
        bytes->size(), "bench", nullptr));
  }();
  return imagen;
}

float Escala(const benchmark::State& estado) { return static_cast<float>(estado.range(0)) / 10; }

void PorPixel(benchmark::State& estado) { estado.SetItemsProcessed(estado.iterations() * kAncho * kAlto); }

void Suelo(benchmark::State& estado) {
  CargaDinamica carga(false);
  CacheImagenDinamica cache(carga, Imagen());
  Superficie s(kAncho, kAlto);
  const float escala = Escala(estado);
  cache.Actualiza(0, kAncho, kAlto, {101, 77}, escala);
  carga.ActualizaFrame();
  for (auto _ : estado) {
    cache.Pinta(AreaDibujo(s), Punto2{101, 77} * -escala, false, false);
    benchmark::DoNotOptimize(s.Fila(0));
    benchmark::ClobberMemory();
  }
  PorPixel(estado);
}
BENCHMARK(Suelo)->Name("ground, zoom x 10 / ours")->Arg(10)->Arg(14)->Arg(28);

void SueloPixman(benchmark::State& estado) {
  Superficie fuente(kLado, kLado), destino(kAncho, kAlto);
  const auto imagen = [](Superficie& s) {
    return pixman_image_create_bits(PIXMAN_r5g6b5, s.Ancho(), s.Alto(),
                                    reinterpret_cast<uint32_t*>(s.Fila(0)), s.Paso() * 2);
  };
  pixman_image_t *const f = imagen(fuente), *const d = imagen(destino);
  pixman_transform_t t;
  const pixman_fixed_t paso = pixman_double_to_fixed(1.0 / static_cast<double>(Escala(estado)));
  pixman_transform_init_scale(&t, paso, paso);
  if (estado.range(0) != 10) pixman_image_set_transform(f, &t);
  pixman_image_set_filter(f, PIXMAN_FILTER_NEAREST, nullptr, 0);
  for (auto _ : estado) {
    pixman_image_composite32(PIXMAN_OP_SRC, f, nullptr, d, 101, 77, 0, 0, 0, 0, kAncho, kAlto);
    benchmark::ClobberMemory();
  }
  PorPixel(estado);
  pixman_image_unref(f);
  pixman_image_unref(d);
}
BENCHMARK(SueloPixman)->Name("ground, zoom x 10 / pixman")->Arg(10)->Arg(14)->Arg(28);

void Tesela(benchmark::State& estado) {
  const auto imagen = Imagen();
  TeselaCodificada tesela;
  PixelesTesela pixeles;
  if (!imagen->LeeTesela(imagen->Niveles(0)[0].LugarTesela(0), tesela))
    return estado.SkipWithError("no tile");
  for (auto _ : estado) {
    Descomprime(tesela, imagen->Colores().Colores(false), pixeles);
    benchmark::DoNotOptimize(pixeles);
  }
}
BENCHMARK(Tesela)->Name("unpack a tile / ours");

void TeselaJpeg(benchmark::State& estado) {
  const EscritorTeselas::Nivel campo = Campo(kLadoTesela);
  std::vector<uint8_t> rgb;
  for (const Tono& t : campo.tonos)
    for (const float canal : t) rgb.push_back(static_cast<uint8_t>(canal));
  jpeg_error_mgr errores;
  jpeg_compress_struct c{};
  c.err = jpeg_std_error(&errores);
  jpeg_create_compress(&c);
  unsigned char* bytes = nullptr;
  unsigned long cuantos = 0;
  jpeg_mem_dest(&c, &bytes, &cuantos);
  c.image_width = c.image_height = kLadoTesela;
  c.input_components = 3;
  c.in_color_space = JCS_RGB;
  jpeg_set_defaults(&c);
  jpeg_start_compress(&c, TRUE);
  for (size_t y = 0; y < kLadoTesela; ++y) {
    JSAMPROW fila = &rgb[y * kLadoTesela * 3];
    jpeg_write_scanlines(&c, &fila, 1);
  }
  jpeg_finish_compress(&c);
  jpeg_destroy_compress(&c);

  PixelesTesela pixeles;
  jpeg_decompress_struct d{};
  d.err = &errores;
  jpeg_create_decompress(&d);
  for (auto _ : estado) {
    jpeg_mem_src(&d, bytes, cuantos);
    jpeg_read_header(&d, TRUE);
    d.out_color_space = JCS_RGB565;
    d.dither_mode = JDITHER_NONE;
    jpeg_start_decompress(&d);
    while (d.output_scanline < kLadoTesela) {
      auto fila = reinterpret_cast<JSAMPROW>(&pixeles[size_t{d.output_scanline} * kLadoTesela]);
      jpeg_read_scanlines(&d, &fila, 1);
    }
    jpeg_finish_decompress(&d);
    benchmark::DoNotOptimize(pixeles);
  }
  jpeg_destroy_decompress(&d);
  std::free(bytes);
}
BENCHMARK(TeselaJpeg)->Name("unpack a tile / libjpeg-turbo");

}  // namespace
