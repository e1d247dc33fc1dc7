#include "EntornoGeometria.h"
#include "Mundo/Geometria/RodeoObstaculos.h"
#include "Mundo/Geometria/SectorAngular.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/VolumenEspecial.h"

using Obstaculos = EntornoGeometria;

TEST_F(Obstaculos, OneOnAnEdgeCutsItTheSameFromBothSides) {
  Fila({0, 0, 0});
  Bicho& barril = Planta(Cilindro(10), 100, 30);
  const BordeSector& borde = *S(0)->BordeHacia(*S(1));
  ASSERT_EQ(borde.tramos.size(), 2u);
  ASSERT_EQ(borde.gemelo->tramos.size(), 2u);
  EXPECT_NEAR(borde.tramos[0].fin.punto.y, 19.8, 0.01);
  EXPECT_EQ(borde.tramos[0].fin.obstaculo.GetBicho(), &barril);
  EXPECT_EQ(borde.tramos[0].fin.punto, borde.gemelo->tramos[1].inicio.punto);
  ASSERT_EQ(S(1)->particiones.size(), 1u);
  EXPECT_EQ(S(1)->particiones[0].segmentos.size(), 1u);
  EXPECT_TRUE(S(1)->GetObstaculoEnPunto({105, 30}));
  EXPECT_FALSE(S(2)->Es(Sector::kHayObstaculos));

  barril.PonPosicion(En(250, 50), 0);
  mundo->Actualiza();
  EXPECT_FALSE(S(0)->Es(Sector::kHayObstaculos));
  EXPECT_TRUE(borde.tramos.empty());
  EXPECT_TRUE(S(2)->ParticionEnPunto({210, 10}));

  mundo->EliminaBicho(barril);
  mundo->EliminaPendientes();
  EXPECT_TRUE(S(2)->obstaculos.empty());
}

TEST_F(Obstaculos, OneAcrossASectorDividesIt) {
  Fila({0, 0, 0});
  Planta(Caja(70, 5), 150, 50);
  const ParticionSector *sur = S(1)->ParticionEnPunto({150, 10}), *norte = S(1)->ParticionEnPunto({150, 90});
  ASSERT_TRUE(sur && norte);
  EXPECT_EQ(sur->clave + norte->clave, 3);
  EXPECT_FALSE(S(1)->ParticionEnPunto({150, 50}));
  const TramoBorde& primero = S(1)->BordeHacia(*S(2))->tramos[0];
  EXPECT_EQ(primero.particion, sur->clave);
  EXPECT_EQ(primero.fin.ladoDesde.y, 45);
  EXPECT_EQ(S(0)->particiones.size(), 1u);
}

TEST_F(Obstaculos, ThoseThatOverlapLeaveNoGapBetweenThem) {
  Fila({0, 0});
  Planta(Cilindro(20), 100, 40);
  Planta(Cilindro(20), 100, 60);
  const BordeSector& borde = *S(0)->BordeHacia(*S(1));
  ASSERT_EQ(borde.tramos.size(), 2u);
  EXPECT_NEAR(borde.tramos[1].inicio.punto.y, 80.2, 0.01);

  VolumenEspecial hoja{
      .opciones = VolumenEspecial::kObstaculo, .lugar = En(99, 50), .referencia = {}, .forma = {}};
  auto forma = std::make_unique<FormaCilindro>();
  forma->Inicia(50, 60);
  hoja.forma = std::move(forma);
  mundo->Geometria().AnadeVolumenEspecial(hoja);
  mundo->Actualiza();
  EXPECT_TRUE(borde.tramos.empty());
  mundo->Geometria().QuitaVolumenEspecial(hoja);
  EXPECT_EQ(borde.tramos.size(), 2u);
}

TEST_F(Obstaculos, AWalkerGoesAroundByTheSideThatIsFree) {
  Fila({0});
  const auto rodea = [&](float yCaja, float yPeaton) {
    Bicho& caja = Planta(Caja(10, 20), 50, yCaja, 0);
    const auto& forma = static_cast<const FormaPoligono&>(*caja.forma);
    const CrucesForma c = SegmentoCruzaForma({5, yPeaton}, {90, 0}, forma, {caja.GetPosicion()});
    const size_t entra = c.t[0] < c.t[1] ? 0 : 1;
    return EsquinaDeObstaculo(*S(0), forma, {caja.GetPosicion()}, {5, yPeaton}, {1, 0},
                              size_t(c.borde[entra]), size_t(c.borde[1 - entra]))
        .value()
        .punto;
  };
  EXPECT_THAT(rodea(50, 55), CercaDe(39.553, 70.894, 0));
  EXPECT_THAT(rodea(50, 45), CercaDe(39.553, 29.106, 0));
  EXPECT_THAT(rodea(10, 5), CercaDe(39.553, 30.894, 0));

  EXPECT_THAT(*RodeaPorLado(*S(0), {50, 50, 0}, 10, {0, 52}, {100, 0}, {90, 0}), CercaDe(50, 40, 0));
  EXPECT_THAT(*RodeaPorLado(*S(0), {50, 2, 0}, 10, {0, 4}, {100, 0}, {90, 0}), CercaDe(50, 12, 0));
  EXPECT_FALSE(RodeaPorLado(*S(0), {50, 50, 0}, 10, {0, 52}, {40, 0}, {90, 0}));
}

TEST(SectorAngularTest, WedgesShareWhatLiesInBoth) {
  const auto cuna = [](double a, double b) {
    SectorAngular s;
    s.DefinePorAngulos({}, mates::DeGrados(a), mates::DeGrados(b));
    return s;
  };
  const struct {
    double desde, hasta;
    SectorAngular::Solape solape;
    double comunDesde = 0, comunHasta = 0;
  } casos[] = {
      {70, 80, SectorAngular::kOtroTrasSegunda},
      {-10, 10, SectorAngular::kOtroAntesDePrimera},
      {210, 230, SectorAngular::kDetras},
      {30, 40, SectorAngular::kOtroDentro, 30, 40},
      {10, 70, SectorAngular::kDentroDeOtro, 20, 60},
      {40, 90, SectorAngular::kOtroSigue, 40, 60},
      {0, 30, SectorAngular::kOtroPrecede, 20, 30},
  };
  for (const auto& c : casos) {
    SectorAngular comun = cuna(0, 0);
    EXPECT_EQ(cuna(20, 60).Relacion(cuna(c.desde, c.hasta), &comun), c.solape) << c.desde;
    EXPECT_EQ(comun.primera, cuna(c.comunDesde, c.comunHasta).primera);
    EXPECT_EQ(comun.segunda, cuna(c.comunDesde, c.comunHasta).segunda);
  }
  EXPECT_EQ(cuna(20, 60).AjustaVector({0, 1}), cuna(20, 60).segunda);
  EXPECT_NE(cuna(0, 0).ClaseVector({-1, 0}), SectorAngular::kDentro);

  ArcoAngular arco;
  EXPECT_TRUE(arco.ContieneAngulo(mates::DeGrados(315)));
  arco.Define(mates::DeGrados(270), 0);
  EXPECT_TRUE(arco.ContienePunto({5, 5}, {5, 9}));
  EXPECT_FALSE(arco.ContieneAngulo(mates::DeGrados(315)));
}
