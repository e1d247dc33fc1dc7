// The thread that reads tiles, under the thread sanitizer, which fails the program when it sees a race.
#include <gtest/gtest.h>

#include <cstdio>

#include "../../sample/herramientas/EscritorTeselas.h"
#include "Base/Plataforma/Ficheros.h"
#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr int kLado = 384, kAncho = 150, kAlto = 100;

// Two levels in a real file. Its first cell can change, and the last tile of all can't be read.
std::shared_ptr<ImagenDinamica> Imagen() {
  const auto nivel = [](uint32_t zoom, int lado) {
    return EscritorTeselas::Nivel{
        zoom,           lado, lado, std::vector(static_cast<size_t>(lado * lado), Tono{200, 200, 200}),
        {{1, 0, 0, 2}}, {}};
  };
  EscritorTeselas e;
  e.camaras = {{nivel(0, kLado), nivel(2, kLado / 2)}};
  const std::string bytes = e.Bytes();
  const std::shared_ptr<std::FILE> f(std::tmpfile(), [](std::FILE* abierto) { std::fclose(abierto); });
  std::fwrite(bytes.data(), 1, bytes.size() - 1, f.get());
  std::fflush(f.get());
  return ImagenDinamica::Lee(
      [f](uint64_t desde, std::span<uint8_t> trozo) { return plataforma::LeeEn(f.get(), desde, trozo); },
      bytes.size(), "test", nullptr);
}

TEST(CargaDinamica, ViewsScrollZoomAndGoWhileTheirTilesAreRead) {
  Superficie s(kAncho, kAlto);
  for (int vez = 0; vez < 6; ++vez) {
    CargaDinamica carga(true);
    const auto imagen = Imagen();
    ASSERT_TRUE(imagen);
    CacheImagenDinamica fija(carga, imagen);
    for (int i = 0; i < 40; ++i) {
      CacheImagenDinamica pasajera(carga, imagen);
      if (i == 20) imagen->AplicaCambio(1);
      for (int k = 0; k < 4; ++k) {
        const Punto2 desde{static_cast<float>(k * 70), static_cast<float>(i * 6)};
        const float escala = (i + k / 2) % 2 ? 1.0f : 0.5f;
        pasajera.Actualiza(0, kAncho, kAlto, desde, escala);
        fija.Actualiza(0, kAncho, kAlto, {}, 1);
        carga.ActualizaFrame();
        pasajera.Pinta(AreaDibujo(s), desde * -escala, false, false);
      }
    }
    while (!fija.CeldasVisiblesListas()) carga.ActualizaFrame();
    fija.Pinta(AreaDibujo(s), {}, false, false);
    EXPECT_NEAR(Rgb565(s.Fila(kAlto - 1)[kAncho - 1]).g, 200, 10);

    // The loader ends with reads under way.
    fija.Actualiza(0, kAncho, kAlto, {}, 0.5f);
    carga.ActualizaFrame();
  }
}

}  // namespace
