// Points, rays and currents of a sector; where one stands beside its edges, and what hangs on them.
#include "Mundo/Suelo/Sector.h"

#include <gtest/gtest.h>
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "comun/Suelos.h"

namespace {

constexpr Angulo kOctavo = 0x20000000;

// A low slab and a high one to the east of it.
class Escalon : public testing::Test {
 protected:
  std::unique_ptr<Escenario> escenario =
      HazEscenario("STEP", {Losa(0, 0, 300, 100), Losa(300, 0, 600, 100, 100)});
  Sector &abajo = *escenario->GetSector(0), &arriba = *escenario->GetSector(1);
  BordeSector &sube = *abajo.BordeHacia(arriba), &baja = *arriba.BordeHacia(abajo);
};

}  // namespace

TEST(Sector, WhereSectorsMeetNoPointIsOutsideOfThemAll) {
  const auto escenario = HazEscenario("KITE", {{.puntos = {{0, 0}, {40, 0}, {60, 20}, {40, 40}, {0, 40}}},
                                               Losa(0, -40, 40, 0),
                                               Losa(-40, 0, 0, 40),
                                               Losa(0, 40, 40, 80),
                                               {.puntos = {{40, 0}, {60, 0}, {60, 20}}}});
  const struct {
    Punto2 p;
    std::string sectores;
  } casos[] = {
      {{20, 20}, "0"},  {{20, 0.01f}, "0"}, {{-0.01f, 20}, "2"}, {{50, 9.99f}, "4"},
      {{20, 0}, "1"},   {{20, 40}, "0"},    {{0, 20}, "2"},  // a level or upright line is one side's,
      {{50, 10}, "04"},                                      // a slanted one both sides',
      {{0, 0}, "012"},  {{40, 0}, "014"},                    // and a corner everybody's
  };
  for (const auto& [p, sectores] : casos) {
    std::string suyos;
    for (int i = 0; i < 5; ++i)
      if (escenario->GetSector(i)->ContienePunto(p)) suyos += std::to_string(i);
    EXPECT_EQ(suyos, sectores) << p.x << ' ' << p.y;
  }
}

TEST(Sector, RaysLeaveByTheEdgeInFront) {
  const auto escenario = HazEscenario("SLAB", {Losa(0, 0, 100, 100)});
  const Sector& s = *escenario->GetSector(0);
  struct {
    Punto2 p, direccion;
    int borde;  // -1: none
    float t;
  } casos[] = {{{50, 50}, {10, 0}, 1, 5},    {{50, 50}, {0, -25}, 0, 2}, {{100, 50}, {1, 0}, 1, 0},
               {{100, 50}, {-1, 0}, 3, 100}, {{150, 50}, {1, 0}, -1, 0}, {{50, 50}, {0, 0}, -1, 0}};
  for (const auto& caso : casos) {
    const Sector::Salida salida = s.SalidaRayo(caso.p, caso.direccion);
    EXPECT_EQ(salida.borde, caso.borde < 0 ? nullptr : &s.bordes[static_cast<size_t>(caso.borde)]);
    EXPECT_FLOAT_EQ(salida.t, caso.t);
  }
  EXPECT_FLOAT_EQ(s.SalidaRayo({50, 50}, {1, 1}).t, 50);  // through a corner

  // On a side of two edges, in line with the corner where the list begins: by the edge on which it lies.
  const auto partido = HazEscenario("SPLIT", {{.puntos = {{0, 100}, {0, 0}, {50, 0}, {100, 0}, {100, 100}}}});
  const Sector& dos = *partido->GetSector(0);
  EXPECT_EQ(dos.SalidaRayo({75, 0}, {3, -4}).borde, &dos.bordes[2]);
}

TEST(Sector, PointsAreTakenInsideByAHair) {
  const auto escenario = HazEscenario("SLAB", {Losa(0, 0, 100, 100)});
  Punto2 lejos{50, 48}, cerca{50, 49.7f}, centro{50, 50};
  escenario->GetSector(0)->AcercaPuntoAlCentro(lejos);
  escenario->GetSector(0)->AcercaPuntoAlCentro(cerca);
  escenario->GetSector(0)->AcercaPuntoAlCentro(centro);
  EXPECT_FLOAT_EQ(lejos.y, 48.2f);
  EXPECT_NEAR(cerca.y, 49.745f, 1e-4);
  EXPECT_EQ(centro, (Punto2{50, 50}));
}

TEST(Sector, CurrentsFitIntoAByte) {
  Sector s;
  s.corriente = 0xC8;
  EXPECT_NEAR(s.GetVectorCorriente().x, 3 * 0.7071f, 1e-3);
  EXPECT_NEAR(s.GetVectorCorriente().y, 3 * 0.7071f, 1e-3);
  s.SetCorriente(2, mates::DeGrados(100));
  EXPECT_EQ(s.corriente, 0x91);
  s.SetCorriente(9, 7 * kOctavo);
  EXPECT_EQ(s.corriente, 0xC0 | 56);
}

TEST(Sector, ObstaclesMayDivideIt) {
  Sector s;
  EXPECT_EQ(s.ParticionEnPunto({5, 5}), nullptr);
  s.particiones = {{.clave = 7, .segmentos = {{{10, 0}, {10, 100}}}}, {.clave = 9}};
  EXPECT_EQ(s.ParticionEnPunto({5, 5})->clave, 7);
  EXPECT_EQ(s.ParticionEnPunto({10, 5})->clave, 9);
  EXPECT_EQ(s.GetParticion(9), &s.particiones[1]);
  EXPECT_EQ(s.GetParticion(8), nullptr);
}

TEST(Sector, DataNameItsFlags) {
  EXPECT_EQ(OpcionSectorPorNombre("soloAgachado"), Sector::kSoloAgachado);
  EXPECT_EQ(OpcionSectorPorNombre("MOUSTACHE"), std::nullopt);
}

TEST_F(Escalon, AFloorThatMovesChangesTheStep) {
  arriba.SetAlturaPlana(130);
  EXPECT_EQ(sube.escalon, 130);
  EXPECT_EQ(baja.escalon, 130);
  EXPECT_EQ(arriba.GetAltura({400, 50}), 130);
  EXPECT_EQ(arriba.bordes[1].escalon, BordeSector::kSinPaso);
}

TEST_F(Escalon, EdgesKnowTheirNeighbourhood) {
  EXPECT_EQ(abajo.BordeContiguo(sube, sube.fin)->inicio, sube.fin);
  EXPECT_EQ(abajo.BordeContiguo(sube, sube.inicio)->fin, sube.inicio);
  EXPECT_EQ(abajo.BordeContiguo(abajo.bordes.back(), abajo.bordes.back().fin), &abajo.bordes.front());
  EXPECT_EQ(sube.PuntoMasCercano({310, 30}), (Punto2{300, 30}));
  EXPECT_EQ(sube.PuntoMasCercano({310, 130}), (Punto2{300, 100}));
  EXPECT_EQ(BordeSector(sube).PuntoInterior({300, 50}, 10), (Punto2{290, 50}));
  EXPECT_EQ(sube.PuntoInterior({300, 50}, 400), (Punto2{150, 50}));  // half-way to the other side
}

TEST_F(Escalon, WhoeverCrossesAnEdgeStandsClearOfIt) {
  const BordeSector::Cruce sale = sube.PuntosSalto({300, 50});
  EXPECT_EQ(sale.cerca, (Vector3{288, 50, 0}));
  EXPECT_NEAR(sale.lejos.x, 318.2f, 1e-3);
  EXPECT_EQ(sale.lejos.z, 100);
  EXPECT_EQ(sube.PuntosEscalon({300, 50}).lejos.x, 310);
  const BordeSector::Cruce cae = baja.PuntosEscalon({300, 50});
  EXPECT_EQ(cae.cerca.x, 305);
  EXPECT_NEAR(cae.lejos.x, 300 - 19.7757f, 1e-3);

  const auto estrecho = HazEscenario("SLIT", {Losa(0, 0, 100, 100), Losa(100, 0, 108, 100)});
  const BordeSector& borde = *estrecho->GetSector(0)->BordeHacia(*estrecho->GetSector(1));
  EXPECT_NEAR(borde.PuntosSalto({100, 50}).lejos.x, 107.8f, 1e-3);  // pulled back into the sector
}

TEST_F(Escalon, LaddersAndHooksHangOncePerEdge) {
  EXPECT_TRUE(sube.PuedeDesplegarEscala({300, 50}, false));
  EXPECT_FALSE(baja.PuedeDesplegarEscala({300, 50}, false));  // from below
  EXPECT_TRUE(sube.PuedeColgarGancho({300, 50}, false));
  abajo.opciones |= Sector::kAlambrada;
  EXPECT_FALSE(sube.PuedeDesplegarEscala({300, 50}, false) || sube.PuedeColgarGancho({300, 50}, false));
  abajo.opciones &= ~Sector::kAlambrada;

  {
    Bicho escala;
    EXPECT_TRUE(sube.PonEscala(escala, baja));
    EXPECT_FALSE(baja.PonEscala(escala, sube));
    EXPECT_TRUE(sube.TieneEscalaDesplegada());
    EXPECT_FALSE(sube.PuedeDesplegarEscala({300, 50}, false));
    EXPECT_EQ(baja.escala.Get(), &escala);
  }
  EXPECT_EQ(baja.escala.Get(), nullptr);  // it died
  sube.QuitaEscala(baja);
  EXPECT_TRUE(sube.PuedeDesplegarEscala({300, 50}, false));

  EXPECT_TRUE(baja.PonGancho());
  EXPECT_FALSE(baja.PonGancho());
  EXPECT_FALSE(sube.PuedeColgarGancho({300, 50}, false));
  EXPECT_TRUE(baja.QuitaGancho());
  EXPECT_FALSE(baja.QuitaGancho());

  arriba.SetAlturaPlana(400);
  EXPECT_FALSE(sube.PuedeColgarGancho({300, 50}, false));
  EXPECT_TRUE(sube.PuedeColgarGanchoSinAltura({300, 50}, false));
}

TEST(Sector, BehindAWallThereMustBeGround) {
  const auto escenario =
      HazEscenario("WALL", {Losa(0, 0, 300, 100), Losa(300, 0, 320, 100, 100), Losa(320, 0, 400, 50)});
  const BordeSector& muro = *escenario->GetSector(0)->BordeHacia(*escenario->GetSector(1));
  for (const bool conSuelo : {false, true}) {
    EXPECT_TRUE(muro.PuedeDesplegarEscala({300, 25}, conSuelo));
    EXPECT_TRUE(muro.PuedeColgarGancho({300, 25}, conSuelo));
    EXPECT_NE(muro.PuedeDesplegarEscala({300, 75}, conSuelo), conSuelo);
    EXPECT_NE(muro.PuedeColgarGancho({300, 75}, conSuelo), conSuelo);
  }
}
