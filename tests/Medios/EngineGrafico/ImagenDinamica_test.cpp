#include "Medios/EngineGrafico/ImagenDinamica.h"

#include <gmock/gmock.h>

#include <functional>

#include "../../../sample/herramientas/EscritorTeselas.h"
#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Entorno.h"
#include "comun/HazPck.h"

namespace {

using testing::HasSubstr;

// Each pixel tells where it is: columns by brightness, cells by hue.
Tono TonoDe(int x, int y) {
  const float claro = static_cast<float>(60 + (x + y) % 60);
  return {claro + (x / 64 % 2 ? 30.0f : 0.0f), claro, claro + (y / 64 % 2 ? 30.0f : 0.0f)};
}

class Imagen : public Entorno {
 protected:
  static EscritorTeselas::Nivel Nivel(uint32_t zoom, int ancho, int alto) {
    EscritorTeselas::Nivel n{zoom, ancho, alto, {}, {}, {}};
    for (int y = 0; y < alto; ++y)
      for (int x = 0; x < ancho; ++x) n.tonos.push_back(TonoDe(x, y));
    return n;
  }
  // Full size, 0.7 and 0.5.
  static std::vector<EscritorTeselas::Nivel> Camara(int ancho, int alto) {
    return {Nivel(0, ancho, alto), Nivel(2, ancho / 2, alto / 2), Nivel(1, ancho * 7 / 10, alto * 7 / 10)};
  }

  void Monta(const std::function<void(EscritorTeselas&)>& cambia = [](auto&) {}) {
    EscritorTeselas e;
    e.camaras.push_back(Camara(kAncho, kAlto));
    cambia(e);
    Pon("PATIO.TES", e.Bytes());
    imagen = ImagenDinamica::Abre("PATIO.TES", nullptr);
    ASSERT_TRUE(imagen);
    cache = std::make_unique<CacheImagenDinamica>(carga, imagen);
  }

  // As a view does it, until all has arrived.
  Superficie Pinta(Punto2 desde, float escala, int ancho = 200, int alto = 150, bool mezclada = false,
                   uint16_t antes = 0x1234) {
    cache->Actualiza(0, ancho, alto, desde, escala);
    carga.ActualizaFrame();
    Superficie s(ancho, alto);
    for (int y = 0; y < alto; ++y) std::fill_n(s.Fila(y), ancho, antes);
    cache->Pinta(AreaDibujo(s), desde * -escala, false, mezclada);
    return s;
  }

  static constexpr int kAncho = 500, kAlto = 400;
  CargaDinamica carga{false};
  std::shared_ptr<ImagenDinamica> imagen;
  std::unique_ptr<CacheImagenDinamica> cache;
};

// Both are worked out with rounding, so a little apart.
void EsperaTono(uint16_t pixel, int x, int y, const std::string& donde) {
  const Tono t = TonoDe(x, y);
  const Rgb c = Rgb565(pixel);
  EXPECT_NEAR(c.r, t[0], 14) << donde;
  EXPECT_NEAR(c.g, t[1], 10) << donde;
  EXPECT_NEAR(c.b, t[2], 14) << donde;
}

TEST_F(Imagen, ShowsItsPlaceAtEachZoom) {
  Monta();
  struct Caso {
    Punto2 desde;
    float escala, factor;
  };
  for (const Caso& c : {Caso{{100, 50}, 1, 1},
                        {{100.5f, 50.25f}, 1, 1},
                        {{64, 128}, 0.7f, 0.7f},
                        {{33, 77}, 0.5f, 0.5f},
                        {{100, 50}, 1.4f, 1},
                        {{101.3f, 63.9f}, 2.8f, 1},
                        {{7, 3}, 4, 1},
                        {{20, 10}, 0.9f, 0.7f}}) {
    const Superficie s = Pinta(c.desde, c.escala);
    EXPECT_TRUE(cache->CeldasVisiblesListas());
    for (const PuntoEntero2 p : {PuntoEntero2{0, 0}, {199, 0}, {0, 149}, {63, 64}, {121, 97}, {199, 149}}) {
      // What lies under the middle of the pixel, but for one pixel of the level at rounded places.
      const float x = (c.desde.x + (static_cast<float>(p.x) + 0.5f) / c.escala) * c.factor,
                  y = (c.desde.y + (static_cast<float>(p.y) + 0.5f) / c.escala) * c.factor;
      EsperaTono(s.Fila(p.y)[p.x], static_cast<int>(x), static_cast<int>(y),
                 std::to_string(c.escala) + " at " + std::to_string(p.x) + "," + std::to_string(p.y));
    }
  }
}

TEST_F(Imagen, RestingPictureIsTheSamePixelForPixelWhereverItIsScrolled) {
  Monta();
  const Superficie todo = Pinta({0, 0}, 0.7f, 350, 280);
  for (int x = 0; x < 60; ++x) {
    const Superficie parte = Pinta({static_cast<float>(x) / 0.7f, 0}, 0.7f, 100, 20);
    EXPECT_TRUE(std::equal(parte.Fila(7), parte.Fila(7) + 100, todo.Fila(7) + x) ||
                std::equal(parte.Fila(7), parte.Fila(7) + 100, todo.Fila(7) + x - 1))
        << x;
  }
}

// Slots and their pixels are used again and again, in a grid that the view crosses.
TEST_F(Imagen, AViewThatHasComeALongWayShowsWhatANewOneDoes) {
  Monta([](EscritorTeselas& e) { e.camaras[0][0].vacias = {20}; });
  for (const float escala : {1.0f, 1.4f}) {
    for (float d = 0; d < 290; d += 29) Pinta({d, d}, escala, 100, 60);
    const Superficie llegada = Pinta({290, 130}, escala, 100, 60);
    cache = std::make_unique<CacheImagenDinamica>(carga, imagen);
    EXPECT_TRUE(llegada == Pinta({290, 130}, escala, 100, 60)) << escala;
    EXPECT_EQ(llegada.Fila(5)[5], 0) << "the cell that is left out";
    EsperaTono(llegada.Fila(0)[99], 290 + static_cast<int>(100 / escala - 0.01f), 130, "past the grid's end");
  }
}

TEST_F(Imagen, CutsAtItsEdgesAndBlendsOnDemand) {
  Monta([](EscritorTeselas& e) { e.camaras[0][0].vacias = {1}; });
  Superficie s = Pinta({-10, -10}, 1);
  EXPECT_EQ(s.Fila(50)[9], 0x1234) << "left of the picture";
  EXPECT_NE(s.Fila(50)[10], 0x1234);
  EXPECT_EQ(s.Fila(50)[10 + 64], 0) << "no tile";
  const uint16_t pixel = s.Fila(50)[20];
  s = Pinta({-10, -10}, 1, 200, 150, true, 0);
  EXPECT_EQ(s.Fila(50)[20], op565::Media().Uno(pixel, 0));
  s = Pinta({-10, -10}, 1, 200, 150, true);
  EXPECT_EQ(s.Fila(50)[10 + 64], 0x1234) << "nothing to blend";
  s = Pinta({0, 0}, 0.35f);
  EXPECT_EQ(s.Fila(0)[0], 0) << "smaller than its smallest level";
  s = Pinta({400, 300}, 2, 333, 150);
  EXPECT_EQ(s.Fila(0)[200], 0x1234) << "right of the picture";
  EXPECT_NE(s.Fila(0)[199], 0x1234);
}

TEST_F(Imagen, ChangedSceneryReplacesTiles) {
  Monta([](EscritorTeselas& e) { e.camaras[0][0].cambios = {{7, 0, 0, 9}, {8, 1, 0, 9}}; });
  const Superficie antes = Pinta({0, 0}, 1);
  imagen->AplicaCambio(7);
  const Superficie despues = Pinta({0, 0}, 1);
  EXPECT_NE(despues.Fila(0)[5], antes.Fila(0)[5]);
  EXPECT_EQ(despues.Fila(0)[5], antes.Fila(64)[64 + 5]) << "tile 9 is in the second row and column";
  EXPECT_EQ(despues.Fila(0)[64 + 5], antes.Fila(0)[64 + 5]);
}

TEST_F(Imagen, ChoosesLevelsAndFindsCamerasInTheirOrder) {
  Monta([](EscritorTeselas& e) {
    e.camaras.clear();
    for (int i = 0; i < 5; ++i)
      e.camaras.push_back({Nivel(0, 64 + i, 64), Nivel(2, 32, 32), Nivel(1, 44, 44)});
  });
  for (int i = 0; i < 5; ++i) EXPECT_EQ(imagen->EligeNivel(i, 4)->ancho, 64 + i);
  EXPECT_EQ(imagen->EligeNivel(0, 0.6f)->zoom, 2);
  EXPECT_EQ(imagen->EligeNivel(0, 0.7f)->zoom, 1);
  EXPECT_EQ(imagen->EligeNivel(0, 0.2f)->zoom, 0) << "none is small enough";
  EXPECT_TRUE(imagen->TieneNivel(0, 1));
  EXPECT_FALSE(imagen->TieneNivel(0, 3));
  EXPECT_FALSE(imagen->EligeNivel(5, 1));
}

TEST_F(Imagen, OneInAnArchiveShowsWhatALooseOneDoes) {
  Monta();
  const Superficie suelta = Pinta({100, 50}, 0.7f);
  Pon("A.PCK", HazPck({"DATA", {{"PATIO.TES", Lee("PATIO.TES")}, {"Z.TXT", "next"}}, {}}));
  ASSERT_TRUE(ficheros.Monta((carpeta / "A.PCK").string(), false));
  imagen = ImagenDinamica::Abre("DATA\\PATIO.TES", nullptr);
  ASSERT_TRUE(imagen);
  cache = std::make_unique<CacheImagenDinamica>(carga, imagen);
  EXPECT_TRUE(Pinta({100, 50}, 0.7f) == suelta);
}

TEST_F(Imagen, DamagedFilesAreRefusedByName) {
  Monta();
  const std::string bien = Lee("PATIO.TES");
  struct Caso {
    size_t donde;
    uint8_t valor;
    const char* queja;
  };
  const size_t tabla = 48 + ColoresTeselas::kBytesFichero, nivel = tabla + 8 + 3 * 4;
  for (const Caso& c : {Caso{0, 'X', "not a picture file"},
                        {6, 9, "not a picture file"},
                        {47, 0x7F, "camera table"},
                        {tabla, 11, "impossible number"},
                        {nivel + 6, 1, "too large"},
                        {nivel + 18, 9, "doesn't fit"}}) {
    std::string mal = bien;
    mal[c.donde] = static_cast<char>(c.valor);
    Pon("MAL.TES", mal);
    testing::internal::CaptureStderr();
    EXPECT_FALSE(ImagenDinamica::Abre("MAL.TES", nullptr));
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::AllOf(HasSubstr("MAL.TES"), HasSubstr(c.queja)));
  }
  EXPECT_FALSE(ImagenDinamica::Abre("FALTA.TES", nullptr));
}

TEST_F(Imagen, TileThatCannotBeReadIsReportedOnceAndLeftOut) {
  Monta();
  std::filesystem::resize_file(carpeta / "PATIO.TES", 500);
  testing::internal::CaptureStderr();
  for (int i = 0; i < 4; ++i) Pinta({0, 0}, 1);
  EXPECT_TRUE(cache->CeldasVisiblesListas()) << "nothing is waited for";
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "ERR: PATIO.TES: a part of the picture can't be read\n");
}

// Views scroll, change their size and go while their tiles are read.
TEST_F(Imagen, ReaderKeepsUpWithViewsThatComeAndGo) {
  Monta();
  CargaDinamica conHilo(true);
  for (int i = 0; i < 100; ++i) {
    CacheImagenDinamica una(conHilo, imagen), otra(conHilo, imagen);
    for (int k = 0; k < 5; ++k) {
      una.Actualiza(0, 200, 150, {static_cast<float>(k * 60), 0}, k % 2 ? 1.0f : 0.5f);
      otra.Actualiza(0, 300 + 64 * k, 150, {0, 0}, 1);
      conHilo.ActualizaFrame();
    }
  }
  CacheImagenDinamica ultima(conHilo, imagen);
  const auto actualiza = [&] {
    ultima.Actualiza(0, 200, 150, {50, 50}, 1);
    conHilo.ActualizaFrame();
  };
  for (actualiza(); !ultima.CeldasVisiblesListas(); actualiza()) std::this_thread::yield();
  Superficie s(200, 150);
  ultima.Pinta(AreaDibujo(s), {-50, -50}, false, false);
  for (const int x : {0, 100, 199}) EsperaTono(s.Fila(100)[x], x + 50, 150, std::to_string(x));
}

}  // namespace
