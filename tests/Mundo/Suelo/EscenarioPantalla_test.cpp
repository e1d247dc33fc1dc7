// The ground under a point of a view.
#include <gtest/gtest.h>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "comun/Suelos.h"

namespace {

// A low yard, and a terrace behind it, 60 higher, as seen from turn 0: y grows away from the viewer.
class SueloEnPantalla : public testing::Test {
 protected:
  Escenario::SueloVisto Mira(const Vector3& p, const ProyeccionVista& v) {
    return escenario->SueloBajoPantalla(v.Proyecta(p), v).value_or(Escenario::SueloVisto());
  }
  void EsperaLugar(const Escenario::SueloVisto& visto, const Vector3& p, int sector) {
    EXPECT_NEAR(visto.lugar.punto.x, p.x, 0.5f);
    EXPECT_NEAR(visto.lugar.punto.y, p.y, 0.5f);
    EXPECT_NEAR(visto.lugar.punto.z, p.z, 0.5f);
    EXPECT_EQ(visto.lugar.sector, escenario->GetSector(sector));
  }

  std::unique_ptr<Escenario> escenario =
      HazEscenario("YARD", {Losa(0, 0, 1000, 500, 10), Losa(0, 500, 1000, 1000, 70)});
  const ProyeccionVista vista{0, mates::DeGrados(40), {100, 900, 0}};
};

}  // namespace

TEST_F(SueloEnPantalla, OpenGround) {
  GeneradorAleatorio azar("SUELO");
  for (int i = 0; i < 200; ++i) {
    const ProyeccionVista cualquiera(azar.Siguiente() * 131072u, mates::DeGrados(30 + i % 50));
    // Nothing is higher.
    const Vector3 p{10.0f + azar.Siguiente() % 980, 510.0f + azar.Siguiente() % 480, 70};
    const auto visto = Mira(p, cualquiera);
    EsperaLugar(visto, p, 1);
    EXPECT_EQ(visto.borde, nullptr);
    EXPECT_EQ(visto.altura, 70);
  }
  EsperaLugar(Mira({300, 200, 10}, vista), {300, 200, 10}, 0);
}

TEST_F(SueloEnPantalla, AWallIsItsEdge) {
  const auto visto = Mira({300, 500, 50}, vista);
  ASSERT_NE(visto.borde, nullptr);
  EXPECT_NEAR(visto.altura, 50, 0.1f);
  EXPECT_EQ(visto.lugar.sector, visto.borde->sector);
  EXPECT_EQ(visto.borde->inicio->y, 500);
  EXPECT_EQ(visto.borde->fin->y, 500);
}

TEST_F(SueloEnPantalla, PastTheEndItIsTheNearestBorder) {
  EsperaLugar(Mira({300, -80, 10}, vista), {300, 0, 10}, 0);
  EsperaLugar(Mira({300, 1200, 70}, vista), {300, 1000, 70}, 1);
  EXPECT_FALSE(escenario->SueloBajoPantalla(vista.Proyecta({-500, 200, 10}), vista));
}

TEST_F(SueloEnPantalla, FromStraightAbove) {
  const ProyeccionVista mapa(0, mates::DeGrados(90));
  EsperaLugar(Mira({300, 700, 0}, mapa), {300, 700, 70}, 1);
  EXPECT_FALSE(escenario->SueloBajoPantalla({-50, 0}, mapa));
}
