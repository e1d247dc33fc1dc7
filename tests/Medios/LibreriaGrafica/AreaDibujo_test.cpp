#include "Medios/LibreriaGrafica/AreaDibujo.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <random>

#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

constexpr int kAncho = 61, kAlto = 43;
constexpr Rect kSitio = {7, 5, 40, 30};

Superficie Azar(uint32_t semilla) {
  Superficie s(kAncho, kAlto);
  std::mt19937 azar(semilla);
  for (int y = 0; y < kAlto; ++y)
    std::generate_n(s.Fila(y), kAncho, [&] { return static_cast<uint16_t>(azar()); });
  return s;
}

// What the modes mean, channel by channel.
uint16_t Mezcla(uint16_t c, uint16_t p, unsigned modo) {
  const auto canal = [modo](int a, int b, int maximo) {
    switch (modo & 15) {
      case kSolido: return a;
      case kMitad: return a / 2 + b / 2;
      case kSuma: return std::min(a + b, maximo);
      default: return std::max(a - b, 0);
    }
  };
  return static_cast<uint16_t>(canal(Rojo565(c), Rojo565(p), 31) << 11 |
                               canal(Verde565(c), Verde565(p), 63) << 5 | canal(Azul565(c), Azul565(p), 31));
}

using Dibujo = std::function<void(const AreaDibujo&, uint16_t color, unsigned modo)>;
using Cubre = std::function<bool(int x, int y)>;  // in coordinates of the area

// Draws in every mode over random pixels and compares each of the surface's pixels with what it must have
// become.
void Compara(const Dibujo& dibuja, const Cubre& cubre) {
  for (const unsigned modo : {1u, 2u, 3u, 5u, 0x13u, 0x20u}) {
    const Superficie antes = Azar(modo);
    Superficie despues = antes;
    const uint16_t color = 0x9ACD;
    dibuja(AreaDibujo(despues, kSitio), color, modo);
    for (int y = 0; y < kAlto; ++y) {
      for (int x = 0; x < kAncho; ++x) {
        const int ax = x - kSitio.x, ay = y - kSitio.y;
        const bool dentro = ax >= 0 && ay >= 0 && ax < kSitio.ancho && ay < kSitio.alto;
        const uint16_t p = antes.Fila(y)[x];
        ASSERT_EQ(despues.Fila(y)[x], dentro && cubre(ax, ay) ? Mezcla(color, p, modo) : p)
            << "at " << ax << ", " << ay << " in mode " << modo;
      }
    }
  }
}

bool En(const Rect& r, int64_t x, int64_t y) {
  return x >= r.x && y >= r.y && x < int64_t{r.x} + r.ancho && y < int64_t{r.y} + r.alto;
}

TEST(AreaDibujo, FillsExactlyTheRectangleThatIsVisible) {
  for (const Rect r :
       {Rect{3, 4, 9, 6}, Rect{-5, -2, 10, 10}, Rect{30, 20, 100, 100}, Rect{-9, -9, 99, 99},
        Rect{5, 5, 0, 3}, Rect{5, 5, -4, 3}, Rect{40, 0, 5, 5}, Rect{INT32_MAX - 3, 2, INT32_MAX, 4}}) {
    SCOPED_TRACE(testing::Message() << r.x << " " << r.y << " " << r.ancho << " " << r.alto);
    Compara([&](auto& a, auto c, auto m) { a.RellenaRect(r, c, m); },
            [&](int x, int y) { return En(r, x, y); });
    Compara([&](auto& a, auto c, auto m) { a.RellenaExterior(r, c, m); },
            [&](int x, int y) { return !En(r, x, y); });
  }
}

TEST(AreaDibujo, DrawsFramesAndStraightLinesWithEachPixelOnce) {
  for (int ancho = 0; ancho < 5; ++ancho) {
    for (int alto = 0; alto < 5; ++alto) {
      SCOPED_TRACE(testing::Message() << ancho << " x " << alto);
      const Rect r = {4, 3, ancho, alto}, dentro = {5, 4, ancho - 2, alto - 2};
      Compara([&](auto& a, auto c, auto m) { a.Marco(r, c, m); },
              [&](int x, int y) { return En(r, x, y) && !En(dentro, x, y); });
      Compara([&](auto& a, auto c, auto m) { a.MarcoGrueso(r, c, 9, m); },
              [&](int x, int y) { return En(r, x, y); });
    }
  }
  Compara([](auto& a, auto c, auto m) { a.LineaHorizontal(6, 2, -9, c, m); },
          [](int x, int y) { return y == 2 && x < 6; });
  Compara([](auto& a, auto c, auto m) { a.LineaVertical(39, 25, 9, c, m); },
          [](int x, int y) { return x == 39 && y >= 25; });
  Compara([](auto& a, auto c, auto m) { a.PonPixel(39, 29, c, m); },
          [](int x, int y) { return x == 39 && y == 29; });
}

TEST(AreaDibujo, TellsHowMuchOfARectangleIsCutOff) {
  Superficie s(kAncho, kAlto);
  const AreaDibujo area(s, kSitio);
  const auto v = area.Recorta({-5, 28, 10, 10});
  EXPECT_TRUE(v);
  EXPECT_EQ(v.r, (Rect{7, 33, 5, 2}));
  EXPECT_EQ(v.saltaX, 5);
  EXPECT_EQ(v.saltaY, 0);
  EXPECT_FALSE(area.Recorta({-5, 0, 5, 10}));
  EXPECT_EQ(area.Parte({-3, 25, 10, 10}).Sitio(), (Rect{7, 30, 7, 5}));
  EXPECT_EQ(AreaDibujo(s, {-3, 40, 10, 10}).Sitio(), (Rect{0, 40, 7, 3}));
}

// The pixels that a drawing set, in coordinates of the area; none may lie outside it.
std::vector<Punto2> Puestos(const Rect& sitio, const std::function<void(const AreaDibujo&)>& dibuja) {
  Superficie s(kAncho, kAlto);
  dibuja(AreaDibujo(s, sitio));
  std::vector<Punto2> puntos;
  for (int y = 0; y < kAlto; ++y) {
    for (int x = 0; x < kAncho; ++x) {
      if (!s.Fila(y)[x]) continue;
      EXPECT_TRUE(En(sitio, x, y)) << x << ", " << y;
      puntos.push_back({float(x - sitio.x), float(y - sitio.y)});
    }
  }
  return puntos;
}

TEST(AreaDibujo, DrawsLinesWithoutTheirLastPixel) {
  const auto linea = [](int x0, int y0, int x1, int y1) {
    return Puestos(kSitio, [=](const AreaDibujo& a) { a.Linea(x0, y0, x1, y1, 0xFFFF); });
  };
  EXPECT_TRUE(linea(3, 3, 3, 3).empty());
  EXPECT_EQ(linea(3, 3, 6, 3), (std::vector<Punto2>{{3, 3}, {4, 3}, {5, 3}}));
  EXPECT_EQ(linea(6, 3, 3, 3), (std::vector<Punto2>{{4, 3}, {5, 3}, {6, 3}}));
  EXPECT_EQ(linea(2, 2, 4, 6), (std::vector<Punto2>{{2, 2}, {2, 3}, {3, 4}, {3, 5}}));
  EXPECT_EQ(linea(0, 0, 40, 0).size(), 40u);
  EXPECT_FALSE(linea(INT32_MIN, INT32_MIN, INT32_MAX, INT32_MAX).empty());
}

TEST(AreaDibujo, KeepsLinesInsideAndOnTheirWay) {
  std::mt19937 azar(7);
  const auto coordenada = [&] { return static_cast<int>(azar() % 160) - 60; };
  for (int i = 0; i < 4000; ++i) {
    const Rect sitio = {7, 5, static_cast<int>(azar() % 41), static_cast<int>(azar() % 31)};
    const int x0 = coordenada(), y0 = coordenada(), x1 = coordenada(), y1 = coordenada();
    const float largo = std::hypot(float(x1 - x0), float(y1 - y0));
    for (const Punto2 p : Puestos(sitio, [&](const AreaDibujo& a) { a.Linea(x0, y0, x1, y1, 0xFFFF); })) {
      const float lejos = std::abs((p.x - x0) * (y1 - y0) - (p.y - y0) * (x1 - x0)) / largo;
      ASSERT_LT(lejos, 2) << x0 << "," << y0 << " to " << x1 << "," << y1 << " at " << p.x << "," << p.y;
    }
  }
}

TEST(AreaDibujo, DrawsEllipsesAndCylinders) {
  // With height 0 the sides are one pixel each, at the ends.
  const auto elipse = Puestos(kSitio, [](const AreaDibujo& a) { a.Elipse(20, 15, -12, 8, 0, 0xFFFF); });
  const auto menor = [](Punto2 a, Punto2 b) { return a.x < b.x; };
  EXPECT_EQ(std::min_element(elipse.begin(), elipse.end(), menor)->x, 8);
  EXPECT_EQ(std::max_element(elipse.begin(), elipse.end(), menor)->x, 32);
  for (const Punto2 p : elipse) {
    const float radio = std::hypot((p.x - 20) / 12, (p.y - 15) / 8);
    EXPECT_GT(radio, 0.8f) << p.x << "," << p.y;
    EXPECT_LT(radio, 1.1f) << p.x << "," << p.y;
  }
  // Each part in its colour; a negative height moves the foot up by as much.
  Superficie s(kAncho, kAlto);
  AreaDibujo(s).Cilindro(30, 35, 10, 4, -10, 1, 2, 3);
  const auto color = [&](int x, int y) { return s.Fila(y)[x]; };
  EXPECT_EQ(color(20, 20), 2);
  EXPECT_EQ(color(40, 20), 2);
  EXPECT_EQ(std::max(color(27, 11), color(27, 12)), 1);
  EXPECT_EQ(std::max(color(27, 28), color(27, 29)), 3);
  EXPECT_TRUE(Puestos(kSitio, [](const AreaDibujo& a) { a.Elipse(-12, 15, 12, 8, 0, 0xFFFF); }).empty());
}

TEST(AreaDibujo, SurvivesAnyCoordinates) {
  constexpr int kExtremos[] = {INT32_MIN, -1, 0, 3, INT32_MAX};
  for (const int a : kExtremos) {
    for (const int b : kExtremos) {
      for (const int c : kExtremos) {
        Puestos(kSitio, [=](const AreaDibujo& area) {
          area.Linea(a, b, c, 7, 1);
          area.LineaHorizontal(a, b, c, 1);
          area.LineaVertical(a, b, c, 1);
          area.MarcoGrueso({a, 2, b, c}, 1, 3);
          area.Cilindro(a, b, c, c, b, 1, 1, 1);
          area.EscribeDepuracion(a, b, 1, 1, "A\nB");
        });
      }
    }
  }
}

TEST(Superficie, CopiesABlockCutToBothSurfaces) {
  const Superficie fuente = Azar(3);
  std::mt19937 azar(5);
  const auto c = [&](int n) { return static_cast<int>(azar() % (2 * n)) - n / 2; };
  for (int i = 0; i < 300; ++i) {
    const bool misma = i % 2;
    Superficie destino = misma ? fuente : Superficie(30, 50);
    const int x = c(30), y = c(50), fx = c(kAncho), fy = c(kAlto), w = c(40), h = c(40);
    destino.Copia(x, y, misma ? destino : fuente, fx, fy, w, h);
    for (int dy = 0; dy < destino.Alto(); ++dy) {
      for (int dx = 0; dx < destino.Ancho(); ++dx) {
        const int sx = dx - x + fx, sy = dy - y + fy;
        const bool copiado = En({x, y, w, h}, dx, dy) && En({0, 0, kAncho, kAlto}, sx, sy);
        ASSERT_EQ(destino.Fila(dy)[dx], copiado ? fuente.Fila(sy)[sx] : misma ? fuente.Fila(dy)[dx] : 0);
      }
    }
  }
}

TEST(Superficie, ClearsEveryPixel) {
  Superficie s(5, 3);
  s.Limpia(255, 0, 8);
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 5; ++x) EXPECT_EQ(s.Fila(y)[x], 0xF801);
}

}  // namespace
