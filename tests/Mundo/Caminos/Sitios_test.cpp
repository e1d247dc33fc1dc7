// Shores, places put right, and room for things.
#include "Base/utils/Matematica.h"
#include "EntornoCaminos.h"
#include "Mundo/Caminos/Orillas.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Suelo/FormaSimple.h"

using Sitios = EntornoCaminos;

static testing::AssertionResult EstaEn(const std::optional<PosicionMundo>& lugar, float x, float y) {
  if (!lugar) return testing::AssertionFailure() << "nowhere";
  const Punto2 p = EnPlanta(lugar->punto);
  if (LongitudCuadrada(p - Punto2{x, y}) < 0.01f && lugar->sector->ContienePunto(p))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << p.x << ", " << p.y;
}

TEST_F(Sitios, APlaceInAWallOrABoxIsMovedOutOfIt) {
  Dibuja({"..##", "w.##"});
  Bicho& quien = PonEn(En(0, 0));
  const auto corrige = [&](float x, float y) {
    return CorrigePosicionEnSectorPisable(EnPunto(x, y), quien, Movilidad::Aliado, 0);
  };
  EXPECT_TRUE(EstaEn(corrige(70, 20), 70, 20));
  EXPECT_TRUE(EstaEn(corrige(130, 20), 88, 20));
  EXPECT_FALSE(corrige(180, 20));
  EXPECT_TRUE(EstaEn(PuntoPisableCercano(EnPunto(20, 60)), 20, 38));

  Caja(EnPunto(90, 25), 15, 10);
  EXPECT_TRUE(EstaEn(corrige(78, 24), 73, 24));
  const auto fuera = corrige(99, 25);  // the nearest way out ends in the wall
  ASSERT_TRUE(fuera);
  EXPECT_TRUE(fuera->sector->Es(Sector::kTransitable) &&
              !fuera->sector->GetObstaculoEnPunto(EnPlanta(fuera->punto)));
}

TEST_F(Sitios, WhereTheGroundEndsIsJudgedByTheRequestsOwnOptions) {
  Dibuja({".c #"});
  Bicho& quien = PonEn(En(0, 0));
  const auto corrige = [&](uint32_t flags) {
    return CorrigePosicionEnSectorPisable(En(3, 0), quien, Movilidad::Aliado, flags);
  };
  EXPECT_FALSE(corrige(0));
  const auto aGatas = corrige(FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS);
  ASSERT_TRUE(aGatas);
  EXPECT_EQ(aGatas->sector, En(1, 0).sector);
}

TEST_F(Sitios, SwimmersFindTheShoreAndWalkersTheWater) {
  Dibuja({".o~~~"});
  const auto lejos = PuntoSalidaAgua(EnPunto(230, 20)), cerca = PuntoSalidaAgua(EnPunto(130, 20));
  ASSERT_TRUE(lejos && cerca);
  EXPECT_TRUE(EstaEn(lejos->lugar, 98.99f, 20));
  EXPECT_EQ(lejos->mirada, 0u);
  EXPECT_TRUE(EstaEn(cerca->lugar, 78.99f, 20)) << "with room for a run-up";
  EXPECT_FALSE(PuntoSalidaAgua(En(1, 0)));
  EXPECT_EQ(BuscaOrillaEnRecta(En(4, 0), En(0, 0).punto), En(2, 0).sector->BordeHacia(*En(1, 0).sector));

  const auto salto = PuntoZambullida(PonEn(En(0, 0)), En(4, 0));
  ASSERT_TRUE(salto);
  EXPECT_TRUE(EstaEn(salto->lugar, 99, 25));
  EXPECT_EQ(salto->mirada, 0u);
}

TEST_F(Sitios, AThingIsPutWhereItsGroundIsAndNobodyStands) {
  Dibuja({"..o~", "..o~", "..o~"});
  FormaCilindro bulto;
  bulto.Inicia(10, 6);
  const CosaPorDejar cosa{.forma = &bulto};
  Bicho& quien = PonEn(EnPunto(75, 75));
  EXPECT_TRUE(EstaEn(BuscaSitioJuntoABicho(PatronSitio::Agua, quien, cosa, 40, 0), 115, 75));
  EXPECT_TRUE(EstaEn(BuscaSitioJuntoABicho(PatronSitio::Seco, quien, cosa, 40, 0), 88.68f, 112.59f))
      << "70 degrees";
  EXPECT_FALSE(BuscaSitioJuntoABicho(PatronSitio::Agua, quien, cosa, 20, 0));
  const auto alAgua = BuscaSitioJuntoABicho(PatronSitio::BordeDelAgua, PonEn(EnPunto(125, 75)), cosa, 30,
                                            mates::DeGrados(180));
  ASSERT_TRUE(alAgua);
  EXPECT_GT(alAgua->punto.x, 150) << "behind him, as there is none before him";

  Bicho& otro = PonEn(EnPunto(30, 75), ".VOLCOLISION ( Cilindro [ .RADIO 2 .ALTURA 40 ] )");
  auto sitio = SitioYPuestoCerca(PatronSitio::Seco, EnPunto(35, 75), quien, cosa, 4);
  ASSERT_TRUE(sitio);
  EXPECT_TRUE(EstaEn(sitio->sitio, 39, 75));
  EXPECT_TRUE(EstaEn(sitio->puesto, 49, 75));
  EXPECT_EQ(sitio->mirada, mates::DeGrados(180));
  otro.tipoColision = TipoColision::Atravesable;
  EXPECT_TRUE(SitioLibreDeBichos(cosa, EnPunto(35, 75), 0));
}
