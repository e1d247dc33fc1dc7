#include <random>

#include "EntornoCaminos.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/BusquedaRuta.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Rincones.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/GeometriaMundo.h"

using Planificador = EntornoCaminos;
using enum Movilidad;

TEST(FlagsCamino, TheirNamesComeInTheOrderOfTheirBits) {
  EXPECT_EQ(TextoFlagsBusqueda(0x2801, false), "FL_USA_TRANSFERS FL_NO_USA_AUTOTRANSFERS FL_USA_MODO_3D ");
  EXPECT_EQ(TextoFlagsBusqueda(0x8002, true), "FL_USA_ESCALAS\n");
}

TEST_F(Planificador, EachClassKeepsToItsGround) {
  const struct {
    const char* fila;
    Movilidad clase;
    const char* plan;
  } casos[] = {
      {"...", Aliado, "straight"},
      {".#.", Aliado, "none"},
      {".^.", Aliado, "none"},
      {".c.", Aliado, "none"},
      {".c.", AliadoAgachado, "straight"},
      {".w.", AliadoAgachado, "none"},
      {".w.", Rata, "straight"},
      {".w.", AliadoSiguienteObjetivo, "straight"},
      {"o~o", Aliado, "none"},
      {"o~o", AliadoNadando, "straight"},
      {"o~o", AliadoAnfibio, "000"},
      {".~.", AliadoAnfibio, "none"},
      {"o.o", AliadoNadando, "none"},
      {"..#", Rata, "none"},
  };
  for (const auto& c : casos) {
    Dibuja({c.fila});
    EXPECT_EQ(Plan(PonEn(En(0, 0)), En(2, 0), 0, c.clase), c.plan)
        << c.fila << GetFilaMovilidad(c.clase)->nombre;
  }
}

TEST_F(Planificador, SoldiersGoAroundMinesAndEverybodyAroundSteam) {
  Dibuja({"...", "..."});
  Bicho& quien = PonEn(En(0, 0));
  En(1, 0).sector->minas = 1;
  EXPECT_EQ(Plan(quien, En(2, 0), 0, Aliado), "straight");
  EXPECT_EQ(Plan(quien, En(2, 0), 0, Aleman), "00000");
  En(1, 0).sector->opciones |= Sector::kEvitado;
  EXPECT_EQ(Plan(quien, En(2, 0), 0, Aliado), "00000");
}

TEST_F(Planificador, TheTwoHalvesOfARampAreOneFloor) {
  EscritorSEC::Suelo mitad = Losa(0, 0, 100, 50), otra = Losa(0, 50, 100, 100);
  for (auto* s : {&mitad, &otra}) *s = {.puntos = s->puntos, .opciones = Sector::kTransitable, .a = 0.5f};
  plano = &mundo->AnadeEscenario(HazEscenario("RAMP", {mitad, otra}));
  const BordeSector& borde = *En(0, 0).sector->BordeHacia(*En(0, 1).sector);
  EXPECT_TRUE(EscalonPermitido(Aliado, borde));
  Dibuja({".."});
  EXPECT_FALSE(EscalonPermitido(Cadaver, *En(0, 0).sector->BordeHacia(*En(1, 0).sector)));
}

TEST_F(Planificador, ItTakesTheShorterWayAndGivesUpAtItsLimit) {
  Dibuja({".....",  //
          ".###.",  //
          ".###.",  //
          "....."});
  Bicho& quien = PonEn(En(0, 1));
  ASSERT_EQ(Plan(quien, En(4, 1)), "0000000");
  EXPECT_EQ(trayecto.pasos[3].sector, En(2, 0).sector);
  EXPECT_EQ(trayecto.pasos[3].sector->GetBorde(trayecto.pasos[3].salida)->vecino, En(3, 0).sector);

  PeticionRuta ruta{.inicio = En(0, 1), .fin = En(4, 1), .limiteCoste = trayecto.coste + 1};
  EXPECT_TRUE(PlanificarRuta(quien, ruta, trayecto));
  ruta.limiteCoste -= 2;
  EXPECT_FALSE(PlanificarRuta(quien, ruta, trayecto));

  quien.estadoFisico = EstadoFisico::Escalando;
  EXPECT_FALSE(PlanificarRuta(quien, {.inicio = En(0, 1), .fin = En(0, 0), .filtraEstado = true}, trayecto));
}

TEST_F(Planificador, AnAllysFailureIsRememberedUntilTheGroundChanges) {
  Dibuja({".#.", ".#."});
  Bicho &aliado = PonEn(En(0, 0), ".BANDO ALIADO"), &aleman = PonEn(En(0, 0), ".BANDO ALEMAN");
  EXPECT_EQ(Plan(aliado, En(2, 0)), "none");
  En(1, 1).sector->opciones |= Sector::kTransitable;  // behind the world's back
  EXPECT_EQ(Plan(aliado, En(2, 0)), "none");
  EXPECT_EQ(Plan(aleman, En(2, 0)), "00000");
  mundo->cambiosSectores.ActivaFlags(*En(1, 1).sector, Sector::kTransitable);
  EXPECT_FALSE(PlanificarRutaRecta(aliado, {En(0, 0), En(2, 0)}, trayecto));
  EXPECT_EQ(Plan(aliado, En(2, 0)), "00000") << "that there is no straight way is no reason not to search";

  CacheBuscador& cache = mundo->Caminos().cache;
  for (uint32_t i = 0; i <= CacheBuscador::kCapacidad; ++i) cache.Anota({.flags = i});
  EXPECT_FALSE(cache.Contiene({.flags = 0}));
  EXPECT_TRUE(cache.Contiene({.flags = 1}));
}

TEST_F(Planificador, AWayThatAnObstacleBarredIsFoundOnceItHasMovedOrGone) {
  Dibuja({".#.", "...", ".#."});
  Bicho& quien = PonEn(En(0, 0), ".BANDO ALIADO");
  for (const bool seBorra : {false, true}) {
    Bicho& caja = Caja(EnPunto(75, 75), 20, 40);
    EXPECT_EQ(Plan(quien, En(2, 0)), "none");
    if (seBorra)
      mundo->EliminaBicho(caja);
    else
      caja.PonPosicion(En(0, 2), 0);
    mundo->Actualiza();
    mundo->Actualiza();
    EXPECT_EQ(Plan(quien, En(2, 0)), "00000");
  }
}

TEST_F(Planificador, LedgesLaddersAndFencesAreTakenWhenAskedFor) {
  Dibuja({".^"});
  Bicho &abajo = PonEn(En(0, 0)), &arriba = PonEn(En(1, 0));
  BordeSector& pie = *En(0, 0).sector->BordeHacia(*En(1, 0).sector);
  pie.opciones |= BordeSector::kEncaramable;
  EXPECT_EQ(Plan(abajo, En(1, 0), FL_USA_ENCARAMARSE), "080");
  EXPECT_EQ(Plan(arriba, En(0, 0), FL_USA_SALTO_DE_ACANTILADOS), "090");
  EXPECT_EQ(Plan(arriba, En(0, 0), FL_USA_SALTO_DE_ACANTILADOS_A_AGUA), "none");

  DatosEscala escala;
  escala.abajo = EnPunto(45, 25), escala.arriba = EnPunto(55, 25);
  escala.bordeAbajo = &pie, escala.bordeArriba = pie.gemelo;
  Bicho& cosa = PonEn(En(0, 0));
  cosa.datosTipo = &escala;
  mundo->Geometria().escalas.Anade(cosa, *pie.gemelo, pie);
  EXPECT_EQ(Plan(abajo, En(1, 0), FL_USA_ESCALAS), "none") << "it is rolled up";
  escala.usable = true;
  EXPECT_EQ(Plan(abajo, En(1, 0), FL_USA_ESCALAS), "020");
  EXPECT_EQ(Plan(arriba, En(0, 0), FL_USA_ESCALAS), "020");

  // Its top leads through a hatch, into another scenario.
  const PosicionMundo suelo = En(0, 0);
  Dibuja({".#."});
  DatosAccesoEscala acceso;
  acceso.subida = true, acceso.escala = &cosa;
  escala.destinoSubida = En(0, 0);
  Bicho& desvan = PonEn(En(0, 0));
  desvan.datosTipo = &acceso;
  mundo->Geometria().bichosPorSector.Anade(*En(0, 0).sector, desvan);
  EXPECT_EQ(Plan(abajo, En(0, 0), FL_USA_ESCALAS), "020");
  EXPECT_EQ(Plan(desvan, suelo, FL_USA_ESCALAS), "030");

  DatosValla valla;
  cosa.datosTipo = &valla;
  En(0, 0).sector->vallas.push_back({En(0, 0).punto, En(2, 0), &cosa});
  EXPECT_EQ(Plan(desvan, En(2, 0), FL_USA_VALLAS_ESPECIALES), "none");
  EXPECT_EQ(Plan(desvan, En(2, 0), FL_USA_VALLAS), "070");
  EXPECT_FLOAT_EQ(trayecto.coste, 2 * 299 + std::sqrt(5.0f));
}

TEST_F(Planificador, AClosedPlaceIsOpenToThoseWhoLeapIntoItButNotOutAgain) {
  Dibuja({"^.#."});
  Sector &torre = *En(0, 0).sector, &patio = *En(1, 0).sector, &fuera = *En(3, 0).sector;
  EXPECT_TRUE(SinPasoAPie(torre, patio, Aliado, 0));
  EXPECT_FALSE(SinPasoAPie(torre, patio, Aliado, FL_USA_SALTO_DE_ACANTILADOS));
  EXPECT_TRUE(SinPasoAPie(patio, torre, Aliado, FL_USA_SALTO_DE_ACANTILADOS));
  EXPECT_TRUE(SinPasoAPie(torre, fuera, Aliado, FL_USA_SALTO_DE_ACANTILADOS));

  DatosValla valla;
  Bicho& cerca = Pon("CERCA");
  cerca.datosTipo = &valla;
  fuera.vallas.push_back({En(3, 0).punto, En(1, 0), &cerca});
  EXPECT_FALSE(SinPasoAPie(fuera, patio, Aliado, FL_USA_VALLAS));
  EXPECT_TRUE(SinPasoAPie(fuera, patio, Aliado, FL_USA_VALLAS_ESPECIALES));
  EXPECT_TRUE(SinPasoAPie(patio, fuera, Aliado, FL_USA_VALLAS));
  EXPECT_TRUE(SinPasoAPie(fuera, torre, Aliado, FL_USA_VALLAS));
}

TEST_F(Planificador, ADoorLeadsOnForThoseItLetsThrough) {
  Dibuja({"."});
  DatosPuerta puerta;
  puerta.inutilizada = false, puerta.acceso = En(0, 0);
  Dibuja({".."});
  Bicho &quien = PonEn(En(0, 0)), &hoja = PonEn(En(1, 0));
  hoja.datosTipo = &puerta;
  mundo->Geometria().transfers.Anade(hoja);
  EXPECT_EQ(Plan(quien, puerta.acceso), "none");
  EXPECT_EQ(Plan(quien, puerta.acceso, FL_USA_TRANSFERS), "0040");
  for (bool* cierre :
       {&puerta.bloqueada, &puerta.cerradaConLlave, &puerta.soloAgachado, &puerta.soloCanijos}) {
    *cierre = true;
    EXPECT_EQ(Plan(quien, puerta.acceso, FL_USA_TRANSFERS), "none");
    EXPECT_TRUE(PlanificaRutaBicho(quien, quien.GetLugar(), puerta.acceso, trayecto));
    *cierre = false;
  }
}

TEST_F(Planificador, WhoGetsNoFurtherStandsInsideTheEdgeAlsoInACorner) {
  Dibuja({".  ", "   ", "..."});
  Bicho& quien = PonEn(En(0, 0));
  for (const float x : {20.0f, 48.0f, 120.0f}) {  // 48 is near a corner of his place, 120 beyond it
    PosicionMundo fin = En(x < 50 ? 0 : 2, 2);
    fin.punto.x = x;
    const auto lugar = BuscaLoMasCercano(quien, {.inicio = quien.GetLugar(), .fin = fin});
    ASSERT_TRUE(lugar);
    for (const BordeSector& borde : lugar->sector->bordes)
      EXPECT_GT(Distancia(borde.PuntoMasCercano(EnPlanta(lugar->punto)), EnPlanta(lugar->punto)), 8) << x;
  }
}

TEST_F(Planificador, AnObstacleAcrossASectorPartsIt) {
  Dibuja({"...", "...", "..."});
  Caja(EnPunto(75, 47), 4, 70);
  Bicho& quien = PonEn(EnPunto(60, 25));
  EXPECT_GE(Plan(quien, EnPunto(90, 25)).size(), 5u) << "around its end, in the third row";
  EXPECT_EQ(trayecto.pasos.front().sector, trayecto.pasos.back().sector);
}

// Every leg lies in the sector that it is meant for, and keeps off the walls at its ends.
TEST_F(Planificador, InRandomMazesPathsAreFoundWhenThereAreAnyAndAreSound) {
  constexpr int kN = 9;
  constexpr float kHolgura = 10;
  std::mt19937 azar(7);
  int hallados = 0;
  for (int mapa = 0; mapa < 6; ++mapa) {
    std::vector<std::string> filas(kN, std::string(kN, '.'));
    for (auto& fila : filas)
      for (char& letra : fila) letra = azar() % 10 < 3 ? '#' : '.';
    filas[4][4] = '.';
    Dibuja(filas);
    const auto inunda = [&filas](auto& sigue, size_t x, size_t y) -> void {
      if (x >= kN || y >= kN || filas[y][x] != '.') return;
      filas[y][x] = '+';
      for (const size_t d : {size_t{1}, SIZE_MAX}) sigue(sigue, x + d, y), sigue(sigue, x, y + d);
    };
    inunda(inunda, 4, 4);

    Bicho& quien = PonEn(En(4, 4));
    CaminoPathTool camino;
    for (int i = 0; i < kN * kN; ++i) {
      SCOPED_TRACE(testing::Message() << "map " << mapa << ", square " << i);
      const bool hay = Plan(quien, En(i % kN, i / kN)) != "none";
      ASSERT_EQ(hay, filas[static_cast<size_t>(i / kN)][static_cast<size_t>(i % kN)] == '+');
      if (!hay) continue;
      ++hallados;
      ConstruyeCaminoPathTool(quien, trayecto, {Aliado, kHolgura}, camino);
      EXPECT_EQ(camino.elementos.back().paso.sector, camino.fin.sector);
      for (size_t k = 1; k < camino.elementos.size(); ++k) {
        const ElementoCamino& e = camino.elementos[k];
        ASSERT_EQ(e.borde->sector, camino.elementos[k - 1].paso.sector);
        ASSERT_EQ(e.borde->vecino, e.paso.sector);
        const Punto2 p = EnPlanta(e.punto);
        EXPECT_LT(Distancia(e.borde->PuntoMasCercano(p), p), 0.01f);
        for (const Sector& muro : plano->Sectores())
          for (const BordeSector& b : muro.Es(Sector::kTransitable) ? std::span<BordeSector>() : muro.bordes)
            EXPECT_GT(Distancia(b.PuntoMasCercano(p), p), kHolgura - 0.1f);
      }
    }
  }
  EXPECT_GT(hallados, 150);
}

TEST_F(Planificador, ThePathIsPulledTightAroundACorner) {
  Dibuja({"....", "###.", "###.", "###."});
  Bicho& quien = PonEn(En(0, 0));
  ASSERT_EQ(Plan(quien, En(3, 3)), "0000000");
  CaminoPathTool camino;
  ConstruyeCaminoPathTool(quien, trayecto, {Aliado, 10}, camino);
  EXPECT_EQ(camino.elementos[3].punto, (Vector3{150, 40, 0}));
  EXPECT_EQ(camino.elementos[4].punto, (Vector3{160, 50, 0}));
  EXPECT_NEAR(camino.Longitud(), 126.7 + 14.1 + 127.8, 1);
}
