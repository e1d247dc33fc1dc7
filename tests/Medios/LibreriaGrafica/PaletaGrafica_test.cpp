/*
 * Checks how a palette turns its colours into rows of 16-bit pixels, and how colour
 * transformations compute single colours. Con makes a palette with given colours and rows, and the
 * tests then read rows through Fila, which computes them when needed, or fill them explicitly.
 * Expected values are worked out by hand, including rounding and clamping. The last test runs a
 * table of transformations without a palette.
 */
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

#include <gtest/gtest.h>

#include <ostream>

#include "Medios/LibreriaGrafica/TransformacionColor.h"

// GoogleTest finds this by argument lookup, so it must stand in the namespace of Rgb and not in
// the unnamed one. The casts make it print numbers instead of characters.
static void PrintTo(Rgb c, std::ostream* s) { *s << int(c.r) << ' ' << int(c.g) << ' ' << int(c.b); }

namespace {

PaletaGrafica Con(std::initializer_list<Rgb> colores, unsigned filas) {
  PaletaGrafica paleta;
  paleta.Reserva(static_cast<unsigned>(colores.size()), filas);
  std::copy(colores.begin(), colores.end(), paleta.Colores().begin());
  return paleta;
}

TEST(PaletaGrafica, ShadesItsRowsWhenTheyAreFirstUsed) {
  PaletaGrafica paleta = Con({{200, 100, 50}, {255, 255, 255}}, 32);
  const auto color = [&](unsigned fila) { return paleta.Fila(fila)[0]; };
  // Row 16 of 32 is the colour itself. Lower rows darken by fila / 16, so 8 halves it; higher ones
  // move towards white, so 24 goes halfway: 200 + 55 / 2 gives 228.
  EXPECT_EQ(color(16), Color565(200, 100, 50));
  EXPECT_EQ(color(0), 0);
  EXPECT_EQ(color(8), Color565(100, 50, 25));
  EXPECT_EQ(color(24), Color565(228, 178, 153));
  EXPECT_EQ(color(99), color(31)) << "a row beyond the last one is the last one";
  EXPECT_EQ(paleta.Fila(16)[255], 0) << "any index has a colour";
}

TEST(PaletaGrafica, MakesARowAnewOnlyWhenItsFilterChanged) {
  struct Cuenta : FiltroPaleta {
    using FiltroPaleta::Cambia;
    // Called once per colour. The palette below has a single colour, so veces counts how often a
    // row was computed.
    Rgb Transforma(unsigned, unsigned, Rgb color) const override {
      ++veces;
      return color;
    }
    mutable int veces = 0;
  } filtro;
  PaletaGrafica paleta = Con({{8, 8, 8}}, 3);
  paleta.PonFiltro(&filtro);
  paleta.Fila(1);
  paleta.Fila(1);
  EXPECT_EQ(filtro.veces, 1);
  filtro.Cambia();
  paleta.Fila(1);
  EXPECT_EQ(filtro.veces, 2);

  // What was set by hand stays until then.
  paleta.PonEntrada(2, 0, 0x1234);
  EXPECT_EQ(paleta.Fila(2)[0], 0x1234);
  // A changed filter also discards entries set by hand.
  filtro.Cambia();
  EXPECT_EQ(paleta.Fila(2)[0], Color565(8, 8, 8));
}

TEST(PaletaGrafica, ComputesRowsByFactorsTransformationAndMixture) {
  PaletaGrafica paleta = Con({{255, 255, 255}, {100, 200, 40}}, 1);
  paleta.CalculaFilaRGB(0, 1, 1, 1);
  EXPECT_EQ(paleta.Fila(0)[0], 0xFFFF);
  EXPECT_EQ(paleta.Fila(0)[1], Color565(100, 200, 40));
  paleta.CalculaFilaRGB(0, 0.5f, 0.5f, 0.5f);
  // 127 in each channel, cut to 15, 31 and 15.
  EXPECT_EQ(paleta.Fila(0)[0], 0x7BEF);
  paleta.CalculaFilaRGB(0, 2, 1, 0, FormatoPixel::k555, 1, 1);
  EXPECT_EQ(paleta.Fila(0)[0], 0x7BEF) << "outside the range asked for";
  // The mask clears the lowest bit of green, which the 5-5-5 format doesn't have. Red is 100 * 2,
  // and blue times 0 vanishes.
  EXPECT_EQ(paleta.Fila(0)[1], Color565(200, 200, 0) & ~0x20);
  paleta.CalculaFilaMezcla(0, {0, 0, 255}, 0.25f);
  // A quarter of the way to blue, starting from the palette's colour and not from the row computed
  // before: 200 * 0.75 = 150.
  EXPECT_EQ(paleta.Fila(0)[1], Color565(75, 150, 93));
  TransformacionColor tinte;
  tinte.IniciaTinte({255, 0, 0}, TransformacionColor::Tipo::Tinte);
  paleta.CalculaFilaTransformada(0, 1, tinte);
  EXPECT_EQ(paleta.Fila(0)[0], Color565(255, 0, 0));
  // The tint is scaled by the average of the channels, (100 + 200 + 40) / 3 = 113.
  EXPECT_EQ(paleta.Fila(0)[1], Color565(113, 0, 0));
}

TEST(PaletaGrafica, StaysEmptyWithoutColoursOrRows) {
  PaletaGrafica paleta = Con({{1, 2, 3}}, 1);
  // Asking for no colours fails and also drops the colours already there. The calls after it must
  // cope with a palette that has no rows.
  EXPECT_FALSE(paleta.Reserva(0, 4));
  EXPECT_TRUE(paleta.Vacia());
  EXPECT_EQ(paleta.Fila(0), nullptr);
  paleta.CalculaFilaRGB(0, 1, 1, 1);
  paleta.PonEntrada(3, 3, 1);
}

TEST(TransformacionColor, ChangesColoursInEachOfItsWays) {
  using Tipo = TransformacionColor::Tipo;
  // The first number selects channels by bits: 7 is all three, 4 is blue alone. Between its points
  // a curve is interpolated, so blue 15 gives 30.
  const CurvaColor mitad{7, {{0, 0}, {255, 128}}}, azul{4, {{10, 20}, {20, 40}}};
  struct Caso {
    Tipo tipo;
    std::vector<CurvaColor> curvas;
    Rgb tinte, color;
    float factor;
    Rgb sale;
  };
  // The factor applies to the curve's unrounded result and is clamped at 255: grey 85 gives 42.67,
  // times 2 is 85. TinteABlanco reaches the full tint near 128 and goes on to white, so 64 gives
  // half the tint.
  const Caso casos[] = {
      {Tipo::Curvas, {mitad}, {}, {100, 200, 255}, 1, {50, 100, 128}},
      {Tipo::Curvas, {mitad}, {}, {100, 200, 255}, 3, {150, 255, 255}},
      {Tipo::Curvas, {azul}, {}, {15, 15, 15}, 1, {15, 15, 30}},
      {Tipo::Curvas, {azul}, {}, {0, 0, 200}, 1, {0, 0, 200}},  // past the last point
      {Tipo::Curvas, {azul}, {}, {0, 0, 5}, 1, {0, 0, 10}},     // before the first one
      {Tipo::GrisYCurvas, {}, {}, {255, 0, 0}, 1, {85, 85, 85}},
      {Tipo::GrisYCurvas, {mitad}, {}, {255, 0, 0}, 2, {85, 85, 85}},
      {Tipo::TinteABlanco, {}, {200, 100, 0}, {255, 255, 255}, 1, {255, 255, 255}},
      {Tipo::TinteABlanco, {}, {200, 100, 0}, {64, 64, 64}, 1, {100, 50, 0}},
      {Tipo::TinteABlanco, {}, {200, 100, 0}, {192, 192, 192}, 1, {227, 178, 129}},
      {Tipo::Tinte, {}, {200, 100, 0}, {128, 128, 128}, 2, {200, 100, 0}},
  };
  for (const Caso& caso : casos) {
    TransformacionColor t;
    // Before it is set up, a transformation returns the colour untouched, whatever the factor.
    EXPECT_EQ(t.Aplica(caso.color, caso.factor), caso.color);
    t.Inicia(caso.curvas, caso.tipo);
    if (caso.curvas.empty()) t.IniciaTinte(caso.tinte, caso.tipo);
    EXPECT_EQ(t.Aplica(caso.color, caso.factor), caso.sale) << "case " << &caso - casos;
  }
}

}  // namespace
