// What is done to guards, and what becomes of their post, their drink and their seat meanwhile.
#include "Cosas/Armas/ComporTrampas.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/EntornoSoldados.h"

class Percances : public EntornoSoldados {
 protected:
  using M = CodigoMensaje;

  static std::string Botella(std::string_view token, std::string_view donde) {
    return "[ .TOKEN " + std::string(token) + " " + std::string(donde) +
           " .ANIMADOR ( Animador2d [ .ANI TABACO.AN2 .VOL ( Cilindro [ .RADIO 5 .ALTURA 4 ] ) ] )"
           " .VOLCOLISION ( Cilindro [ .RADIO 3 .ALTURA 4 ] ) .TIPOCOLISION ATRAVESABLE .LISTAS ( SELE VISI "
           "FLAS )"
           " .BICHOENCUAD [ .DIMBICHOX 1 .DIMBICHOY 1 .GFX TABACO ] .COMPORTAMIENTO ( ComporBotella [ ] ) ] ";
  }
};

TEST_F(Percances, WalkingHeTripsOverARopeAndAVehicleMakesHimRun) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(2);
  Quien("OTTO").Mensaje(M::TROPIEZA);
  EXPECT_TRUE(Aleman().Hace(Guardia)) << "he stands";
  Aleman().Empezar(Acercarse, Blanco::En(En(300, 100)));
  Corre(30);
  Quien("OTTO").Mensaje(M::TROPIEZA);
  ASSERT_TRUE(Aleman().Hace(Aturdido));
  CompruebaGrabacion(5);
  Hasta([] { return Animacion() == "ESTAR_ATONTADO"; });
  EXPECT_TRUE(Quien("OTTO").marcas & kMarcaAtontado);
  EXPECT_NEAR(HastaQueHaga(Guardia), 530, 40);

  PosicionMundo refugio = En(100, 200);
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) < 5; });
  Quien("OTTO").Mensaje(M::AVISO_ATROPELLO, refugio);
  CompruebaGrabacion(3);
  EXPECT_LT(Hasta([] { return DistanciaA(Quien("OTTO"), 100, 200) < 5; }), 30);
  HastaQueHaga(Guardia);
}

TEST_F(Percances, WhoLiesCrawlsOutOfTheWayAtOnce) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(2);
  Aleman().movimiento.CambiarPosturaASaco(Postura::Tumbado);
  Corre(1);
  PosicionMundo refugio = En(100, 150);
  Quien("OTTO").Mensaje(M::AVISO_ATROPELLO, refugio);
  EXPECT_LT(Hasta([] { return DistanciaA(Quien("OTTO"), 100, 150) < 5; }), 25);
}

TEST_F(Percances, WhoIsPushedMissesAndLiesForAShorterTime) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(2);
  Quien("OTTO").Mensaje(M::EMPIEZA_EMPUJE);
  EXPECT_TRUE(Aleman().disparador.soloRecto);
  Quien("OTTO").Mensaje(M::EMPUJAR);
  EXPECT_FALSE(Aleman().disparador.soloRecto);
  EXPECT_NEAR(HastaQueHaga(Guardia), 150, 50);
}

TEST_F(Percances, TiedHeStaysOnTheGroundWhereverHeIsPutAndTheThirdDoseKillsHim) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(1);
  Aleman().Aturdir();
  Corre(40);
  Quien("OTTO").MueveA(En(300, 100), 0);
  Corre(3);
  EXPECT_EQ(Animacion(), "ESTAR_ATONTADO");
  Quien("OTTO").Mensaje(M::AMORDAZAR);
  Hasta([] { return Animacion() == "ESTAR_ATADO"; });
  Quien("OTTO").MueveA(En(200, 100), 0);
  Corre(3);
  EXPECT_EQ(Animacion(), "ESTAR_ATADO");
  for (int dosis = 0; dosis < 3; ++dosis) {
    EXPECT_FALSE(Quien("OTTO").estado & Bicho::kFueraDeJuego);
    Quien("OTTO").Mensaje(M::INYECCION);
    Corre(3);
  }
  Hasta([] { return Quien("OTTO").estado & Bicho::kMuerto; });
}

TEST_F(Percances, WhomAPitSwallowsIsDead) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(1);
  ComporTrampaFoso::Excava(Quien("OTTO"), En(220, 100))->Mensaje(M::ATROPELLADO, Quien("OTTO"));
  EXPECT_LT(Hasta([] { return Quien("OTTO").estado & Bicho::kMuerto; }), 100);
  EXPECT_FALSE(Quien("OTTO").EsVisible());
}

TEST_F(Percances, HeDrinksOnlyWhatHeHasFound) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 0) + Botella("SUYA", ".POS [ .ESC YARD .XYZ ( 20 500 0 ) ]")));
  Corre(1);
  ASSERT_TRUE(Quien("OTTO").MeteObjeto(Quien("SUYA")));
  Corre(2000);
  EXPECT_TRUE(Quien("OTTO").TieneObjetoDeTipo(TipoBicho::BOTELLA));

  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 0) + Botella("VINO", ".POS [ .ESC YARD .XYZ ( 200 100 0 ) ]")));
  HastaQueHaga(Beber);
  HastaQueHaga(Guardia);
  CompruebaGrabacion(20);
  EXPECT_LT(HastaQueHaga(Beber), 100);
  HastaQueHaga(Borracho);
  EXPECT_FALSE(Quien("OTTO").TieneObjetoDeTipo(TipoBicho::BOTELLA));
}

TEST_F(Percances, HeSitsDownAgainOnHisChairUnlessItIsTaken) {
  ASSERT_TRUE(Empieza("MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " + Soldado("OTTO", 300, 300, 0) +
                      ") ENDMACRO " + Soldado("KURT", 300, 500, 0)));
  Corre(80);
  ASSERT_TRUE(Quien("OTTO").GetTransporte());
  const auto sale = [] {
    Aleman().Empezar(Acercarse, Blanco::En(En(100, 300)));
    Hasta([] { return DistanciaA(Quien("OTTO"), 300, 300) > 60; });
  };
  sale();
  Hasta([] { return Quien("OTTO").GetTransporte(); });
  Corre(50);
  CompruebaGrabacion(20);
  sale();
  ASSERT_TRUE(Quien("KURT").usaHabitaculo->EntrarEn(Quien("SILLA"), true));
  HastaQueHaga(Guardia);
  Corre(300);
  EXPECT_FALSE(Quien("OTTO").GetTransporte());
  EXPECT_NEAR(DistanciaA(Quien("OTTO"), 300, 300), 20, 15);
  Quien("KURT").usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false);
  Quien("KURT").MueveA(En(300, 600), 0);
  EXPECT_LT(Hasta([] { return Quien("OTTO").GetTransporte(); }), 400);
}

TEST_F(Percances, WhoIsShotOffALadderOnTheWayToHisPostIsSeenToFall) {
  EscritorSEC patio("YARD");
  for (const auto& losa : {Losa(0, 0, 300, 1000), Losa(300, 0, 1000, 1000, 80)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Soldado("OTTO", 250, 150, 0) +
      Cosa("ESCALA", 299, 150,
           ".COMPORTAMIENTO ( ComporEscala [ .PUNTOBAJO ( 285 150 1 ) .PUNTOALTO ( 315 150 81 ) ] )")));
  Corre(2);
  Aleman().puesto.lugar = {{400, 150, 80}, En(400, 150).sector};
  Hasta([] { return Quien("OTTO").GetPosicion().z > 60; });
  EnviaImpacto(Quien("OTTO"), {Impacto(TipoImpacto::Leve)});
  Hasta([] { return Quien("OTTO").GetPosicion().z < 50; });
  EXPECT_EQ(Animacion(), "SALTO_BARANDA_T3");
}

TEST_F(Percances, WhoLayDownToCrawlStandsUpAgainAtHisPost) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Corre(2);
  Aleman().movimiento.CambiarPosturaASaco(Postura::Agachado);
  Aleman().Empezar(EncogerHombros);
  HastaQueHaga(Guardia);
  EXPECT_LT(Hasta([] { return Quien("OTTO").estadoLogico.Actual() == Postura::Normal; }), 60);
  Corre(60);
  EXPECT_TRUE(Aleman().Hace(Guardia));
}
