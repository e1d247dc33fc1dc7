#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <string>
#include <vector>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/Tramo.h"

namespace {

using Puntos = std::vector<Punto2>;

// Whether a pixel's lower right corner lies inside, counted over the edges to its left. Corners lie on
// quarters of pixels, so that all products are exact.
bool Cubre(const Puntos& p, int x, int y) {
  const int64_t px = 4 * (x + 1), py = 4 * (y + 1);
  bool dentro = false;
  for (size_t i = 0; i < p.size(); ++i) {
    int64_t ax = std::llround(p[i].x * 4), ay = std::llround(p[i].y * 4);
    int64_t bx = std::llround(p[(i + 1) % p.size()].x * 4), by = std::llround(p[(i + 1) % p.size()].y * 4);
    if (ay > by) std::swap(ax, bx), std::swap(ay, by);
    if (ay < py && py <= by && (bx - ax) * (py - ay) <= (px - ax) * (by - ay)) dentro = !dentro;
  }
  return dentro;
}

// A convex polygon around a point, counter-clockwise on the screen.
Puntos Convexo(std::mt19937& azar, float x, float y, float radio) {
  std::vector<double> angulos(3 + azar() % 5);
  for (double& a : angulos) a = azar() % 6283 / 1000.0;
  std::sort(angulos.begin(), angulos.end(), std::greater<>());
  Puntos p;
  for (const double a : angulos)
    p.push_back({std::round((x + radio * static_cast<float>(std::cos(a))) * 4) / 4,
                 std::round((y + radio * static_cast<float>(std::sin(a))) * 4) / 4});
  return p;
}

// Hides by a pattern, and everything on one row.
class Rayas : public MascaraGrafica {
 public:
  static uint8_t Byte(int fila, int x) { return static_cast<uint8_t>(((x + fila) % 3 + 3) % 3); }
  void Posiciona(const Rect&) override {}
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int) override {
    for (int i = 0; i < cuenta; ++i) bytes[static_cast<size_t>(i)] = Byte(fila, x + i);
    return fila == 5;
  }
  bool FilaMascaraEscala(int, int, int, FilaDeMascara&, float) override { return false; }
  bool TienePiezas() const override { return piezas; }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect&, int) override { return nullptr; }
  bool piezas = true;
};

std::string Dibujo(const Superficie& s) {
  std::string t;
  for (int y = 0; y < s.Alto(); ++y) {
    for (int x = 0; x < s.Ancho(); ++x) t += s.Fila(y)[x] ? '#' : '.';
    t += '\n';
  }
  return t;
}

}  // namespace

TEST(Poligonos, CoverThePixelsWhoseLowerRightCornerIsInside) {
  std::mt19937 azar(3);
  constexpr int kAncho = 60, kAlto = 50;
  for (int vez = 0; vez < 3000; ++vez) {
    const Puntos p = Convexo(azar, static_cast<float>(azar() % 80) - 10, static_cast<float>(azar() % 70) - 10,
                             static_cast<float>(azar() % 160) / 4);
    Superficie hoja(kAncho + 6, kAlto + 6);
    const AreaDibujo area(hoja, {3, 3, kAncho, kAlto});
    area.RellenaPoligono(p, 0xFFFF);
    const float izquierda =
        std::floor(std::min_element(p.begin(), p.end(), [](auto a, auto b) { return a.x < b.x; })->x);
    for (int y = -3; y < kAlto + 3; ++y)
      for (int x = -3; x < kAncho + 3; ++x) {
        const bool visible =
            x >= 0 && y >= 0 && x < kAncho && y < kAlto && static_cast<float>(x) >= izquierda;
        ASSERT_EQ(hoja.Fila(y + 3)[x + 3] != 0, visible && Cubre(p, x, y)) << vez << ": " << x << "," << y;
      }
  }
}

TEST(Poligonos, OddOnesDrawNothing) {
  Superficie hoja(12, 12);
  const AreaDibujo area(hoja);
  const float nada = std::numeric_limits<float>::quiet_NaN(), lejos = 1e30f;
  area.RellenaPoligono(Puntos{}, 1);
  area.RellenaPoligono(Puntos{{1, 1}, {10, 1}, {10, 10}, {1, 10}}, 1);  // clockwise
  area.RellenaPoligono(Puntos{{1, 1}, {1, nada}, {10, 10}}, 1);
  area.RellenaPoligono(Puntos{{1, 1}, {1, lejos}, {10, 10}}, 1);
  area.RellenaPoligono(Puntos{{1, 1}, {1, 10}, {10, 10}}, 1, 7);
  const std::vector<uint8_t> texeles(65536);
  const std::vector<uint16_t> colores(256, 1);
  const Textura textura{texeles.data(), colores.data(), 1, 1};
  area.RellenaPoligonoTexturado(std::vector<EsquinaTextura>{{1, 1}, {5, 5}, {10, 10}}, textura);
  EXPECT_EQ(Dibujo(hoja).find('#'), std::string::npos);
}

TEST(Poligonos, TexturesLieWhereTheirCornersSay) {
  std::vector<uint8_t> texeles(65536);
  std::vector<uint16_t> colores(256);
  for (int y = 0; y < 16; ++y)
    for (int x = 0; x < 16; ++x)
      texeles[static_cast<size_t>(Textura::Posicion(x, y, true))] = static_cast<uint8_t>(x * 16 + y);
  for (size_t i = 0; i < 256; ++i) colores[i] = static_cast<uint16_t>(i);
  const Textura textura{texeles.data(), colores.data(), 16, 16, true};

  // One texel a pixel, a quarter turn round; the second time half of it lies outside the area.
  for (const float x : {10.f, -4.f}) {
    Superficie hoja(40, 40);
    AreaDibujo(hoja).RellenaPoligonoTexturado(
        std::vector<EsquinaTextura>{{x, 10, 0, 8}, {x, 18, 8, 8}, {x + 8, 18, 8, 0}, {x + 8, 10, 0, 0}},
        textura);
    for (int j = 0; j < 8; ++j)
      for (int i = std::max(0, -static_cast<int>(x)); i < 7; ++i)
        EXPECT_EQ(hoja.Fila(10 + j)[static_cast<int>(x) + i], (j + 1) * 16 + 7 - i)
            << x << " " << i << " " << j;
  }
}

TEST(Poligonos, MasksHideTheirPart) {
  const Puntos p{{0, 0}, {0, 9}, {12, 9}, {12, 0}};
  Rayas rayas;
  MascaraPoligono m{&rayas, {2.5f, 1.5f}};
  for (const bool solo : {false, true}) {
    m.soloOculto = solo;
    Superficie hoja(12, 12);
    AreaDibujo(hoja).RellenaPoligono(p, 1, kSolido, m);
    for (int y = 0; y < 9; ++y)
      for (int x = 0; x < 11; ++x)
        EXPECT_EQ(hoja.Fila(y)[x], y - 1 != 5 && (Rayas::Byte(y - 1, x - 2) != 0) == solo) << x << "," << y;
  }
  // Without pieces nothing is hidden.
  rayas.piezas = false;
  Superficie hoja(12, 12);
  AreaDibujo(hoja).RellenaPoligono(p, 1, kSolido, m);
  EXPECT_EQ(Dibujo(hoja).find('#'), std::string::npos);
  m.soloOculto = false;
  AreaDibujo(hoja).RellenaPoligono(p, 1, kSolido, m);
  EXPECT_EQ(hoja.Fila(8)[10], 1);
}

TEST(Poligonos, ScaledMasksReachAcrossTheWidestRows) {
  Rayas rayas;
  const float escala = 0.17f;
  Superficie hoja(1280, 3);
  AreaDibujo(hoja).RellenaPoligono(Puntos{{0, 0}, {0, 3}, {1280, 3}, {1280, 0}}, 1, kSolido,
                                   {&rayas, {0, 0}, escala, false});
  int distintos = 0;
  for (int x = 0; x < 1279; ++x) {
    EXPECT_EQ(hoja.Fila(1)[x], 0) << "the mask hides its row 5 as a whole";
    distintos += hoja.Fila(2)[x] != (Rayas::Byte(11, static_cast<int>((x + 1) / escala)) == 0);
  }
  EXPECT_LT(distintos, 5);
}

TEST(Poligonos, MasksMayLieAnywhere) {
  Rayas rayas;
  Superficie hoja(12, 12);
  for (const float lejos : {1e30f, -1e30f, -3e9f})
    for (const float escala : {1e-30f, 0.5f, 1.f, 1e30f})
      AreaDibujo(hoja).RellenaPoligono(Puntos{{0, 0}, {0, 9}, {12, 9}, {12, 0}}, 1, kSolido,
                                       {&rayas, {lejos, lejos}, escala, false});
  EXPECT_EQ(std::count(hoja.Fila(9), hoja.Fila(9) + 36, 0), 36);
}

TEST(Poligonos, TheSceneShinesThroughByLevels) {
  std::vector<uint8_t> texeles(65536);
  for (int x = 0; x < 8; ++x) texeles[static_cast<size_t>(x)] = x < 3 ? 0 : x < 6 ? 32 : 16;
  const Textura niveles{texeles.data(), nullptr, 8, 1};
  Superficie hoja(10, 4);
  hoja.Limpia(0, 0, 0);
  Punto2 pedido;
  const CopiaEscena copia = [&](Superficie& s, Punto2 desde, float) {
    pedido = desde;
    s.Limpia(255, 255, 255);
  };
  AreaDibujo(hoja).FundePoligono(
      std::vector<EsquinaTextura>{{-2, 0, -1, 0}, {-2, 4, -1, 0}, {8, 4, 9, 0}, {8, 0, 9, 0.5f}}, niveles,
      copia, {100, 50}, {nullptr, {-2, 0}});
  EXPECT_EQ(pedido, (Punto2{102, 50}));
  const uint16_t medio = op565::Nivel{16}.Uno(0xFFFF, 0);
  const std::vector<uint16_t> fila(hoja.Fila(1), hoja.Fila(1) + 8);
  EXPECT_EQ(fila, (std::vector<uint16_t>{0, 0xFFFF, 0xFFFF, 0xFFFF, medio, medio, 0, 0}));
}
