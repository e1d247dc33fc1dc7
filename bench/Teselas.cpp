// Streamed pictures in a view: their ground beside pixman's copies of a whole picture, their tiles beside
// JPEG's, and a view read anew from its file beside OpenSlide.
#include <benchmark/benchmark.h>
#include <openslide.h>
#include <pixman.h>
#include <tiffio.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include <jpeglib.h>

#include "../sample/herramientas/EscritorTeselas.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

constexpr int kAncho = 640, kAlto = 480, kLado = 1024;

using PixelesTesela = std::array<uint16_t, kLadoTesela * kLadoTesela>;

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
    Descomprime(tesela, imagen->Colores().Colores(false), pixeles.data(), kLadoTesela);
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

// --- A view at half size, of which nothing has been read yet, from a picture of three levels ---

constexpr int kLadoGrande = 2048;

struct FicheroTemporal {
  ~FicheroTemporal() { std::filesystem::remove(ruta); }
  std::filesystem::path ruta =
      std::filesystem::temp_directory_path() / ("NIVELES" + std::to_string(getpid()));
};

void Vista(benchmark::State& estado) {
  EscritorTeselas escritor;
  escritor.camaras = {{Campo(kLadoGrande), Campo(kLadoGrande / 2), Campo(kLadoGrande / 4)}};
  for (uint32_t i = 0; i < 3; ++i) escritor.camaras[0][i].zoom = 2 * i;
  const FicheroTemporal f;
  std::ofstream(f.ruta, std::ios::binary) << escritor.Bytes();
  SistemaFicheros ficheros;
  ficheros.Inicia(f.ruta.parent_path().string() + "/");
  sistemaFicheros = &ficheros;
  const std::shared_ptr<const ImagenDinamica> imagen = ImagenDinamica::Abre(f.ruta.filename(), nullptr);
  sistemaFicheros = nullptr;
  if (!imagen) return estado.SkipWithError("no picture");
  CargaDinamica carga(false);
  Superficie s(kAncho, kAlto);
  for (auto _ : estado) {
    CacheImagenDinamica cache(carga, imagen);
    cache.Actualiza(0, kAncho, kAlto, {202, 154}, 0.5f);
    carga.ActualizaFrame();
    cache.Pinta(AreaDibujo(s), {-101, -77}, false, false);
  }
}
BENCHMARK(Vista)->Name("a new view / ours");

// Uncompressed, which is what it reads fastest.
void EscribePiramide(const std::filesystem::path& ruta) {
  TIFF* const tiff = TIFFOpen(ruta.c_str(), "w");
  for (int lado = kLadoGrande; lado >= kLadoGrande / 4; lado /= 2) {
    for (const auto& [campo, valor] : std::initializer_list<std::pair<uint32_t, int>>{
             {TIFFTAG_SUBFILETYPE, lado < kLadoGrande ? FILETYPE_REDUCEDIMAGE : 0},
             {TIFFTAG_IMAGEWIDTH, lado},
             {TIFFTAG_IMAGELENGTH, lado},
             {TIFFTAG_TILEWIDTH, kLadoTesela},
             {TIFFTAG_TILELENGTH, kLadoTesela},
             {TIFFTAG_SAMPLESPERPIXEL, 3},
             {TIFFTAG_BITSPERSAMPLE, 8},
             {TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_RGB},
             {TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG},
             {TIFFTAG_COMPRESSION, COMPRESSION_NONE}})
      TIFFSetField(tiff, campo, valor);
    std::vector<uint8_t> tesela(kLadoTesela * kLadoTesela * 3, 90);
    for (uint32_t i = 0; i < TIFFNumberOfTiles(tiff); ++i)
      TIFFWriteEncodedTile(tiff, i, tesela.data(), std::ssize(tesela));
    TIFFWriteDirectory(tiff);
  }
  TIFFClose(tiff);
}

void VistaOpenSlide(benchmark::State& estado) {
  const FicheroTemporal f;
  EscribePiramide(f.ruta);
  std::vector<uint32_t> pixeles(kAncho * kAlto);
  for (auto _ : estado) {
    estado.PauseTiming();
    const std::unique_ptr<openslide_t, void (*)(openslide_t*)> lamina(openslide_open(f.ruta.c_str()),
                                                                      openslide_close);
    if (!lamina) return estado.SkipWithError("no picture");
    estado.ResumeTiming();
    openslide_read_region(lamina.get(), pixeles.data(), 202, 154,
                          openslide_get_best_level_for_downsample(lamina.get(), 2), kAncho, kAlto);
  }
  if (pixeles.back() == 0) estado.SkipWithError("nothing was read");
}
BENCHMARK(VistaOpenSlide)->Name("a new view / OpenSlide");

}  // namespace
