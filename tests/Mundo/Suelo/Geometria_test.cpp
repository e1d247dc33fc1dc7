#include "Mundo/Suelo/Geometria.h"

#include <gtest/gtest.h>

#include "Base/utils/Matematica.h"

using namespace geometria;

static std::string Texto(const std::optional<Corte>& c) {
  if (!c) return "none";
  char texto[80];
  std::snprintf(texto, sizeof texto, "%g %g t %g s %g", c->punto.x, c->punto.y, c->t, c->s);
  return texto;
}

TEST(Geometria, LinesMeetWhereTheyReach) {
  const Punto2 a{0, 0}, b{10, 0};
  EXPECT_EQ(Texto(CortaSegmentos(a, b, {5, -5}, {5, 15})), "5 0 t 0.5 s 0.25");
  EXPECT_EQ(Texto(CortaSegmentos(a, b, {5, 5}, {5, 15})), "none");
  EXPECT_EQ(Texto(CortaRectas(a, b, {5, 5}, {5, 15})), "5 0 t 0.5 s -0.5");
  EXPECT_EQ(Texto(CortaSegmentos(a, b, {5, 0}, {15, 0})), "none");  // on one line
  EXPECT_EQ(Texto(CortaRecta(a, b, {5, 5}, {0, 1})), "5 0 t 0.5 s -5");
  EXPECT_EQ(Texto(CortaRecta(a, b, {15, 5}, {0, 1})), "none");
  EXPECT_EQ(Texto(CortaRayo(a, b, {5, 5}, {0, 1})), "none");
  EXPECT_EQ(Texto(CortaRayo(a, b, {5, 0}, {0, 1})), "5 0 t 0.5 s 0");  // starts on it
  EXPECT_EQ(Texto(CortaRayoConRecta({5, 5}, {0, -1}, a, {1, 0})), "5 0 t 5 s 5");
  EXPECT_EQ(Texto(CortaRayoConRecta({5, 5}, {0, 1}, a, {1, 0})), "none");
}

TEST(Geometria, TheNearestPointStaysOnTheSegment) {
  const Cercano lado = MasCercanoDeSegmento({0, 0}, {10, 0}, {4, 3});
  EXPECT_EQ(lado.punto, (Punto2{4, 0}));
  EXPECT_EQ(lado.distancia, 3);
  EXPECT_FALSE(lado.enExtremo);
  const Cercano fin = MasCercanoDeSegmento({0, 0}, {10, 0}, {13, 4});
  EXPECT_EQ(fin.punto, (Punto2{10, 0}));
  EXPECT_EQ(fin.t, 1);
  EXPECT_EQ(fin.distancia, 5);
  EXPECT_TRUE(fin.enExtremo);
  EXPECT_EQ(MasCercanoDeRecta({0, 0}, {10, 0}, {13, 4}).punto, (Punto2{13, 0}));
  EXPECT_EQ(MasCercanoDeSegmento({1, 1}, {1, 1}, {4, 5}).distancia, 5);  // one without length is a point
  EXPECT_EQ(ProyectaPuntoEnSegmento({13, 4}, {0, 0}, {10, 0}, 5), (Punto2{10, 5}));
}

TEST(Geometria, PointsBesideAPointLieAcrossTheLine) {
  const auto lados = PuntosLaterales({5, 2}, 10, {0, 0}, {10, 0});
  ASSERT_TRUE(lados);
  EXPECT_EQ((*lados)[0], (Punto2{5, -8}));  // towards the line first
  EXPECT_EQ((*lados)[1], (Punto2{5, 12}));
  EXPECT_EQ((*PuntosLaterales({5, 0}, 10, {0, 0}, {10, 0}))[0], (Punto2{5, 10}));
  EXPECT_FALSE(PuntosLaterales({10, 2}, 10, {0, 0}, {10, 0}));
}

TEST(Geometria, PlanesGoThroughTheirPoints) {
  const auto plano = PlanoPorTresPuntos({0, 0, 5}, {10, 0, 15}, {0, 10, 0});
  ASSERT_TRUE(plano);
  EXPECT_FLOAT_EQ(plano->a, 1);
  EXPECT_FLOAT_EQ(plano->b, -0.5f);
  EXPECT_FLOAT_EQ(plano->c, 5);
  EXPECT_FALSE(PlanoPorTresPuntos({0, 0, 0}, {1, 1, 0}, {2, 2, 9}));
  EXPECT_FLOAT_EQ(InclinacionesDePlano({1, 0, 0}).x, static_cast<float>(mates::kPi / 4));
  EXPECT_EQ(InclinacionesDePlano({1, 0, 0}).y, 0);
}

TEST(Geometria, WhatTouchesARectangle) {
  const Limites r{0, 0, 10, 10};
  EXPECT_TRUE(PoligonoSolapaRectangulo(r, std::vector<Punto2>{{-99, -99}, {99, -99}, {99, 99}, {-99, 99}}));
  EXPECT_TRUE(PoligonoSolapaRectangulo(r, std::vector<Punto2>{{5, 5}, {50, 5}, {50, 50}}));
  EXPECT_FALSE(PoligonoSolapaRectangulo(r, std::vector<Punto2>{{20, 0}, {50, -40}, {50, 40}}));
  EXPECT_FALSE(PoligonoSolapaRectangulo(r, std::vector<Punto2>{{20, 20}, {50, 20}, {50, 50}}));
  EXPECT_TRUE(PoligonoSolapaRectangulo(r, std::vector<Punto2>{{-5, 0}, {15, 0}, {15, 50}, {-5, 50}}));
  EXPECT_FALSE(PoligonoSolapaRectangulo(r, {}));
  EXPECT_TRUE(SegmentoSolapaRectangulo(r, {-5, 5}, {5, -5}));  // just a corner
  EXPECT_FALSE(SegmentoSolapaRectangulo(r, {-5, 4}, {4, -5}));
  EXPECT_FALSE(SegmentoSolapaRectangulo(r, {20, 20}, {50, 50}));
}

TEST(Geometria, ALineLeavesARectangleByOneSide) {
  const Limites r{0, 0, 10, 10};
  EXPECT_EQ(LadoSalidaRectangulo(r, {5, 5}, {1, 0.1f}), Lado::Derecha);
  EXPECT_EQ(LadoSalidaRectangulo(r, {5, 5}, {-1, 0.1f}), Lado::Izquierda);
  EXPECT_EQ(LadoSalidaRectangulo(r, {5, 5}, {0.1f, 1}), Lado::Arriba);
  EXPECT_EQ(LadoSalidaRectangulo(r, {5, 5}, {0.1f, -1}), Lado::Abajo);
  EXPECT_EQ(LadoSalidaRectangulo(r, {5, 25}, {1, 0}), Lado::Ninguno);
}

TEST(Geometria, SegmentsAndPolygonsMeetCircles) {
  struct {
    Punto2 p, direccion;
    CorteCirculo corte;
  } casos[] = {{{-20, 0}, {40, 0}, CorteCirculo::Dos},    {{0, 0}, {40, 0}, CorteCirculo::Uno},
               {{-2, 0}, {4, 0}, CorteCirculo::Dentro},   {{-20, 10}, {40, 0}, CorteCirculo::Ninguno},
               {{-20, 0}, {5, 0}, CorteCirculo::Ninguno}, {{1, 0}, {0, 0}, CorteCirculo::Dentro},
               {{11, 0}, {0, 0}, CorteCirculo::Ninguno}};
  for (const auto& caso : casos)
    EXPECT_EQ(SegmentoCirculo({0, 0}, 10, caso.p, caso.direccion).corte, caso.corte) << caso.p.x;
  EXPECT_FLOAT_EQ(SegmentoCirculo({0, 0}, 10, {-20, 0}, {40, 0}).entra, 0.25f);

  const std::vector<Punto2> cuadrado{{0, 0}, {100, 0}, {100, 100}, {0, 100}};
  EXPECT_TRUE(CirculoTocaPoligono({50, 50}, 3, cuadrado));
  EXPECT_TRUE(CirculoTocaPoligono({97, 50}, 3, cuadrado));  // inside, against a side
  EXPECT_TRUE(CirculoTocaPoligono({102, 50}, 3, cuadrado));
  EXPECT_TRUE(CirculoTocaPoligono({103, 104}, 5, cuadrado));
  EXPECT_FALSE(CirculoTocaPoligono({103, 104}, 4.9f, cuadrado));
}
