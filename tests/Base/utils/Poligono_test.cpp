#include "Base/utils/Poligono.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "Base/utils/Cuadratica.h"
#include "Base/utils/GeneradorAleatorio.h"

using Vertices = std::vector<Punto2>;

namespace {
const Vertices kCuadro = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
}

TEST(Poligono, PointsOnTheOutline) {
  const struct {
    Punto2 p;
    bool contiene, conBorde;
  } casos[] = {{{5, 5}, true, true},  {{15, 5}, false, false}, {{-1, 10}, false, false},
               {{0, 5}, true, true},  {{10, 5}, false, true},  {{5, 0}, true, true},
               {{5, 10}, true, true}, {{10, 10}, false, true}};
  Vertices alReves(kCuadro.rbegin(), kCuadro.rend());
  for (const auto& caso : casos) {
    SCOPED_TRACE(testing::Message() << caso.p.x << ", " << caso.p.y);
    for (const Vertices& v : {kCuadro, alReves}) {
      EXPECT_EQ(poligono::Contiene(v, caso.p), caso.contiene);
      EXPECT_EQ(poligono::ContieneConBorde(v, caso.p), caso.conBorde);
    }
  }
  const Vertices punta = {{5, 0}, {10, 10}, {0, 10}};
  EXPECT_FALSE(poligono::Contiene(punta, {2, 0}));
  EXPECT_FALSE(poligono::Contiene({}, {0, 0}));
  EXPECT_FALSE(poligono::ContieneConBorde({}, {0, 0}));
}

// Corners on whole numbers put many of them level with the points, where crossings are easily counted
// wrongly.
TEST(Poligono, ConcaveOutlinesAgreeWithAFinePointBesideTheLine) {
  GeneradorAleatorio azar("POLIGONO");
  int dentro = 0;
  for (int n = 0; n < 3000; ++n) {
    Vertices v(3 + azar.Siguiente() % 6);
    for (Punto2& p : v)
      p = {static_cast<float>(azar.Siguiente() % 9), static_cast<float>(azar.Siguiente() % 9)};
    const Punto2 p{azar.Siguiente() % 9 + 0.5f, static_cast<float>(azar.Siguiente() % 9)};
    if (std::ranges::any_of(v, [&, a = v.back()](Punto2 b) mutable {
          const Punto2 de = std::exchange(a, b);
          return (b.x - de.x) * (p.y - de.y) == (b.y - de.y) * (p.x - de.x);
        }))
      continue;  // on the line of an edge
    const Punto2 encima{p.x, p.y + 0.001f};
    EXPECT_EQ(poligono::Contiene(v, p), poligono::Contiene(v, encima));
    EXPECT_EQ(poligono::ContieneConBorde(v, p), poligono::ContieneConBorde(v, encima));
    dentro += poligono::Contiene(v, p);
  }
  EXPECT_GT(dentro, 100);
}

TEST(Poligono, Overlap) {
  const auto en = [](float x, float y, float ancho, float alto) {
    return Vertices{{x, y}, {x + ancho, y}, {x + ancho, y + alto}, {x, y + alto}};
  };
  const struct {
    Vertices otro;
    bool solapan;
  } casos[] = {{en(-5, 4, 20, 2), true},  // a cross: no corner inside the other
               {en(4, 4, 2, 2), true},
               {en(-5, -5, 30, 30), true},
               {en(11, 0, 5, 5), false},
               {{}, false}};
  for (const auto& caso : casos) {
    EXPECT_EQ(poligono::Solapan(kCuadro, caso.otro), caso.solapan);
    EXPECT_EQ(poligono::Solapan(caso.otro, kCuadro), caso.solapan);
  }
}

TEST(Poligono, OrientationOfConvexOutlines) {
  const struct {
    Vertices v;
    int giro;
  } casos[] = {{kCuadro, 1},
               {{{0, 0}, {5, 0}, {10, 0}, {10, 10}}, 1},            // a corner on a straight edge
               {{{0, 0}, {10, 0}, {5, 2}, {5, 10}}, 0},             // concave
               {{{0, 10}, {6, -8}, {-9, 3}, {9, 3}, {-6, -8}}, 0},  // a star turns one way only
               {{{0, 0}, {5, 5}, {10, 10}}, 0},
               {{{0, 0}, {5, 5}}, 0}};
  for (auto [v, giro] : casos) {
    EXPECT_EQ(poligono::GiroConvexo(v), giro);
    EXPECT_EQ(poligono::OrientaNegativo(v), giro != 0);
    EXPECT_EQ(poligono::GiroConvexo(v), -giro);
    EXPECT_EQ(poligono::OrientaPositivo(v), giro != 0);
    EXPECT_EQ(poligono::GiroConvexo(v), giro);
  }
}

TEST(Poligono, RepeatedVerticesGo) {
  Vertices v = {{0, 0}, {0, 0}, {1, 0}, {1, 1}, {0, 0}};
  poligono::QuitaRepetidos(v);
  EXPECT_EQ(v, (Vertices{{0, 0}, {1, 0}, {1, 1}}));
  v = {{0, 0}, {0, 0}, {1, 1}};
  poligono::QuitaRepetidos(v);
  EXPECT_TRUE(v.empty());
}

TEST(Poligono, PlacedInTheWorld) {
  const Vertices v = poligono::Coloca(Vertices{{10, 0}, {0, 2}}, {100, 200}, 0x40000000);
  EXPECT_EQ(v, (Vertices{{100, 210}, {102, 200}}));
}

TEST(Cuadratica, Roots) {
  const struct {
    double a, b, c;
    int cuantas;
    double r1, r2;
  } casos[] = {
      {1, -3, 2, 2, 1, 2}, {1, 2, 1, 1, -1, -1}, {1, 0, 1, 0, 0, 0},         {0, 2, -4, 1, 2, 2},
      {0, 0, 5, 0, 0, 0},  {-1, 0, 4, 2, -2, 2}, {1, 1e8, 1, 2, -1e8, -1e-8}};  // the plain formula gives 0
                                                                                // for the small one
  for (const auto& caso : casos) {
    const Raices r = ResuelveCuadratica(caso.a, caso.b, caso.c);
    EXPECT_EQ(r.cuantas, caso.cuantas);
    EXPECT_DOUBLE_EQ(r.r1, caso.r1);
    EXPECT_DOUBLE_EQ(r.r2, caso.r2);
  }
}

TEST(Cuadratica, SegmentAndCircle) {
  const auto cortes = [](Punto2 direccion) {
    return CortesSegmentoCirculo({-20, 0}, direccion, {0, 0}, 100);
  };
  EXPECT_EQ(cortes({40, 0}).cuantas, 2);
  EXPECT_EQ(cortes({40, 0}).r1, 0.25);
  EXPECT_EQ(cortes({40, 0}).r2, 0.75);
  EXPECT_EQ(cortes({15, 0}).cuantas, 1);
  EXPECT_EQ(cortes({5, 0}).cuantas, 0);
  EXPECT_EQ(cortes({0, 0}).cuantas, 0);
}
