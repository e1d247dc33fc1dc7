#include "Medios/LibreriaGrafica/PaletasEfectos.h"

#include "../../../sample/herramientas/EscritorGRL.h"
#include "comun/Entorno.h"

namespace {

class Efectos : public Entorno {};

TEST_F(Efectos, TurnTheirPalettesIntoRamps) {
  EscritorGRL grl;
  for (const char* nombre : {"GRAY32", "Flare16", "LanzallamasPal", "Otra"})
    grl.AnadePaleta(nombre, {{255, 255, 255}});
  grl.AnadePaleta("Shock16", std::vector<Rgb>(256));
  Pon("FX.GRL", grl.Bytes());

  PaletasEfectos efectos;
  ASSERT_TRUE(efectos.Carga("FX.GRL"));
  const auto pixel = [&](const char* paleta, unsigned fila, unsigned i = 0) {
    return efectos.libreria.BuscaPaleta(paleta)->Fila(fila)[i];
  };
  const auto gris = [](int g) { return static_cast<uint16_t>(g << 11 | g << 6 | g); };
  EXPECT_EQ(pixel("Gray32", 31), gris(127 >> 3));
  EXPECT_EQ(pixel("Gray32", 0), gris(3 >> 3));
  EXPECT_EQ(pixel("Flare16", 7), 23 << 11 | 15 << 6 | 15);  // red 1 - (1/2)^2, the others 1/2
  EXPECT_EQ(pixel("LanzallamasPal", 15), gris(127 >> 3));
  EXPECT_EQ(pixel("Otra", 0), 0xFFFF);
  EXPECT_EQ(efectos.libreria.BuscaPaleta("Otra")->NumFilas(), 1u);

  // The first ring: the indexes up to 30, rising, the last one at half.
  EXPECT_EQ(pixel("Shock16", 0, 29), gris(74 >> 3));
  EXPECT_EQ(pixel("Shock16", 0, 30), gris(38 >> 3));
  EXPECT_EQ(pixel("Shock16", 0, 31), 0);
  EXPECT_EQ(pixel("Shock16", 1, 30), 0);
  EXPECT_NE(pixel("Shock16", 1, 58), 0);

  EXPECT_FALSE(efectos.Carga("NO.GRL"));
  EXPECT_EQ(efectos.libreria.NumPaletas(), 0);
}

}  // namespace
