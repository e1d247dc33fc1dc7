#include "Medios/LibreriaGrafica/EfectoLupa.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// Every pixel tells its place.
Superficie Cuadricula(int ancho, int alto) {
  Superficie s(ancho, alto);
  for (int y = 0; y < alto; ++y)
    for (int x = 0; x < ancho; ++x)
      s.Fila(y)[x] = static_cast<uint16_t>((x / 4 & 31) << 11 | (y / 4 & 31) << 6 | 1);
  return s;
}

int Distintos(const Superficie& a, const Superficie& b, int fila) {
  int n = 0;
  for (int x = 0; x < a.Ancho(); ++x) n += a.Fila(fila)[x] != b.Fila(fila)[x];
  return n;
}

}  // namespace

TEST(EfectoLupa, MagnifiesARoundPart) {
  EfectoLupa lupa(98);
  EXPECT_EQ(lupa.Lado(), 99);
  EXPECT_EQ(EfectoLupa(300).Lado(), 255);

  const Superficie antes = Cuadricula(120, 120);
  Superficie hoja = antes;
  lupa.Pinta(AreaDibujo(hoja), 60, 60);
  EXPECT_EQ(Distintos(antes, hoja, 60), 0) << "without optics";

  lupa.CalculaLente(1.2f, 0.8f);
  lupa.Pinta(AreaDibujo(hoja), 60, 60);
  EXPECT_EQ(hoja.Fila(60)[60], antes.Fila(60)[60]);
  // Half way out it shows what lies at about half that distance.
  EXPECT_NEAR(Rojo565(hoja.Fila(60)[84]), (60 + 14) / 4, 1);
  EXPECT_NEAR(Verde565(hoja.Fila(36)[60]) / 2, (60 - 14) / 4, 1);
  for (int y = 0; y < 120; ++y)
    for (int x = 0; x < 120; ++x) {
      const bool fuera = std::hypot(x - 60, y - 60) > 50;
      ASSERT_TRUE(!fuera || hoja.Fila(y)[x] == antes.Fila(y)[x]) << x << "," << y;
    }
}

TEST(EfectoLupa, StaysInItsAreaAndTints) {
  Superficie hoja(60, 60);
  hoja.Limpia(255, 255, 255);
  EfectoLupa lupa(31);
  lupa.CalculaLente(1.2f, 0.8f);
  lupa.Pinta(AreaDibujo(hoja, {20, 20, 20, 20}), 0, 10, true);
  EXPECT_EQ(hoja.Fila(30)[22], 0xB3EF);
  EXPECT_EQ(hoja.Fila(30)[20], 0xFFFF) << "the first visible column stays";
  for (int i = 0; i < 60; ++i) {
    EXPECT_EQ(hoja.Fila(30)[std::min(i, 19)], 0xFFFF);
    EXPECT_EQ(hoja.Fila(i < 20 ? i : 59)[25], 0xFFFF);
  }
}

TEST(EfectoLupa, BinocularsAreMirrored) {
  // Green grows with the distance from the middle: what is its own mirror image comes out as one.
  Superficie hoja(162, 90);
  for (int y = 0; y < 90; ++y)
    for (int x = 0; x < 162; ++x) hoja.Fila(y)[x] = static_cast<uint16_t>(std::abs(2 * x - 161) / 3 << 5);
  const Superficie antes = hoja;
  EfectoLupa lupa(75);
  lupa.CalculaLenteAsimetrica(0.9f, 1.1f, 0.8f);
  lupa.PintaPrismaticos(AreaDibujo(hoja), 80, 45);
  int cambiados = 0;
  for (int y = 0; y < 90; ++y)
    for (int x = 0; x < 74; ++x) {  // up to where the second lens begins
      ASSERT_NEAR(Verde565(hoja.Fila(y)[x]), Verde565(hoja.Fila(y)[161 - x]), 2) << x << "," << y;
      cambiados += std::abs(Verde565(hoja.Fila(y)[x]) - Verde565(antes.Fila(y)[x])) > 3;
    }
  EXPECT_GT(cambiados, 500);
}

TEST(EfectoLupa, TheSpriteShowsTheSame) {
  const Superficie antes = Cuadricula(80, 80);
  Superficie directa = antes, conSprite = antes;
  EfectoLupa lupa(51);
  lupa.CalculaLente(1.2f, 0.8f);
  lupa.PintaEnSprite(AreaDibujo(conSprite), 40, 40);
  AreaDibujo(conSprite).PintaGrafico(40, 40, &lupa.GetSprite());
  lupa.Pinta(AreaDibujo(directa), 40, 40);
  int distintos = 0;
  for (int y = 0; y < 80; ++y) distintos += Distintos(directa, conSprite, y);
  EXPECT_LT(distintos, 120) << "only the rim, which fades into another colour";
}
