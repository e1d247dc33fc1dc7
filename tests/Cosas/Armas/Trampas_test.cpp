// Traps, fire, smoke and gas, as the squad of the sample uses them on its guards.
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/ComporSenuelos.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Suelo/VolumenEspecial.h"

namespace {

using enum VerboOrden;

class Trampas : public EntornoArmas {
 protected:
  Trampas() : EntornoArmas("TRAMPAS") {}

  static void Hace(std::string_view quien, VerboOrden verbo, Operandos operandos = {}) {
    Ordena(verbo, operandos, false, quien);
    HastaQueAcabe(quien);
  }
  static operandos::Punto A(float x, float y) { return {En(x, y)}; }
  static void Lleva(std::string_view quien, float x, float y) { Quien(quien).MueveA(En(x, y), 0); }
  static void Tiende() {
    Hace("ARTIFICIERO", RECUERDA_PUNTO_TRAMPA_CABLE, A(240, 220));
    Ordena(TIENDE_TRAMPA_CABLE, A(240, 120), false, "ARTIFICIERO");
  }
  static void Ata(std::string_view explosivo) {
    Hace("ARTIFICIERO", CARGA_EXPLOSIVO_EN_TRAMPA_CABLE,
         operandos::DosBichosPunto{&Quien(explosivo), &Quien("TRAMPACABLE"), En(240, 170)});
  }
  static DatosTrampaCable& Cable() { return *Quien("TRAMPACABLE").Datos<DatosTrampaCable>(); }
  static int Cuantos(TipoBicho tipo) {
    return static_cast<int>(std::ranges::count(mundo->Bichos().Todos(), tipo, &Bicho::tipo));
  }
};

TEST_F(Trampas, ABearTrapSparesTheSquadAndKillsOneSoldier) {
  Hace("CONDUCTOR", PON_CEPO, A(100, 80));
  Lleva("CONDUCTOR", 100, 80);
  Corre(3);
  EXPECT_FALSE(Muerto("CONDUCTOR"));
  Lleva("CONDUCTOR", 700, 30);
  for (const char* soldado : {"CENTINELA", "RONDA"}) {
    Lleva(soldado, 100, 80);
    Corre(3);
  }
  EXPECT_TRUE(Muerto("CENTINELA"));
  EXPECT_FALSE(Muerto("RONDA"));
}

TEST_F(Trampas, APitSwallowsOneSoldierAndShakesItsNeighbour) {
  Hace("CONDUCTOR", EXCAVA_TRAMPA_FOSO, A(100, 80));
  EXPECT_EQ(Cuantos(TipoBicho::TRAMPA_FOSO), 0) << "grass is too hard";
  for (const float x : {200.0f, 300.0f}) Hace("CONDUCTOR", EXCAVA_TRAMPA_FOSO, A(x, 400));
  EXPECT_EQ(Quien("PALA").Datos<DatosCantidad>()->unidades, 1);
  Lleva("CONDUCTOR", 100, 80);
  Lleva("CENTINELA", 200, 400);
  Corre(2);
  EXPECT_TRUE(Muerto("CENTINELA"));
  EXPECT_TRUE(Quien("FOSO00001").Datos<DatosFoso>()->temblando);
  CompruebaGrabacion(40);
  EXPECT_FALSE(Quien("CENTINELA").EsVisible());
  EXPECT_FALSE(Quien("FOSO00001").Datos<DatosFoso>()->temblando);
  Lleva("RONDA", 200, 400);
  Corre(2);
  EXPECT_FALSE(Muerto("RONDA"));
}

TEST_F(Trampas, ATripWireSetsOffItsGrenadeUnderASoldierOnly) {
  Tiende();
  Hasta([] { return Cable().tendido; });
  CompruebaGrabacion(10);
  HastaQueAcabe("ARTIFICIERO");
  Ata("GRANADA");
  ASSERT_TRUE(Cable().explosivo);
  EXPECT_EQ(Quien("GRANADA").Datos<DatosCantidad>()->unidades, 1);
  Hace("CONDUCTOR", VETE_A_PUNTO, A(280, 170));
  EXPECT_TRUE(Cable().explosivo);

  for (const char* quien : {"ARTIFICIERO", "CONDUCTOR", "RATERO"}) Lleva(quien, 60, 520);
  Lleva("CENTINELA", 240, 190);
  Corre(10);
  EXPECT_TRUE(Muerto("CENTINELA"));
}

TEST_F(Trampas, AWireThatIsBrokenOffOrPickedUpLetsGoOfEverything) {
  Tiende();
  Hasta([] { return Cable().tendido; });
  Corre(20);
  EXPECT_EQ(Quien("ARTIFICIERO").GetAngulo(), mates::DeGrados(90)) << "backwards";
  Hace("ARTIFICIERO", ANULA_TENDER_TRAMPA_CABLE);
  EXPECT_FALSE(Cable().tendido);
  ASSERT_EQ(Quien("TRAMPACABLE").GetPortador(), &Quien("ARTIFICIERO"));

  Tiende();
  HastaQueAcabe("ARTIFICIERO");
  Ata("BOMBA");
  ASSERT_TRUE(Cable().explosivo);
  Hace("ARTIFICIERO", COGE_BICHO, operandos::Objetivo{&Quien("BOMBA")});
  Quien("TRAMPACABLE").Mensaje(CodigoMensaje::CRUZA_CABLE, Quien("CENTINELA"));
  Corre(5);
  EXPECT_FALSE(Quien("BOMBA").Datos<DatosCarga>()->explotada) << "it was in his backpack";
  EXPECT_FALSE(Cable().tendido);
}

TEST_F(Trampas, PetrolBurnsForAWhileAndGasOnlyStuns) {
  Lleva("CONDUCTOR", 360, 200);
  Hace("CONDUCTOR", LANZA_BOMBA_GAS, A(510, 200));
  Hasta([] { return Quien("CENTINELA").marcas & (kMarcaAtontado | kMarcaAturdido); });
  EXPECT_FALSE(Muerto("CENTINELA"));
  Hace("CONDUCTOR", LANZA_MOLOTOV, A(510, 200));
  Hasta([] { return Muerto("CENTINELA"); });
  CompruebaGrabacion(100);
  ASSERT_EQ(Cuantos(TipoBicho::EXPLOSION_MOLOTOV), 1);
  Lleva("RATERO", 505, 190);
  Corre(40);
  EXPECT_FALSE(Muerto("RATERO")) << "by then it only glows";
  EXPECT_EQ(Cuantos(TipoBicho::EXPLOSION_MOLOTOV) + Cuantos(TipoBicho::EXPLOSION_GAS), 0);
}

TEST_F(Trampas, TheFlameBurnsWhoIsInFrontUntilItIsLetGo) {
  Lleva("ARTIFICIERO", 440, 200);
  Lleva("RATERO", 400, 200);
  Ordena(DISPARA_LANZALLAMAS, A(520, 200), false, "ARTIFICIERO");
  Hasta([] { return Muerto("CENTINELA"); });
  CompruebaGrabacion(5);
  Ordena(DEJA_DISPARAR_LANZALLAMAS, {}, false, "ARTIFICIERO");
  Corre(2);
  const int32_t queda = Quien("LANZALLAMAS").Datos<DatosCantidad>()->unidades;
  Corre(5);
  EXPECT_LT(queda, 100);
  EXPECT_EQ(Quien("LANZALLAMAS").Datos<DatosCantidad>()->unidades, queda);
  EXPECT_EQ(Cuantos(TipoBicho::LLAMA), 0);
  EXPECT_FALSE(Muerto("ARTIFICIERO") || Muerto("RATERO"));
}

TEST_F(Trampas, ASmokeScreenBlocksTheViewUntilItClears) {
  const auto tapa = [] {
    return std::ranges::any_of(mundo->Geometria().VolumenesEspeciales(), [](const VolumenEspecial* v) {
      return LineaCortaForma({270, 100, 30}, {270, 240, 30}, *v->forma, {v->lugar.punto, v->angulo});
    });
  };
  Hace("CONDUCTOR", USA_BOMBA_HUMO, A(300, 170));
  EXPECT_EQ(Quien("BOMBAHUMO").Datos<DatosCantidad>()->unidades, 1);
  EXPECT_FALSE(tapa());
  Hasta(tapa);
  CompruebaGrabacion(30);
  EXPECT_TRUE(tapa());
  Hasta([] { return Cuantos(TipoBicho::BOTEHUMO) == 0; });
  EXPECT_FALSE(tapa());
}

TEST_F(Trampas, TheDetectorShowsTheMinesThatHeComesNearAndHeStopsBeforeThem) {
  const Vector3 mina = Quien("MINA").GetPosicion();
  const auto lejos = [&] { return DistanciaA(Quien("ARTIFICIERO"), mina.x, mina.y); };
  Ordena(DETECTA_EXPLOSIVOS, {}, false, "ARTIFICIERO");
  Corre(20);
  EXPECT_FALSE(MinaDesactivable(Quien("MINA")));
  Ordena(VETE_A_PUNTO_DETECTANDO, A(mina.x, mina.y), false, "ARTIFICIERO");
  Hasta([] { return MinaDesactivable(Quien("MINA")); });
  EXPECT_NEAR(lejos(), 80, 5);
  Corre(50);
  EXPECT_GT(lejos(), 60);
  Ordena(VETE_A_PUNTO_DETECTANDO, A(mina.x - 30, mina.y), false, "ARTIFICIERO");  // now he knows
  Hasta([&] { return lejos() < 60; });
  Hace("ARTIFICIERO", GUARDA_DETECTOR);
}

TEST_F(Trampas, WhatTheMissionMovesIsInTheWayWhereItLiesNow) {
  const Sector *antes = Quien("MINA").GetSector(), *ahora = En(240, 180).sector;
  ASSERT_NE(antes, ahora);
  Quien("MINA").MueveA(En(240, 180), 0);
  EXPECT_EQ(antes->minas, 0);
  EXPECT_EQ(ahora->minas, 1);
  CompruebaGrabacion(2);
  Quien("MINA").Mensaje(CodigoMensaje::DESACTIVA_EXPLOSIVO);
  EXPECT_EQ(En(240, 180).sector->minas, 0);

  Bicho& barril = *CreaBichoDeTexto(Nombre32("BARREL"),
                                    ".VOLCOLISION ( Cilindro [ .RADIO 12 .ALTURA 30 ] ) "
                                    ".COMPORTAMIENTO ( ComporBarril [ ] )",
                                    Quien("CONDUCTOR"), En(500, 250));
  barril.MueveA(En(200, 60), 0);
  Lleva("CONDUCTOR", 145, 61);
  Ordena(VETE_A_PUNTO, A(255, 61), false, "CONDUCTOR");
  float cerca = 1000;
  Hasta([&] {
    cerca = std::min(cerca, DistanciaA(Quien("CONDUCTOR"), 200, 60));
    return DistanciaA(Quien("CONDUCTOR"), 255, 61) < 4;
  });
  EXPECT_GT(cerca, 16);
}

TEST_F(Trampas, ADecoyThatIsShotStaysSilent) {
  using enum DatosSenuelo::Estado;
  const auto estado = [] { return Quien("SENUELO").Datos<DatosSenuelo>()->estado; };
  Hace("RATERO", PON_SENUELO, A(190, 240));
  Hace("RATERO", ACTIVA_SENUELO);
  EXPECT_EQ(estado(), Encendido);
  CompruebaGrabacion(5);
  EnviaImpacto(Quien("SENUELO"), {.impacto = Impacto(TipoImpacto::Pistola)});
  Hace("RATERO", ACTIVA_SENUELO);
  EXPECT_EQ(estado(), Roto);
}

TEST_F(Trampas, ThePuppetGoesAndComesBack) {
  Ordena(USA_MUNECO, A(120, 380), false, "RATERO");
  Hasta([] { return DistanciaA(Quien("MUNECO"), 120, 380) < 10; });
  CompruebaGrabacion(20);
  EXPECT_GT(HastaQueAcabe("RATERO"), 125);
  EXPECT_EQ(Quien("MUNECO").GetPortador(), &Quien("RATERO"));

  // Or is fetched while it is out.
  Ordena(USA_MUNECO, A(120, 380), false, "RATERO");
  Hasta([] { return DistanciaA(Quien("MUNECO"), 120, 380) < 10; });
  EXPECT_TRUE(Quien("MUNECO").categorias & SELE);
  Hace("CONDUCTOR", COGE_BICHO, operandos::Objetivo{&Quien("MUNECO")});
  EXPECT_EQ(Quien("MUNECO").GetPortador(), &Quien("CONDUCTOR"));

  // Or finds no room in its owner's backpack.
  ASSERT_TRUE(Quien("RATERO").cuadriculaMochila->Init(1, 1, FondoMochila::Normal));
  ASSERT_TRUE(Quien("RATERO").MeteObjeto(*CreaObjetoPorNombre("TABACO", Quien("RATERO"))));
  Hace("CONDUCTOR", USA_MUNECO, A(120, 380));
  const Vector3& ratero = Quien("RATERO").GetPosicion();
  EXPECT_TRUE(Quien("MUNECO").EsVisible() && !Quien("MUNECO").GetPortador());
  EXPECT_LT(DistanciaA(Quien("MUNECO"), ratero.x, ratero.y), 30);
}

TEST_F(Trampas, KnifeTorchAndPillsDoTheirWork) {
  Hace("RATERO", NARCOTIZA_A_BICHO, operandos::Objetivo{&Quien("BOTELLA")});
  EXPECT_EQ(Quien("BOTELLA").tipo, TipoBicho::BOTELLA_NARCOTIZADA);
  EXPECT_EQ(Quien("NARCOTICOS").Datos<DatosCantidad>()->unidades, 2);

  Lleva("RATERO", 470, 200);
  ASSERT_TRUE(Quien("RATERO").RecogeObjeto(*CreaObjetoPorNombre("CUCHILLO", Quien("RATERO"))));
  Hace("RATERO", LANZA_CUCHILLO_A_BICHO, operandos::Objetivo{&Quien("CENTINELA")});
  EXPECT_TRUE(Muerto("CENTINELA"));

  // The last charge is for a door.
  Quien("SOPLETE").Datos<DatosCantidad>()->unidades = 2;
  for (const char* quien : {"CONDUCTOR", "RATERO"}) {
    Lleva(quien, 190, 230);
    Hace("ARTIFICIERO", SOPLETEA_BICHO, operandos::Objetivo{&Quien(quien)});
  }
  EXPECT_TRUE(Muerto("CONDUCTOR"));
  EXPECT_FALSE(Muerto("RATERO"));
}

}  // namespace
