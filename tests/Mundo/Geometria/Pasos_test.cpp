#include "EntornoGeometria.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/HuellaForma.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

using Pasos = EntornoGeometria;
static bool Cualquiera(const Sector&) { return true; }

TEST_F(Pasos, RaysEnterAndLeaveASector) {
  Fila({0});
  EXPECT_FLOAT_EQ(S(0)->EntradaRayo({-50, 30}, {10, 0}).t, 5);
  EXPECT_FALSE(S(0)->EntradaRayo({50, 30}, {10, 0}).borde);
  const auto cruces = S(0)->CrucesRecta({50, 30}, {10, 0});
  ASSERT_TRUE(cruces);
  EXPECT_FLOAT_EQ(cruces->entrada.t, -5);
  EXPECT_FLOAT_EQ(cruces->salida.t, 5);
  EXPECT_TRUE(S(0)->CrucesRecta({-10, -10}, {1, 1})) << "through two corners";
  EXPECT_FALSE(S(0)->CrucesRecta({50, 130}, {10, 0}));
}

TEST_F(Pasos, AWalkEndsAtAStepThatIsTooHighAndAtTheEndOfTheGround) {
  Fila({0, 10, 20.5f});
  const Vector3 a{50, 50, 0};
  EXPECT_EQ(Escenario::PasoRectoPosible(a, {100, 50, 0}, S(0), {}).sector, S(1))
      << "on the edge is beyond it";
  const PasoRecto alto = Escenario::PasoRectoPosible(a, {250, 50, 0}, S(0), {});
  EXPECT_FALSE(alto);
  EXPECT_EQ(alto.borde, S(1)->BordeHacia(*S(2)));
  EXPECT_EQ(alto.sector, S(1));
  EXPECT_THAT(alto.parada, CercaDe(199.8, 50, 10));

  const PasoRecto fuera = Escenario::PasoRectoPosible(a, {400, 50, 0}, S(0), {11, 11});
  EXPECT_FALSE(fuera);
  EXPECT_THAT(fuera.parada, CercaDe(299.8, 50, 20.5));
  EXPECT_EQ(Escenario::PrimerBordeBloqueante({50, 50}, {250, 50}, S(0), {5, 5}).borde,
            S(0)->BordeHacia(*S(1)));
  EXPECT_EQ(Escenario::LlegaAlBorde(a, {250, 50, 0}, S(0), {}, *S(0)->BordeHacia(*S(1))).sector, S(1));

  S(1)->opciones &= ~Sector::kTransitable;
  EXPECT_EQ(Escenario::PasoRectoPosible(a, {150, 50, 0}, S(0), {}).sector, S(0));
  EXPECT_FALSE(Escenario::PasoRectoPosible(a, a, nullptr, {}));
}

TEST_F(Pasos, AWalkOverTheGroundLeadsUpAndDownSlopesButOffNoLedge) {
  auto cuesta = Losa(0, 0, 200, 100), arriba = Losa(200, 0, 300, 100, 200);
  cuesta.opciones = Sector::kTransitable;
  cuesta.a = 1;
  Pavimenta({cuesta, arriba, Losa(300, 0, 400, 100)});
  const struct {
    float desde, hasta, llega;
  } casos[] = {{100, 180, 180}, {100, 20, 20}, {100, 250, 250}, {250, 100, 100}, {250, 350, 299.8f}};
  for (const auto& [desde, hasta, llega] : casos) {
    const PasoRecto paso = lugares::PasoPorElSuelo(En(desde, 50), {hasta, 50}, Movilidad::Aliado);
    EXPECT_EQ(paso.libre, hasta == llega) << desde << " to " << hasta;
    EXPECT_THAT(paso.parada, CercaDe(llega, 50, std::min(llega, 200.0f)));
  }
}

TEST_F(Pasos, ObstaclesStopEverybodyButThemselves) {
  Fila({0, 0});
  Bicho& barril = Planta(Cilindro(10), 150, 50);
  const auto anda = [&](const Vector3& b, Bicho* quien) {
    return Escenario::PasoRectoPosibleEsquivando({50, 50, 0}, b, S(0), {}, Cualquiera, quien);
  };
  const PasoRecto paso = anda({190, 50, 0}, nullptr);
  EXPECT_EQ(paso.obstaculo.GetBicho(), &barril);
  EXPECT_THAT(paso.parada, CercaDe(139.8, 50, 0));
  EXPECT_TRUE(anda({139, 50, 0}, nullptr));
  EXPECT_TRUE(anda({190, 50, 0}, &barril));
  EXPECT_THAT(anda({120, 50, 3.5f}, nullptr).parada, CercaDe(50, 50, 0)) << "its goal is on another floor";
}

TEST_F(Pasos, ALineDropsOffABridge) {
  EscritorSEC::Suelo puente = Losa(0, 20, 100, 80, 60);
  puente.opciones |= Sector::kDoble;
  Pavimenta({Losa(-100, 0, 300, 100), puente});
  PosicionMundo bajada;
  EXPECT_TRUE(Escenario::RecorridoHastaSector({50, 50, 60}, {200, 50, 0}, S(1), S(0), &bajada));
  EXPECT_THAT(bajada.punto, CercaDe(100, 50, 0));
  EXPECT_FALSE(Escenario::PasoRectoPosible({50, 50, 60}, {200, 50, 0}, S(1), {}));

  EXPECT_TRUE(calle->SegmentoLibre({-50, 50, 30}, {200, 50, 30})) << "under it";
  EXPECT_EQ(calle->PrimerImpactoSegmento({20, 50, 10}, {80, 50, 110}).sector, S(1));
  EXPECT_FALSE(calle->LineaHaciaCamara({50, 50, 0}, 0, mates::DeGrados(80), S(0)));
  EXPECT_TRUE(calle->LineaHaciaCamara({250, 50, 0}, 0, mates::DeGrados(80), S(0)));
}

TEST_F(Pasos, WallsFloorsAndOccludersStopSight) {
  Fila({0, 60, 0, 0, 0});
  const struct {
    Vector3 a, b;
    bool libre;
  } casos[] = {
      {{50, 50, 40}, {250, 50, 40}, false},    {{50, 50, 70}, {250, 50, 70}, true},
      {{250, 50, 40}, {450, 60, 40}, true},    {{250, 50, 40}, {450, 50, -5}, false},
      {{450, 50, 40}, {450, 150, 40}, false},  // out of the world
      {{900, 900, 40}, {950, 900, 40}, false},
  };
  for (const auto& [a, b, libre] : casos)
    EXPECT_EQ(calle->SegmentoLibre(a, b), libre) << a.x << " to " << b.x;
  EXPECT_THAT(calle->PrimerImpactoSegmento({450, 50, 40}, {50, 50, 40}).parada, CercaDe(200, 50, 40));
  S(3)->opciones |= Sector::kOclusor;
  EXPECT_FALSE(calle->SegmentoLibre({250, 50, 40}, {450, 60, 40}));
}

TEST_F(Pasos, ThrownThingsAndBlastsClearStepsOrStopBeforeThem) {
  Fila({0, 30, 0});
  EXPECT_TRUE(Escenario::TrayectoLibreSobreSuelo({50, 50, 30}, {250, 50, 30}, S(0)));
  EXPECT_THAT(Escenario::TrayectoLibreSobreSuelo({50, 50, 20}, {250, 50, 20}, S(0)).parada,
              CercaDe(99.8, 50, 20));
  EXPECT_THAT(Escenario::TrayectoLibreSobreSuelo({10, 50, 20}, {90, 50, -20}, S(0)).parada,
              CercaDe(50, 50, 0));
  EXPECT_THAT(Escenario::TrayectoSobrePeldanos({50, 50, 20}, {250, 50, 20}, S(0)).parada,
              CercaDe(99.8, 50, 30));
  EXPECT_TRUE(calle->LineaExplosionLibre({50, 50, 40}, {250, 50, 40}, S(0)));
  S(1)->opciones |= Sector::kOclusorExplosiones;
  EXPECT_EQ(calle->LineaExplosionLibre({50, 50, 40}, {250, 50, 40}, S(0)).sector, S(0));
}

TEST_F(Pasos, ARoofStopsABlastFromBelowAndFromAbove) {
  EscritorSEC::Suelo cuarto = Losa(100, 0, 200, 100), techo = Losa(10, 10, 190, 90, 60);
  cuarto.opciones |= Sector::kCubierto;
  techo.opciones |= Sector::kDoble;
  Pavimenta({Losa(0, 0, 100, 100), cuarto, techo});
  const struct {
    Vector3 a, b;
    int desde;
    bool libre;
  } casos[] = {
      {{50, 50, 10}, {150, 50, 110}, 0, false},  {{120, 50, 10}, {180, 50, 110}, 1, false},
      {{120, 50, 70}, {180, 50, 50}, 2, false},  {{50, 50, 10}, {150, 50, 50}, 0, true},
      {{120, 50, 10}, {180, 50, 50}, 1, true},   {{120, 50, 61}, {180, 50, 110}, 2, true},
      {{150, 50, 10}, {150, 50, 110}, 1, false},
  };
  for (const auto& [a, b, desde, libre] : casos) {
    const PasoRecto paso = calle->LineaExplosionLibre(a, b, S(desde));
    EXPECT_EQ(paso.libre, libre) << a.x << ' ' << a.z << " to " << b.z;
    EXPECT_THAT(paso.parada, CercaDe(libre ? b.x : (a.x + b.x) / 2, 50, libre ? b.z : 60));
  }
}

TEST_F(Pasos, HighNeighboursAreWallsAndThoseInLineOneWall) {
  Pavimenta({Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), Losa(0, 100, 100, 200, 51),
             Losa(100, 100, 200, 200, 60), Losa(200, 0, 300, 100, 80), Losa(-100, 0, 0, 100, 50)});
  calle->MarcaParedesSolidas(false, true);
  calle->AgrupaParedes();
  const auto grupo = [&](int de, int a) { return S(de)->BordeHacia(*S(a))->grupoPared; };
  EXPECT_GE(grupo(0, 2), 0);
  EXPECT_EQ(grupo(0, 2), grupo(1, 3));
  EXPECT_GE(grupo(1, 4), 0);
  EXPECT_NE(grupo(1, 4), grupo(1, 3));
  EXPECT_EQ(grupo(0, 5), -1);
  EXPECT_EQ(grupo(2, 0), -1) << "from above";
}

TEST_F(Pasos, AShapeStandsOnEverySectorThatItOverlaps) {
  Fila({0, 0, 5});
  FormaCilindro cilindro;
  cilindro.Inicia(50, 20);
  FormaPoligono viga;
  viga.Inicia(50, std::array<Punto2, 4>{{{-70, -5}, {-70, 5}, {70, 5}, {70, -5}}});
  using testing::ElementsAre;
  EXPECT_THAT(RecogeSectoresBajoForma(cilindro, En(50, 50), 0).sectores, ElementsAre(S(0)));
  EXPECT_THAT(*SectoresLibresBajoForma(cilindro, En(110, 50), 0), ElementsAre(S(1), S(0)));
  EXPECT_EQ(RecogeSectoresBajoForma(viga, En(150, 50), 0).sectores.size(), 3u);
  EXPECT_TRUE(RecogeSectoresBajoForma(viga, En(150, 50), mates::DeGrados(90)).tocaBorde);
  EXPECT_FALSE(SectoresLibresBajoForma(cilindro, En(50, 10), 0));
  EXPECT_TRUE(SectoresBajoForma(cilindro, En(50, 10), 0, Cualquiera, 0, true));
  EXPECT_FALSE(SectoresBajoForma(cilindro, En(190, 50), 0, Cualquiera, 4, true));
  EXPECT_FALSE(FormaCabeEnSectores(viga, En(150, 50), 0, Sector::kTransitable, 0));
  EXPECT_EQ(BordeBloqueanteMasCercano(cilindro, En(190, 85), Cualquiera, 4), S(2)->BordeHacia(*S(1)));
}
