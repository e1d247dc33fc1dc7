// Which sector is at a point, from above, from below and from a neighbour; zones.
#include "Mundo/Suelo/Escenario.h"

#include <gtest/gtest.h>
#include "Base/utils/GeneradorAleatorio.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/RejillaSectores.h"
#include "comun/Suelos.h"

namespace {

EscritorSEC::Suelo Puente(EscritorSEC::Suelo losa) {
  losa.opciones |= Sector::kDoble;
  return losa;
}

// A road of three slabs from west to east, and a bridge over the middle one.
class Calle : public testing::Test {
 protected:
  std::unique_ptr<Escenario> escenario =
      HazEscenario("ROAD", {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), Losa(200, 0, 300, 100),
                            Puente(Losa(100, 0, 200, 100, 50))});
  Sector *oeste = escenario->GetSector(0), *centro = escenario->GetSector(1), *este = escenario->GetSector(2),
         *puente = escenario->GetSector(3);
};

}  // namespace

TEST_F(Calle, ThePlanPrefersUpperSectors) {
  EXPECT_EQ(escenario->GetSectorEnPunto({150, 50}), puente);
  EXPECT_EQ(escenario->GetSectorEnPuntoSinDoble({150, 50}), centro);
  EXPECT_EQ(escenario->GetSectorEnPuntoFiltro({150, 50}, [&](const Sector& s) { return s.c < 10; }), centro);
  EXPECT_EQ(escenario->GetSectorEnPunto({10, 50}), oeste);
  // The far sides of the whole ground lie outside.
  for (const Punto2 p : {Punto2{300, 50}, {250, 100}, {-1, 50}, {250, 101}})
    EXPECT_EQ(escenario->GetSectorEnPunto(p), nullptr) << p.x << ' ' << p.y;
}

TEST_F(Calle, TheHeightDecidesBetweenFloors) {
  EXPECT_EQ(escenario->GetSectorBajoPunto({150, 50, 51}), puente);
  EXPECT_EQ(escenario->GetSectorBajoPunto({150, 50, 49.95f}), puente);
  EXPECT_EQ(escenario->GetSectorBajoPunto({150, 50, 49.8f}), centro);
  EXPECT_EQ(escenario->GetSectorBajoPunto({150, 50, -0.2f}), nullptr);
  EXPECT_EQ(escenario->GetSectorSobrePunto({150, 50, 0}), puente);
  EXPECT_EQ(escenario->GetSectorSobrePunto({150, 50, -1}), centro);
  EXPECT_EQ(escenario->GetSectorSobrePunto({150, 50, 50}), nullptr);
}

TEST_F(Calle, FromASectorTheLevelStays) {
  EXPECT_EQ(escenario->GetSectorDesdeSector(*oeste, {150, 50}), centro);
  EXPECT_EQ(escenario->GetSectorDesdeSector(*oeste, {250, 50}), este);
  EXPECT_EQ(escenario->GetSectorDesdeSector(*puente, {150, 50}), puente);
  // No way there: what lies at the point.
  EXPECT_EQ(escenario->GetSectorDesdeSector(*puente, {250, 50}), este);
  EXPECT_EQ(escenario->GetSectorDesdeSector(*oeste, {350, 50}), nullptr);

  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({10, 50}, {250, 60}, oeste), este);
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({10, 50}, {20, 60}, oeste), oeste);
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({10, 50}, {350, 50}, oeste), nullptr);
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({10, 50}, {20, 60}, nullptr), nullptr);
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({100, 50}, {250, 50}, oeste), este);   // starts on an edge
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({250, 50}, {200, 50}, este), centro);  // ends on one
  EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento({10, 50}, {0, 50}, oeste), oeste);  // where nobody follows

  EXPECT_EQ(escenario->GetSectorDestino({150, 50}, {250, 50}, puente), este);
  EXPECT_EQ(escenario->GetSectorDestino3D({10, 50}, {150, 50, 60}, oeste), centro);
  EXPECT_EQ(escenario->GetSectorDestino3D({10, 50}, {150, 50, 60}, nullptr), puente);
}

TEST(Escenario, AWayMayLeadThroughACorner) {
  const auto escenario = HazEscenario("FOUR", {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100),
                                               Losa(0, 100, 100, 200), Losa(100, 100, 200, 200)});
  for (int desde = 0; desde < 4; ++desde) {
    Sector &a = *escenario->GetSector(desde), &b = *escenario->GetSector(3 - desde);
    EXPECT_EQ(escenario->GetSectorAlFinalDeSegmento(EnPlanta(a.centro), EnPlanta(b.centro), &a), &b) << desde;
  }
}

TEST(Escenario, ARayFindsWhereOneCanWalk) {
  EscritorSEC::Suelo muro = Losa(100, 0, 110, 100, 40), zanja = Losa(110, 0, 120, 100);
  muro.opciones = zanja.opciones = Sector::kPlano;
  const auto escenario = HazEscenario("WALL", {Losa(0, 0, 100, 100), muro, zanja, Losa(120, 0, 200, 100, 7),
                                               Losa(200, 49.9f, 200.2f, 50.1f)});
  const PosicionMundo tras =
      escenario->PrimerSectorTransitableEnRayo({105, 50}, {1, 0}, *escenario->GetSector(1));
  EXPECT_EQ(tras.sector, escenario->GetSector(3));
  EXPECT_EQ(tras.punto, (Vector3{120.2f, 50, 7}));
  const PosicionMundo aqui =
      escenario->PrimerSectorTransitableEnRayo({50, 50}, {1, 0}, *escenario->GetSector(0));
  EXPECT_EQ(aqui.punto, (Vector3{50, 50, 0}));
  EXPECT_EQ(escenario->PrimerSectorTransitableEnRayo({105, 50}, {0, 1}, *escenario->GetSector(1)).sector,
            nullptr);
}

TEST(Escenario, ZonesCoverTheSectorsTheyTouch) {
  const auto escenario = HazEscenario("YARD", {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100)}, {"GATE"});
  ASSERT_TRUE(escenario->AnadeZona("POND"));
  const int zona = escenario->IndiceZona("POND");
  EXPECT_EQ(zona, 1);
  escenario->AnadeZonaPorPoligono(zona, std::vector<Punto2>{{120, 20}, {140, 20}, {140, 40}});
  EXPECT_FALSE(escenario->GetSector(0)->EnZona(zona));
  EXPECT_TRUE(escenario->GetSector(1)->EnZona(zona));
  escenario->AnadeTodosLosSectoresAZona(zona);
  EXPECT_TRUE(escenario->GetSector(0)->EnZona(zona));
  escenario->AnadeTodosLosSectoresAZona(-1);
  while (escenario->AnadeZona("MORE")) {
  }
  EXPECT_EQ(escenario->Zonas().size(), static_cast<size_t>(kMaxZonas));
}

TEST(RejillaSectores, ASquareListsEachSectorOnceAndItsLines) {
  const auto escenario =
      HazEscenario("YARD", {Losa(0, 0, 600, 30), Losa(0, 30, 600, 60), Losa(0, 500, 600, 600)});
  RejillaSectores& rejilla = escenario->RejillaDeSectores();
  EXPECT_EQ(rejilla.SectoresEnCuadrado({300, 30}, 200).size(), 2);
  EXPECT_EQ(rejilla.SectoresEnCuadrado({-900, 550}, 10), std::vector{escenario->GetSector(2)});

  EXPECT_TRUE(rejilla.LineasEnCuadrado({300, 30}, 200).empty());
  const LineaRoce diagonal{{0, 0, 0}, {600, 600, 0}};
  rejilla.AnadeLinea(diagonal);
  const auto cerca = rejilla.LineasEnCuadrado({300, 300}, 1);
  ASSERT_EQ(cerca.size(), 1u);
  EXPECT_EQ(cerca[0]->hasta.x, 600);
  EXPECT_TRUE(rejilla.LineasEnCuadrado({50, 550}, 20).empty());
}

// Both ends lie on the border of two rows, or so near to it that rounding decides for each of them.
TEST(Cuadricula, AWayAlongABorderStaysInTheGrid) {
  const Cuadricula cuadricula({-959, -902, 1000, 1000});
  GeneradorAleatorio azar("BORDES");
  const auto alLado = [&](float borde) {
    return borde + static_cast<float>(azar.Siguiente() % 9 - 4) * 6.1e-5f;
  };
  for (int i = 0; i < 20000; ++i) {
    const float borde = -902.0f + static_cast<float>(Cuadricula::kLado * (1 + i % 28));
    Punto2 a{-676.3f - static_cast<float>(i % 97), alLado(borde)}, b{757.8f, alLado(borde)};
    if (i % 2) std::swap(a, b);
    int celdas = 0;
    cuadricula.CadaCeldaEnSegmento(a, b, [&](Celda celda) {
      ASSERT_TRUE(cuadricula.Tiene(celda)) << a.x << ' ' << a.y << " to " << b.x << ' ' << b.y;
      ASSERT_LT(++celdas, 100);
    });
  }
}
