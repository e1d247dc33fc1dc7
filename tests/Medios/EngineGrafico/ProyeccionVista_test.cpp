#include "Medios/EngineGrafico/ProyeccionVista.h"

#include <gtest/gtest.h>

#include <cmath>

#include "Base/utils/Matematica.h"

using mates::DeGrados;

TEST(ProyeccionVista, SeesTheWorldFromAboveAndFromTheSide) {
  const Vector3 p{30, 20, 7}, origen{100, 200, 5};
  const ProyeccionVista arriba(0, DeGrados(90), origen), lado(0, 0, origen), detras(0x80000000u, 0, origen);
  EXPECT_NEAR(arriba.Proyecta(p).x, 130, 1e-4);
  EXPECT_NEAR(arriba.Proyecta(p).y, 180, 1e-4);
  EXPECT_EQ(lado.Proyecta(p), (Punto2{130, 193}));
  EXPECT_NEAR(detras.Proyecta(p).x, 70, 1e-4);
  EXPECT_NE(arriba.c[8], 0) << "callers divide by it";
  // What is lower, or farther back, is farther away.
  EXPECT_GT(arriba.ProyectaConFondo({0, 0, 0}).z, arriba.ProyectaConFondo({0, 0, 10}).z);
  EXPECT_GT(lado.ProyectaConFondo({0, 10, 0}).z, lado.ProyectaConFondo({0, 0, 0}).z);
}

TEST(ProyeccionVista, RoundsDown) {
  const ProyeccionVista v(0, 0, {0.75f, 3, 0});
  EXPECT_EQ(v.ProyectaEntero({-1, 0, 0}), (PuntoEntero2{-1, 3}));
  EXPECT_EQ(v.ProyectaEntero({-3.05f, 0, 0.5f}), (PuntoEntero2{-3, 2}));
}

TEST(ProyeccionVista, FindsThePointUnderTheScreenAgain) {
  for (int giro = 0; giro < 360; giro += 35)
    for (int inclinacion = 15; inclinacion <= 90; inclinacion += 15) {
      const ProyeccionVista v(DeGrados(giro), DeGrados(inclinacion), {320, 240, 0});
      const Vector3 p{812.5f, -430.25f, 64}, q = v.DesproyectaAltura(v.Proyecta(p), 64);
      EXPECT_NEAR(q.x, p.x, 0.01) << giro << " " << inclinacion;
      EXPECT_NEAR(q.y, p.y, 0.01) << giro << " " << inclinacion;
      EXPECT_EQ(q.z, 64);
    }
  EXPECT_TRUE(std::isfinite(ProyeccionVista(0, 0).DesproyectaAltura({10, 20}, 5).x));
}
