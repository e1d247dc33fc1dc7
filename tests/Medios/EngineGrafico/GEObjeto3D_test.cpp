/*
 * Checks how flat things, sprites and polygons, are placed and painted in a view. Each object
 * first works out its rectangle with PreparaVista and is then painted with PintaConMascara for the
 * same view number. Liso makes graphics of a single colour, and Pintado finds that colour again on
 * the surface, so the tests compare where something was expected with where it landed. Tapa stands
 * in for the scenery that hides part of a sprite.
 */
#include "Medios/EngineGrafico/GEObjeto3D.h"

#include <gtest/gtest.h>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEObjetoPoligono.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE16.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

GraficoPixels Liso(int ancho, int alto, uint16_t color) {
  GraficoPixels g;
  g.Crea(ancho, alto, 16);
  // Fills all rows in one go, which relies on them lying one after another without gaps.
  std::fill_n(g.Fila<uint16_t>(0), ancho * alto, color);
  // The graphic's point is the middle of its lower edge, so it stands on the place where it is
  // put.
  g.puntoX = ancho / 2;
  g.puntoY = alto;
  return g;
}

Rect Pintado(const Superficie& s, uint16_t color) {
  int x0 = s.Ancho(), y0 = s.Alto(), x1 = 0, y1 = 0;
  for (int y = 0; y < s.Alto(); ++y)
    for (int x = 0; x < s.Ancho(); ++x)
      if (s.Fila(y)[x] == color) {
        x0 = std::min(x0, x), x1 = std::max(x1, x + 1);
        y0 = std::min(y0, y), y1 = std::max(y1, y + 1);
      }
  // If the colour isn't found, the right end stays left of the left one, and the size becomes 0
  // instead of negative.
  return {x0, y0, std::max(x1 - x0, 0), std::max(y1 - y0, 0)};
}

// Hides the columns from one on.
class Tapa : public MascaraGrafica {
 public:
  explicit Tapa(int c) : columna(c) {}
  void Posiciona(const Rect&) override {}
  bool FilaMascara(int, int x, int cuenta, FilaDeMascara& bytes, int) override {
    // Columns count from the left edge of what is masked, not from that of the view: a sprite at x
    // = 15 still loses its fifth column with columna 4.
    for (int i = 0; i < cuenta; ++i) bytes[static_cast<size_t>(i)] = x + i >= columna ? kOculto : kVisible;
    return false;
  }
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& b, float) override {
    return FilaMascara(fila, x, cuenta, b, 0);
  }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect&, int) override { return nullptr; }
  int columna;
};

}  // namespace

TEST(GEObjetoSprite, StandsInTheSceneInItsSize) {
  const GraficoPixels g = Liso(10, 8, 7);
  for (const float escala : {1.0f, 2.0f, 0.5f}) {
    GEObjetoSprite sprite;
    sprite.PonGrafico(&g);
    sprite.escala = escala;
    sprite.sitio = {20, 0, 0};
    const CamaraVista camara(0, mates::DeGrados(90), {50, 50, 0});
    // The item heads up the screen, and so does the sprite's place.
    ASSERT_TRUE(sprite.PreparaVista(3, camara, {0, 0, 0}, mates::DeGrados(90), {}, 1));
    EXPECT_FALSE(sprite.GetRectVista(0));
    const int ancho = static_cast<int>(10 * escala), alto = static_cast<int>(8 * escala);
    const Rect rect = *sprite.GetRectVista(3);
    EXPECT_EQ(rect.ancho, ancho);
    EXPECT_NEAR(rect.x, 50 - ancho / 2, 1);
    EXPECT_NEAR(rect.y, 30 - alto, 1);
    Superficie hoja(100, 100);
    sprite.PintaConMascara(AreaDibujo(hoja), 3, camara, {{10, 5}, 1}, nullptr);
    // The picture begins at (10, 5) of the view, so everything lands that much further left and
    // up.
    EXPECT_EQ(Pintado(hoja, 7), (Rect{rect.x - 10, rect.y - 5, ancho, alto})) << escala;
  }
}

TEST(GEObjetoSprite, ShowsTheSideThatIsSeen) {
  std::vector<GraficoPixels> lados;
  // Side i has colour i + 1, since 0 is what an empty surface holds.
  for (int i = 0; i < 8; ++i) lados.push_back(Liso(2, 2, static_cast<uint16_t>(i + 1)));
  GEObjetoSprite sprite;
  std::vector<const Grafico*> punteros;
  // Pointers are taken only once the vector is full; growing it later would leave them dangling.
  for (const GraficoPixels& g : lados) punteros.push_back(&g);
  sprite.PonDirecciones(punteros);
  const struct {
    int giro, rumbo;
    uint16_t lado;
  } casos[] = {{0, 0, 0}, {0, -45, 1}, {90, 0, 2}, {90, 90, 0}, {0, 10, 7}};
  for (const auto& c : casos) {
    const CamaraVista camara(mates::DeGrados(c.giro + 1), mates::DeGrados(40), {5, 5, 0});
    ASSERT_TRUE(sprite.PreparaVista(0, camara, {}, mates::DeGrados(c.rumbo), {}, 1));
    Superficie hoja(10, 10);
    sprite.PintaConMascara(AreaDibujo(hoja), 0, camara, {}, nullptr);
    EXPECT_EQ(Pintado(hoja, c.lado + 1).ancho, 2) << c.giro << " " << c.rumbo;
  }
}

TEST(GEObjetoSprite, HidesBehindTheSceneryAsItIsTold) {
  const GraficoPixels g = Liso(10, 8, 7);
  const CamaraVista camara(0, mates::DeGrados(90), {20, 20, 0});
  using enum GEObjetoSprite::Tapado;
  const struct {
    GEObjetoSprite::Tapado tapado;
    int columna, ancho;
  } casos[] = {
      {Siempre, 4, 4}, {SiElCentroLoEsta, 4, 4}, {SiElCentroLoEsta, 5, 10}, {Nunca, 4, 10}, {Siempre, 0, 0}};
  for (const auto& c : casos) {
    GEObjetoSprite sprite;
    sprite.PonGrafico(&g);
    sprite.tapado = c.tapado;
    sprite.PreparaVista(0, camara, {}, 0, {}, 1);
    Superficie hoja(40, 40);
    Tapa tapa(c.columna);
    sprite.PintaConMascara(AreaDibujo(hoja), 0, camara, {}, &tapa);
    EXPECT_EQ(Pintado(hoja, 7).ancho, c.ancho) << c.columna;
  }
}

TEST(GEObjetoPoligono, IsSeenFromBothSides) {
  const CamaraVista camara(0, mates::DeGrados(90), {50, 50, 0});
  std::vector<Vector3> puntos{{-10, -5, 0}, {10, -5, 0}, {10, 5, 0}, {-10, 5, 0}};
  for (int vez = 0; vez < 2; ++vez) {
    GEObjetoPoligono poligono(puntos, 7, kSolido, 5);
    ASSERT_TRUE(poligono.PreparaVista(0, camara, {0.5f, 0.5f, 0}, 0, {}, 1));
    // From 40.5 to 60.5 across and from 44.5 to 54.5 down, rounded outwards to whole pixels.
    EXPECT_EQ(*poligono.GetRectVista(0), (Rect{40, 44, 21, 11}));
    Superficie hoja(100, 100);
    poligono.PintaConMascara(AreaDibujo(hoja), 0, camara, {{0, 0}, 2}, nullptr);
    // At zoom 2 it begins at (81, 89) and would end at (121, 109), but the surface stops at 100.
    EXPECT_EQ(Pintado(hoja, 7), (Rect{81, 89, 19, 11}));
    // The second round has the corners in the opposite order, as if seen from behind.
    std::reverse(puntos.begin(), puntos.end());
  }
}
