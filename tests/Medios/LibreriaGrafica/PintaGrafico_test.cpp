#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

using Fila = std::vector<uint16_t>;

// Its pixel (x, y) is 100 y + x + 1.
GraficoPixels Numerado(int ancho, int alto) {
  GraficoPixels g;
  g.Crea(ancho, alto, 16);
  for (int y = 0; y < alto; ++y)
    for (int x = 0; x < ancho; ++x) g.Fila<uint16_t>(y)[x] = static_cast<uint16_t>(100 * y + x + 1);
  return g;
}

// Its byte at (x, fila) is (x + fila) % 3, fila 2 is hidden as a whole, and it remembers what it was asked.
struct MascaraRayas : MascaraGrafica {
  void Posiciona(const Rect&) override {}
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int) override {
    pedido = {x, fila, cuenta, 1};
    for (int i = 0; i < cuenta; ++i) bytes[i] = static_cast<uint8_t>((x + i + fila) % 3);
    return fila == 2;
  }
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float) override {
    return FilaMascara(fila, x, cuenta, bytes, 0);
  }
  bool TienePiezas() const override { return activa; }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect&, int) override { return nullptr; }

  bool activa = true;
  Rect pedido;
};

struct PintaGrafico : testing::Test {
  Fila Lee(int y) const { return {s.Fila(y), s.Fila(y) + s.Ancho()}; }

  Superficie s{8, 4};
  AreaDibujo area{s, {1, 1, 6, 3}};
};

}  // namespace

TEST_F(PintaGrafico, PlacesTheHotSpotAndStaysInsideTheArea) {
  GraficoPixels g = Numerado(9, 5);
  g.puntoX = 2;
  g.puntoY = 1;
  area.PintaGraficoF(-0.5f, 0.9f, 1, &g);  // at (-1, 0), so (-3, -1) is its corner
  EXPECT_EQ(Lee(0), Fila(8, 0));
  EXPECT_EQ(Lee(1), (Fila{0, 104, 105, 106, 107, 108, 109, 0}));
  EXPECT_EQ(Lee(3), (Fila{0, 304, 305, 306, 307, 308, 309, 0}));
  EXPECT_EQ(AreaDibujo::RectGraficoF(-0.5f, 2.7f, 1, &g), (Rect{-3, 1, 9, 5}));
  EXPECT_EQ(AreaDibujo::RectGraficoF(1, 1, 2, &g), (Rect{-3, -1, 18, 10}));

  s.Limpia(0, 0, 0);
  area.PintaGrafico(-1, 0, &g, {.modo = 1 | kEspejado});  // the visible six of the mirrored side
  EXPECT_EQ(Lee(1), (Fila{0, 101, 102, 103, 104, 105, 106, 0}));
  area.PintaGrafico(INT32_MIN, INT32_MAX, &g);
  area.PintaGraficoF(NAN, 1e30f, 1e-30f, &g);
  area.PintaGraficoF(0, 0, INFINITY, &g);
  area.PintaGrafico(0, 0, nullptr);
}

TEST_F(PintaGrafico, Stretches) {
  const GraficoPixels g = Numerado(3, 2);
  area.PintaGraficoF(0, 0, 2, &g);
  EXPECT_EQ(Lee(1), (Fila{0, 1, 1, 2, 2, 3, 3, 0}));
  EXPECT_EQ(Lee(2), Lee(1));
  EXPECT_EQ(Lee(3), (Fila{0, 101, 101, 102, 102, 103, 103, 0}));
  s.Limpia(0, 0, 0);
  area.PintaGraficoF(-1, -1, 2, &g);
  EXPECT_EQ(Lee(1), (Fila{0, 1, 2, 2, 3, 3, 0, 0}));
  EXPECT_EQ(Lee(2), (Fila{0, 101, 102, 102, 103, 103, 0, 0}));

  // No scale may ask for a row or column beyond the picture's last.
  Superficie grande(500, 500);
  for (const int lado : {366, 381, 396}) {
    const GraficoPixels cuadro = Numerado(lado, lado);
    for (float escala = 0.1f; escala < 1.3f; escala += 0.0137f)
      for (const float x : {0.0f, 0.3f, -7.9f}) AreaDibujo(grande).PintaGraficoF(x, x, escala, &cuadro);
    AreaDibujo(grande).PintaGraficoF(0, 0, 0.8f, &cuadro);
  }
}

TEST_F(PintaGrafico, DrawsThroughAMask) {
  const GraficoPixels g = Numerado(6, 3);
  MascaraRayas mascara;
  area.PintaGrafico(0, 0, &g, {.modo = 5, .mascara = &mascara});
  EXPECT_EQ(Lee(1), (Fila{0, 1, 2, 0, 4, 5, 0, 0}));
  EXPECT_EQ(Lee(2), (Fila{0, 101, 0, 103, 104, 0, 106, 0}));
  EXPECT_EQ(Lee(3), Fila(8, 0));

  area.PintaGrafico(-2, 0, &g, {.mascara = &mascara});
  EXPECT_EQ(mascara.pedido, (Rect{2, 2, 4, 1}));
  // Longer rows than a mask can answer.
  area.PintaGrafico(0, 0, &g, {.mascara = &mascara, .nivelMascara = 11});
  mascara.activa = false;
  s.Limpia(0, 0, 0);
  area.PintaGrafico(0, 0, &g, {.mascara = &mascara});
  EXPECT_EQ(Lee(3), (Fila{0, 201, 202, 203, 204, 205, 206, 0}));

  Superficie ancha(4200, 3);
  const GraficoPixels larga = Numerado(4200, 3);
  mascara.activa = true;
  AreaDibujo(ancha).PintaGrafico(0, 0, &larga, {.mascara = &mascara});
  EXPECT_EQ(ancha.Fila(0)[0], 0);
}

TEST_F(PintaGrafico, ColoursIndexesThroughARowOfThePalette) {
  const uint8_t indices[] = {0, 1, 1, 255};
  const ClaseTramo clases[] = {ClaseTramo::Lleno, ClaseTramo::Borde, ClaseTramo::Lleno, ClaseTramo::Lleno};
  GraficoRLE g;
  g.Empieza(4);  // the last pixel's index isn't in the palette
  g.AnadeFila(indices, clases);
  area.PintaGrafico(0, 0, &g);  // without colours there is nothing to draw
  EXPECT_EQ(Lee(1), Fila(8, 0));

  PaletaGrafica paleta;
  paleta.Reserva(2, 2);
  paleta.PonEntrada(0, 0, 0xAAAA);
  paleta.PonEntrada(1, 0, 0x1234);
  paleta.PonEntrada(1, 1, 0xFFFF);
  g.paleta = &paleta;
  area.PintaGrafico(0, 0, &g, {.fila = 1});
  EXPECT_EQ(Lee(1), (Fila{0, 0x1234, 0x7BEF, 0xFFFF, 0, 0, 0, 0}));
  area.PintaGrafico(2, 1, &g, {.fila = 99, .modo = 0});  // the last row; mirrored
  EXPECT_EQ(Lee(2), (Fila{0, 0, 0, 0, 0xFFFF, 0x7BEF, 0x1234, 0}));
}

TEST_F(PintaGrafico, SwaysWithTheWave) {
  Superficie charca(20, 40);
  const GraficoPixels g = Numerado(12, 40);
  AreaDibujo(charca, {0, 0, 14, 40}).PintaGraficoOndaF(0, 0, 1, 5, 0xF00F, &g);
  int menor = 99, mayor = 0;
  for (int y = 0; y < 40; ++y) {
    const uint16_t* fila = charca.Fila(y);
    const int hueco = static_cast<int>(std::count(fila, fila + 20, 0xF00F));
    const double t = 5 + 2 * y;
    EXPECT_EQ(hueco, std::floor(2.25 * std::sin(0.032 * t) + 0.75 * std::cos(0.025 * t)) + 6) << y;
    EXPECT_EQ(fila[hueco], 100 * y + 1);
    EXPECT_EQ(fila[11], 100 * y + 12 - hueco);
    EXPECT_EQ(fila[12], 0);
    menor = std::min(menor, hueco);
    mayor = std::max(mayor, hueco);
  }
  EXPECT_LT(menor, mayor);

  AreaDibujo(charca, {18, 0, 2, 40}).PintaGraficoOndaF(0, 0, 1, 0, 0x0FF0, &g);  // narrower than the gap
  EXPECT_EQ(charca.Fila(39)[19], 0x0FF0);
  EXPECT_EQ(charca.Fila(1)[0], 0xF00F);

  // Enough columns hidden at the left to sway with.
  AreaDibujo(charca).PintaGraficoOndaF(-10, 0, 1, 0, 0x0FF0, &g);
  EXPECT_EQ(charca.Fila(0)[0], 10 - 6 + 1);
}

TEST_F(PintaGrafico, SilhouettesFadesAndCaptures) {
  MascaraRayas mascara;
  area.PintaColorMascaraF(0.7f, 0, 1, 6, 3, 9, &mascara);
  EXPECT_EQ(Lee(1), (Fila{0, 0, 9, 9, 0, 9, 9, 0}));
  EXPECT_EQ(Lee(2), (Fila{0, 9, 9, 0, 9, 9, 0, 0}));
  EXPECT_EQ(Lee(3), Fila(8, 0));
  area.PintaColorMascaraF(0, 0, 2, 3, 2, 7, &mascara);
  EXPECT_EQ(Lee(1), (Fila{0, 0, 9, 7, 7, 7, 7, 0}));
  area.PintaColorMascaraF(0, 0, 1, 6, 3, 9, nullptr);

  GraficoPixels todo;
  area.CapturaArea(todo);
  EXPECT_EQ(todo.Ancho(), 6);
  EXPECT_EQ(todo.Fila<uint16_t>(0)[2], 7);
  GraficoPixels trozo = Numerado(3, 2);
  area.CapturaGrafico(trozo, 4, -1);  // only its lower left two pixels lie on the area
  EXPECT_EQ(Fila(trozo.Fila<uint16_t>(0), trozo.Fila<uint16_t>(0) + 6), (Fila{1, 2, 3, 7, 7, 103}));

  s.Limpia(0, 0, 0);
  area.FundeColor(0.5f, 0xFFFF);
  EXPECT_EQ(Lee(3), (Fila{0, 0x7BEF, 0x7BEF, 0x7BEF, 0x7BEF, 0x7BEF, 0x7BEF, 0}));
  EXPECT_EQ(Lee(0), Fila(8, 0));
}
