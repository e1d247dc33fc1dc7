// What is picked up, let down, thrown, and looked at.
#include "Gente/Acciones/EntornoAcciones.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/Motor.h"

class Objetos : public EntornoAcciones {};

// Out of the window in the upper floor, which stands in for the loft of a house.
TEST_F(Objetos, ALadderIsRolledUpBeforeItIsTakenAndLetDownAgain) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUSoltarEscalaEnrollable [ ] )",
                            "[ .TOKEN ESCALA .PUNTOMANEJO [ .TIPO ESCALA_DESENROLLABLE ] .BICHOENCUAD [ ] "
                            ".VOLCOLISION ( Cilindro [ .RADIO 5 .ALTURA 20 ] ) "
                            ".COMPORTAMIENTO ( ComporEscala [ .PORTATIL 1 ] ) ]") +
                      Ventana(300, 200)));
  Corre(2);
  const auto desplegada = [] { return Quien("ESCALA").Datos<DatosEscala>()->desplegada; };
  for (int vez = 0; vez < 2; ++vez) {
    Sobre(SACA_ESCALA_POR_VENTANA, "VENTANA");
    HastaQueAcabe();
    ASSERT_TRUE(desplegada());
    VeA(100, 100);
    HastaQueAcabe();
    Sobre(COGE_BICHO, "ESCALA");
    Hasta([] { return !Quien("VENTANA").Datos<Transfer>()->escala.colgado; });
    CompruebaGrabacion(1);
    HastaQueAcabe();
    EXPECT_EQ(Quien("ESCALA").GetPortador(), &Quien());
    EXPECT_FALSE(desplegada());
    EXPECT_LT(DistanciaA(Quien(), 300, 200), 20);
  }
}

TEST_F(Objetos, WhoStartsWithoutABackpackTakesHisOwn) {
  const std::string bolsa =
      "[ .TOKEN BOLSA .POS [ .ESC YARD .XYZ ( 160 100 0 ) ] .CONTENEDOR 1 .BICHOS ( MACRO CUCHILLO ENDMACRO "
      "MACRO PISTOLA ENDMACRO ) .COMPORTAMIENTO ( ComporMochila [ .PROPIETARIO BREVANE ] ) ] ";
  std::string sin = Prota("BREVANE", 100, 100);
  sin.replace(sin.find(".REMOLQUE"), 0, ".SINMOCHILA 1 ");
  ASSERT_TRUE(Empieza(sin + bolsa + Prota("ESPIA", 100, 200)));
  Corre(2);
  ASSERT_FALSE(Quien().cuadriculaMochila);
  Sobre(COGE_BICHO, "BOLSA", false, "ESPIA");
  EXPECT_FALSE(Compor("ESPIA").GetAccionEnCurso()) << "it isn't his";
  Sobre(COGE_BICHO, "BOLSA");
  HastaQueAcabe();
  Corre(2);
  EXPECT_TRUE(Quien().TieneObjetoDeTipo(TipoBicho::CUCHILLO) &&
              Quien().TieneObjetoDeTipo(TipoBicho::PISTOLA));
  EXPECT_FALSE(mundo->BuscaBichoPorToken("BOLSA"));
}

TEST_F(Objetos, NobodyGetsHoldOfWhatHasExplodedMeanwhile) {
  for (const auto& [verbo, que] : {std::pair{COGE_BICHO, "BOMBA"}, {TRANSPORTA_OBJETO, "BARRIL"}}) {
    ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUTransportaObjeto [ ] )") +
                        "MACRO BOMBA ESC YARD X 450 Y 100 ENDMACRO " +
                        Cosa("BARRIL", 450, 400, ".COMPORTAMIENTO ( ComporBarril [ ] )")));
    Corre(2);
    Sobre(verbo, que);
    Corre(10);
    EnviaImpacto(Quien(que), {Impacto(TipoImpacto::Explosion)});
    Corre(2);
    ASSERT_TRUE(Compor().GetAccionEnCurso());
    HastaQueAcabe();
    EXPECT_FALSE(Quien(que).GetPortador() || Quien(que).GetRemolcador()) << que;
  }
}

// No way leads up there.
TEST_F(Objetos, ASwimmerReachesWhatLiesOnTheQuayBesideHim) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo agua = Losa(0, 0, 300, 1000);
  agua.suelo = TipoSuelo::Agua;
  for (const auto& losa : {agua, Losa(300, 0, 1000, 1000)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(
      Empieza(Prota("BREVANE", 290, 150, "( AUNadar [ ] )") + "MACRO BOTELLA ESC YARD X 306 Y 150 ENDMACRO"));
  Corre(2);
  ASSERT_EQ(Quien().estadoFisico, EstadoFisico::Nadando);
  Sobre(COGE_BICHO, "BOTELLA");
  HastaQueAcabe();
  EXPECT_EQ(Quien("BOTELLA").GetPortador(), &Quien());
}

TEST_F(Objetos, ABoatOffTheShoreIsBoardedWithOneOrder) {
  ASSERT_TRUE(Juega("LAGO"));
  Corre(2);
  for (const auto& [x, angulo] : {std::pair{210.0f, 90}, {240.0f, 0}}) {
    Quien("ZODIAC").MueveA(En(x, 380), mates::DeGrados(angulo));
    Quien().MueveA(En(158, 360), 0);
    Corre(2);
    Sobre(MONTA_VEHICULO, "ZODIAC");
    Corre(150);
    ASSERT_TRUE(Quien().GetTransporte()) << x;
    Ordena(SAL_DE_VEHICULO);
    HastaQueAcabe();
  }
}

TEST_F(Objetos, ABoatBeyondAnotherOneIsBoardedWithOneOrder) {
  ASSERT_TRUE(Juega("LAGO"));
  Corre(2);
  Quien("ZODIAC").MueveA(En(260, 200), 0);
  Quien().MueveA(En(100, 260), 0);
  Corre(2);
  Sobre(MONTA_VEHICULO, "ZODIAC");
  Hasta([] { return Quien().GetTransporte(); });
}

TEST_F(Objetos, WhoCantSwimGetsIntoABoatFromTheBankAlone) {
  ASSERT_TRUE(Juega("PRESA"));
  Bicho &hedda = Quien("ARTIFICIERO"), &bote = Quien("BOTE");
  Quien().MueveA(En(292, 70), 0);
  hedda.MueveA(En(270, 60), 0);
  Corre(2);
  Ordena(SUELTA_BICHO_DESDE_JUEGO, operandos::DosBichos{&Quien(), &bote});
  HastaQueAcabe();
  ASSERT_FALSE(bote.GetPortador());
  const PosicionMundo orilla = bote.GetLugar();
  const Angulo rumbo = bote.GetAngulo();
  for (const bool lejos : {true, false}) {
    bote.MueveA(lejos ? En(450, 100) : orilla, rumbo);
    Corre(2);
    Sobre(MONTA_VEHICULO, "BOTE", false, "ARTIFICIERO");
    Corre(150);
    EXPECT_EQ(hedda.GetTransporte(), lejos ? nullptr : &bote);
    EXPECT_NE(hedda.estadoFisico, EstadoFisico::Nadando);
  }
  bote.MueveA(En(450, 100), rumbo);
  Ordena(SAL_DE_VEHICULO, {}, false, "ARTIFICIERO");
  Corre(60);
  EXPECT_EQ(hedda.GetTransporte(), &bote) << "in midstream she stays aboard";
}

TEST_F(Objetos, OutOfABalloonHeGoesWhereHeIsSent) {
  ASSERT_TRUE(Juega("RAILES"));
  Corre(2);
  Sobre(MONTA_VEHICULO, "GLOBO");
  Hasta([] { return Quien().GetTransporte(); });
  Corre(20);
  VeA(500, 400);
  Corre(300);
  EXPECT_LT(DistanciaA(Quien(), 500, 400), 5);
}

TEST_F(Objetos, ABoatIsLaidAfloat) {
  ASSERT_TRUE(Juega("PRESA"));
  const Bicho& bote = Quien("BOTE");
  Quien().MueveA(En(290, 180), 0);
  Corre(2);
  Ordena(SUELTA_BICHO_DESDE_JUEGO, operandos::DosBichos{&Quien(), &Quien("BOTE")});
  HastaQueAcabe();
  ASSERT_FALSE(bote.GetPortador());
  EXPECT_TRUE(bote.motor->FormaCabe(*bote.forma, bote.GetLugar(), bote.GetAngulo()));
}

TEST_F(Objetos, AFenceUnderCurrentIsntReportedAsCut) {
  EscritorSEC patio("YARD");
  for (const auto& losa : {Losa(0, 0, 500, 200), Losa(0, 200, 500, 210), Losa(0, 210, 500, 500)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  for (const bool conCorriente : {true, false}) {
    SCOPED_TRACE(conCorriente);
    const std::string corriente = conCorriente ? ".ELECTRICA 1 .ELECTRIFICADA 1" : "";
    ASSERT_TRUE(Arranca(".BICHOS ( " +
                        Prota("BREVANE", 150, 150, "( AUUsarTenazas [ ] )",
                              "[ .TOKEN TENAZAS .BICHOENCUAD [ ] .COMPORTAMIENTO ( ComporTenazas [ ] ) ]") +
                        Cosa("OYENTE", 10, 10) +
                        Cosa("VALLA", 150, 205,
                             ".COMPORTAMIENTO ( ComporVallaElectrificable [ .POS_A ( 100 205 0 ) .POS_B ( "
                             "200 205 0 ) " +
                                 corriente + " ] )") +
                        ") .INTENDENCIA [ ]"));
    const Buzon& buzon = PonBuzon("OYENTE");
    mundo->Reglas().SuscribeBichoAEvento(EventoDe("FACT"), Quien("OYENTE"));
    Corre(2);
    Sobre(CORTA_ALAMBRADA, "VALLA");
    HastaQueAcabe();
    EXPECT_EQ(buzon.codigos.empty(), conCorriente);
  }
}

// As another player may send her off meanwhile.
TEST_F(Objetos, AnExchangeEndsWhenTheOtherOneHasGone) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUExaminar [ ] )") + Prota("ESPIA", 200, 100)));
  Corre(2);
  const auto ocupada = [] { return (Quien("ESPIA").estado & Bicho::kAtendido) != 0; };
  Sobre(EXAMINA_BICHO, "ESPIA");
  Hasta(ocupada);
  Corre(100);
  EXPECT_TRUE(ocupada());
  Ordena(VETE_A_PUNTO, operandos::Punto{En(200, 500)}, false, "ESPIA");
  Hasta([&] { return !ocupada(); });
  EXPECT_NEAR(DistanciaA(Quien("ESPIA"), Quien().GetPosicion().x, Quien().GetPosicion().y), 100, 5);
  EXPECT_FALSE(Quien().estado & Bicho::kAtendido);
}

TEST_F(Objetos, NoPillIsSpentOnABottleThatSomebodyHasTakenMeanwhile) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUNarcotizar [ ] )", "MACRO NARCOTICOS ENDMACRO") +
                      Prota("ESPIA", 330, 100) + "MACRO BOTELLA ESC YARD X 300 Y 100 ENDMACRO"));
  Corre(2);
  Sobre(NARCOTIZA_A_BICHO, "BOTELLA");
  Sobre(COGE_BICHO, "BOTELLA", false, "ESPIA");
  HastaQueAcabe();
  ASSERT_EQ(Quien("BOTELLA").GetPortador(), &Quien("ESPIA"));
  EXPECT_EQ(Quien("BOTELLA").tipo, TipoBicho::BOTELLA);
}

TEST_F(Objetos, WhatNoOtherOrderReachesIsNamedInAList) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUActuarSobre [ .ACTUABLES ( PALANCA ) ] )") +
                      Cosa("PALANCA", 140, 100) + Cosa("RESORTE", 100, 140)));
  const Buzon& palanca = PonBuzon("PALANCA");
  Corre(1);
  ASSERT_EQ(Quien().personaje->actuables.size(), 1u);
  EXPECT_EQ(Quien().personaje->actuables[0], &Quien("PALANCA"));
  Sobre(ACTUAR_SOBRE, "PALANCA");
  HastaQueAcabe();
  EXPECT_EQ(std::ranges::count(palanca.codigos, CodigoMensaje::ACTUA_SOBRE), 1);
}

TEST_F(Objetos, WithoutAListItIsWhateverATouchWouldSetGoing) {
  const auto jaula = [](const std::string& token, int x, const std::string& clase) {
    return Cosa(token, x, 200,
                ".LISTAS ( EJEC ) .CONTENEDOR 1 .BICHOS ( " + Peaton("IN" + token, 0, 0) +
                    " ) .COMPORTAMIENTO ( " + clase + " )");
  };
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUActuarSobre [ ] )") +
                      Cosa("BELL", 140, 100, ".COMPORTAMIENTO ( ComporLanzaEvento [ ] )") +
                      jaula("SUNK", 100, "ComporJaulaBambuAcuatica [ .POSSALIDA ( 100 250 0 ) ]") +
                      jaula("HUNG", 300, "ComporCarcelBambu [ ]")));
  const auto sirven = [] {
    std::string tokens;
    for (const Ref<Bicho>& cosa : Quien().personaje->actuables)
      tokens += cosa->token.c_str() + std::string(" ");
    return tokens;
  };
  Corre(1);
  EXPECT_EQ(sirven(), "BELL SUNK ");
  Sobre(ACTUAR_SOBRE, "SUNK");
  HastaQueAcabe();
  EXPECT_FALSE(Quien("INSUNK").GetPortador());
  Quien("HUNG").Mensaje(CodigoMensaje::IMPACTO_NOTIFICADO);
  CompruebaGrabacion(60);
  EXPECT_EQ(sirven(), "BELL HUNG ");
  Sobre(ACTUAR_SOBRE, "HUNG");
  HastaQueAcabe();
  EXPECT_FALSE(Quien("INHUNG").GetPortador()) << "it pushes nobody away who comes to open it";
  EXPECT_EQ(Quien("INHUNG").GetPosicion().z, 0);
}
