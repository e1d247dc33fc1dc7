// Poles, walls, windows and water, and how he comes to rest there.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/EntornoAcciones.h"
#include "Mundo/Geometria/GeometriaMundo.h"

class TreparPostes : public EntornoAcciones {};

TEST_F(TreparPostes, APoleWithoutACableIsClimbedWhereItStands) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 150, "( AUTreparCable [ ] )") +
                      Cosa("POSTE", 300, 200,
                           ".TIPOCOLISION ATRAVESABLE .COMPORTAMIENTO ( ComporPoste [ .ALTURA 130 "
                           ".POSICION_POSTE_OCLUSOR ( 300 200 0 ) ] )")));
  Corre(2);
  Sobre(USA_POSTE, "POSTE");
  Hasta([] { return Quien().GetPosicion().z > 40; });
  EXPECT_NEAR(DistanciaA(Quien(), 300, 200), 18, 0.5);
}

TEST_F(TreparPostes, WhoHasKnockedOrThrownTheHookStandsAtEase) {
  ASSERT_TRUE(Juega("TORRE"));
  Corre(2);
  Sector* sector = mundo->GetEscenario(0)->GetSectorEnPunto({200, 280});
  BordeSector* pared = sector->SalidaRayo({200, 280}, {0, 1}).borde;
  ASSERT_TRUE(pared);
  const operandos::Borde alli{{{200, 299, 0}, sector}, pared};
  for (const VerboOrden verbo : {GOLPEA_PARED, CUELGA_GARFIO_DE_PARED}) {
    Ordena(verbo, alli);
    EXPECT_TRUE(Compor().GetAccionEnCurso());
    HastaQueAcabe();
    Corre(5);
    EXPECT_EQ(Animacion("BREVANE"), "QUIETO_DE_PIE");
  }
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::GANCHO));
}

TEST_F(TreparPostes, WhoHasGoneOutOntoTheRopeTakesItsOrders) {
  ASSERT_TRUE(Juega("TORRE", {{"320 200 0", "125 340 0"},
                              {".POS [ .ESC EXTERIOR .XYZ ( 125 340", ".POS [ .ESC DESVAN .XYZ ( 125 340"}}));
  Corre(2);
  Sobre(DESCUELGA_GARFIO_DE_VENTANA, "VENTANA");
  HastaQueAcabe();
  Sobre(SALTA_POR_VENTANA_A_GANCHO, "VENTANA");
  Hasta([] { return Quien().estadoFisico == EstadoFisico::EnGancho; });
  Corre(40);
  EXPECT_EQ(Compor().TextoAccion(), "AUUsarGarfio");
  const float z = Quien().GetPosicion().z;
  Ordena(BAJA_GARFIO);
  Corre(20);
  EXPECT_LT(Quien().GetPosicion().z, z);
}

TEST_F(TreparPostes, FromAPoleHeShootsWithTheRifleAndStaysThere) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 150, "( AUTreparCable [ ] ) ( AUDispararRifle [ ] )",
                            "[ .TOKEN FUSIL .COMPORTAMIENTO ( ComporRifleFranco [ ] ) ]") +
                      Cosa("POSTE", 300, 200,
                           ".TIPOCOLISION ATRAVESABLE .COMPORTAMIENTO ( ComporPoste [ .ALTURA 130 "
                           ".POSICION_POSTE_OCLUSOR ( 300 200 0 ) ] )") +
                      Soldado("OTTO", 300, 450, 90, "ALCANCE 1 NO_ESCUCHA_SONIDOS 1", "GUARDIA.ANI")));
  const auto enReposo = [] { return Quien().motor->GetEstado() != EstadoMotor::EnMarcha; };
  Corre(2);
  Sobre(USA_POSTE, "POSTE");
  Hasta([&] { return Quien().GetPosicion().z > 40 && enReposo(); });
  const float z = Quien().GetPosicion().z;
  Sobre(DISPARA_RIFLE_A_BICHO, "OTTO");
  CompruebaGrabacion(15);
  Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; });
  EXPECT_EQ(Quien().GetPosicion().z, z);
  Ordena(ENFUNDA_ARMA);
  Corre(60);
  EXPECT_EQ(Quien().personaje->armaDesenfundada, 0);
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::Trepando);
  Sobre(DISPARA_RIFLE_A_BICHO, "OTTO");
  Corre(10);
  VeA(100, 150);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 100, 150), 3) << "he has come down for that";
}

TEST_F(TreparPostes, ASingleClickOnTheShoreBringsASwimmerOutCrawling) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo agua = Losa(0, 0, 300, 1000), orilla = Losa(300, 0, 340, 1000);
  agua.suelo = TipoSuelo::Agua;
  orilla.suelo = TipoSuelo::Orilla;
  for (const auto& losa : {agua, orilla, Losa(340, 0, 1000, 1000)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(
      Empieza(Prota("BREVANE", 400, 150, "( AUNadar [ ] )") + Prota("CANELO", 400, 400, "( AUNadar [ ] )")));
  Corre(2);
  for (const bool doble : {false, true}) {
    Ordena(NADA_A_PUNTO, operandos::Punto{En(150, 150)});
    HastaQueAcabe();
    ASSERT_EQ(Quien().estadoFisico, EstadoFisico::Nadando);
    Ordena(SAL_DEL_AGUA_EN_PUNTO, operandos::Punto{En(400, 150)}, doble);
    HastaQueAcabe();
    EXPECT_EQ(Quien().estadoFisico, doble ? EstadoFisico::Andando : EstadoFisico::Agachado);
  }

  Ordena(NADA_A_PUNTO, operandos::Punto{En(150, 400)}, false, "CANELO");
  HastaQueAcabe("CANELO");
  Ordena(SAL_DEL_AGUA_EN_PUNTO, operandos::Punto{En(400, 400)}, false, "CANELO");
  HastaQueAcabe("CANELO");
  EXPECT_EQ(Quien("CANELO").estadoFisico, EstadoFisico::Andando) << "a dog knows one way";

  SetDificultadActual(Dificultad::Facil);  // where he can be cured
  Ordena(NADA_A_PUNTO, operandos::Punto{En(150, 150)});
  HastaQueAcabe();
  Mata("BREVANE");
  for (int i = 0; i < 100; ++i) {
    Corre(1);
    ASSERT_NE(Quien().motor->Peaton()->GetEstadoPeaton(), EP_CUERPO_EN_AGUA)
        << "the current would carry him off";
  }
  EXPECT_TRUE(Quien().estado & Bicho::kMuerto);
}

// --- Into the water and out of it ---

TEST_F(TreparPostes, SentUpALadderASwimmerGoesAshoreForIt) {
  ASSERT_TRUE(Juega("MUELLE"));
  Corre(3);
  for (Bicho* quien : mundo->Bichos().Todos())
    if (quien->GetBando() == Bando::Aleman) EnviaImpacto(*quien, {Impacto(TipoImpacto::Mortal)});
  Ordena(NADA_A_PUNTO, operandos::Punto{En(150, 120)});
  HastaQueAcabe();
  ASSERT_EQ(Quien().estadoFisico, EstadoFisico::Nadando);
  Sobre(USA_ESCALA, "ESCALA");
  Hasta([] { return Quien().GetPosicion().z > 75; });
}

TEST_F(TreparPostes, OnALadderOutOfTheWaterHeIsSentOn) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo agua = Losa(0, 0, 300, 1000);
  agua.suelo = TipoSuelo::Agua;
  for (const auto& losa : {agua, Losa(300, 0, 1000, 1000, 80)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Prota("BREVANE", 200, 150, "( AUNadar [ ] ) ( AUUsarEscala [ ] )") +
      Cosa("ESCALA", 299, 150,
           ".COMPORTAMIENTO ( ComporEscala [ .PUNTOBAJO ( 285 150 1 ) .PUNTOALTO ( 315 150 81 ) ] )")));
  Corre(2);
  Sobre(USA_ESCALA, "ESCALA");
  Hasta([] { return Quien().GetPosicion().z > 10; });
  Ordena(VETE_A_PUNTO, operandos::Punto{{{500, 300, 80}, En(500, 300).sector}});
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 500, 300), 3);
}

// Two sheets, down a wall that would take more.
TEST_F(TreparPostes, FromARopeThatEndsInTheAirHeLetsGoForWhatIsBelowIfTheFallHurtsNobody) {
  const struct {
    float muro;
    VerboOrden verbo;
    PosicionMundo meta;
    float z;
  } casos[] = {{130, BAJA_ESCALA, {}, 0},
               {130, VETE_A_PUNTO, {{100, 150, 0}}, 0},
               {130, VETE_A_PUNTO, {{500, 150, 130}}, 130},
               {130, COGE_BICHO, {}, 130},
               {250, VETE_A_PUNTO, {{100, 150, 0}}, 174}};
  for (const auto& [muro, verbo, meta, z] : casos) {
    SCOPED_TRACE(testing::Message() << muro << " to " << meta.punto.x);
    EscritorSEC patio("YARD");
    for (const auto& losa : {Losa(0, 0, 300, 1000), Losa(300, 0, 1000, 1000, muro)}) patio.Anade(losa);
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
    ASSERT_TRUE(Empieza(Prota("BREVANE", 400, 150, "( AUUsarEscala [ ] ) ( AUSoltarEscalaEnrollable [ ] )",
                              "[ .TOKEN SABANAS .BICHOENCUAD [ ] .VOLCOLISION ( Cilindro [ .RADIO 5 .ALTURA "
                              "20 ] ) .COMPORTAMIENTO ( ComporEscala [ .SABANA 1 .NUMUNIDADES 2 ] ) ]") +
                        "MACRO BOTIQUIN ESC YARD X 500 Y 150 ENDMACRO"));
    Corre(2);
    const PosicionMundo pie = En(299, 150);
    Ordena(DEJA_ESCALA_SABANA,
           operandos::Borde{pie, pie.sector->SalidaRayo(EnPlanta(pie.punto), {1, 0}).borde});
    HastaQueAcabe();
    Sobre(USA_ESCALA, "SABANAS");
    Hasta([alto = muro] { return Quien().GetPosicion().z < alto - 10; });
    Hasta([] { return Quien().motor->GetEstado() == EstadoMotor::Fallo; });
    if (verbo == BAJA_ESCALA)
      Ordena(verbo);
    else if (verbo == COGE_BICHO)
      Sobre(verbo, "BOTIQUIN");
    else
      Ordena(verbo, operandos::Punto{{meta.punto, En(meta.punto.x, meta.punto.y).sector}});
    Corre(150);  // before his strength gives out
    EXPECT_NEAR(Quien().GetPosicion().z, z, 1);
    if (verbo == VETE_A_PUNTO && muro == 130) {
      EXPECT_LT(DistanciaA(Quien(), meta.punto.x, meta.punto.y), 3);
    }
    EXPECT_FALSE(Quien().estado & Bicho::kFueraDeJuego);
  }
  Hasta([] { return Quien().GetPosicion().z == 0; });  // his strength has given out
  Corre(100);
  EXPECT_TRUE(Quien().estado & Bicho::kMuerto);
}

TEST_F(TreparPostes, WhoCantDiveComesUpAgainAfterAFallFromTheWire) {
  ASSERT_TRUE(Juega("PRESA"));
  Corre(3);
  Sobre(USA_POSTE_CON_CABLE, "POSTE1", false, "RATERO");
  Hasta([] { return Quien("RATERO").estadoFisico == EstadoFisico::PasandoCable; });
  Ordena(GOTO_FIN_CABLE, {}, false, "RATERO");
  Hasta([] { return Quien("RATERO").GetPosicion().x > 452; });
  Ordena(DEJA_CABLE, {}, false, "RATERO");
  Hasta([] { return Quien("RATERO").estadoFisico == EstadoFisico::Buceando; });
  Corre(5);
  Quien("RATERO").motor->Para();
  Hasta([] { return Quien("RATERO").estadoFisico == EstadoFisico::Nadando; });
  EXPECT_EQ(Quien("RATERO").GetEscenario(), 0);
  EXPECT_FALSE(Quien("RATERO").estado & Bicho::kFueraDeJuego);
}

TEST_F(TreparPostes, WhoCantDiveStaysInACageOnTheBottomUntilItIsOpened) {
  ASSERT_TRUE(
      Juega("TORRE", {{"      [ .TOKEN TRAMPOLIN ",
                       "[ .TOKEN JAULA .CONTENEDOR 1 .POS [ .ESC FONDO .XYZ ( 530 370 0 ) ] .LISTAS ( EJEC ) "
                       ".BICHOS ( MACRO ALIADO TOKEN RATERO ESC FONDO X 530 Y 370 ENDMACRO ) "
                       ".COMPORTAMIENTO ( ComporJaulaBambuAcuatica [ .POSSALIDA ( 530 360 0 ) ] ) ] "
                       "[ .TOKEN TRAMPOLIN "}}));
  Corre(600);
  EXPECT_EQ(Quien("RATERO").GetEscenario(), 1);
  EXPECT_EQ(Quien("RATERO").vida, Quien("RATERO").vidaMaxima);
  Quien("JAULA").Mensaje(CodigoMensaje::LIBERA_PRISIONERO);
  Hasta([] { return Quien("RATERO").estadoFisico == EstadoFisico::Nadando; });
}

TEST_F(TreparPostes, ADiverComesThroughAWindowDiving) {
  ASSERT_TRUE(
      Juega("TORRE", {{"      [ .TOKEN TRAMPOLIN ",
                       "[ .TOKEN GRUTA .POS [ .ESC FONDO .XYZ ( 530 370 0 ) ] .ANGULO 90 .LISTAS ( SELE ) "
                       ".COMPORTAMIENTO ( ComporVentana [ .POS [ .ESC FONDO .XYZ ( 450 420 40 ) ] .PASA 1 ] "
                       ") ] [ .TOKEN TRAMPOLIN "}}));
  Corre(3);
  Ordena(NADA_A_PUNTO, operandos::Punto{En(530, 360)});
  HastaQueAcabe();
  Ordena(SUMERGETE);
  HastaQueAcabe();
  ASSERT_EQ(Quien().estadoFisico, EstadoFisico::Buceando);
  const std::string flota(Animacion("BREVANE"));
  Quien().motor->Peaton()->AndaAPunto({}, 2, 0);  // which is refused
  Corre(40);
  EXPECT_EQ(Animacion("BREVANE"), flota);
  Sobre(USA_TRANSFER_SUMERGIDO, "GRUTA");
  HastaQueAcabe();
  Corre(40);
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::Buceando);
  EXPECT_LT(DistanciaA(Quien(), 450, 420), 5);
  Ordena(EMERGE);
  Hasta([] { return Quien().estadoFisico == EstadoFisico::Nadando; });
}

// The room behind the window is blown up while the hook hangs from that.
TEST_F(TreparPostes, NobodyClimbsIntoARoomThatIsGone) {
  ASSERT_TRUE(Juega(
      "TORRE", {{".CABLES", ".DESTROZOS_LOGICOS ( [ .FLI TODO .LISTA_ESCENARIOS ( DESVAN ) ] ) .CABLES"}}));
  for (const bool colgado : {false, true}) {
    ASSERT_TRUE(Partida::Arranca({"TORRE", "IS"}));
    Corre(3);
    Sobre(CUELGA_GARFIO_DE_VENTANA, "C_VENTANA");
    HastaQueAcabe();
    Sobre(USA_GARFIO, "GARFIO");
    if (colgado) Hasta([] { return Quien().GetPosicion().z > 15; });
    mundo->Armas().destrucciones->logicos.Aplica(Id4("TODO"));
    Corre(300);
    EXPECT_EQ(Quien().GetEscenario(), 0);
    EXPECT_LT(Quien().GetPosicion().z, 2);
    EXPECT_EQ((Quien().estado & Bicho::kMuerto) != 0, colgado);
    EXPECT_FALSE(mundo->BuscaBichoPorToken("GARFIO"));
  }
}

TEST_F(TreparPostes, OverTheTopOfASmallFacadeNobodyLeaps) {
  ASSERT_TRUE(Juega("TORRE", {{"[ .ID 1", "[ .FACHADAPEQUENIA 1 .ID 1"}}));
  Corre(3);
  Ordena(TREPA_PARED, operandos::Trepa{En(200, 320), En(200, 290), 1});
  Hasta([] { return Quien().estadoFisico == EstadoFisico::EnFachada && Quien().GetPosicion().z > 10; });
  Ordena(SUBE_POR_PARED);
  float antes = Quien().GetPosicion().z, salto = 0;
  Hasta([&] {
    const float z = Quien().GetPosicion().z;
    salto = std::max(salto, z - std::exchange(antes, z));
    return z == 120;
  });
  EXPECT_LT(salto, 15);
}

TEST_F(TreparPostes, NobodyClimbsAWallThatFallsWhileHeComes) {
  ASSERT_TRUE(Juega("TORRE"));
  Corre(3);
  Ordena(TREPA_PARED, operandos::Trepa{En(200, 320), En(200, 290), 1});
  Corre(5);
  ASSERT_TRUE(Compor().GetAccionEnCurso());
  mundo->Geometria().fachadas.BuscaFachadaPorId(1)->opciones &= ~DatosFachada::kEnJuego;
  Corre(100);
  EXPECT_EQ(Quien().GetPosicion().z, 0);
}

TEST_F(TreparPostes, SteeredAgainstAMastOnTheCableHeIsSteeredBackAgain) {
  ASSERT_TRUE(
      Juega("TORRE", {{"      [ .TOKEN TRAMPOLIN ",
                       "[ .TOKEN MASTIL .POS [ .ESC EXTERIOR .XYZ ( 390 100 0 ) ] .VOLCOLISION ( Cilindro "
                       "[ .RADIO 10 .ALTURA 200 ] ) .TIPOCOLISION CONSTRUCCION .LISTAS ( CHOC ESQU ) ] "
                       "[ .TOKEN TRAMPOLIN "}}));
  Corre(3);
  Sobre(USA_POSTE_CON_CABLE, "POSTE1");
  Hasta([] { return Quien().estadoFisico == EstadoFisico::PasandoCable; });
  Corre(60);
  const auto dirige = [](Angulo rumbo) {
    for (int i = 0; i < 200; ++i) {
      Ordena(AVANZA_SEGUN_PAD, operandos::Entero{static_cast<int32_t>(rumbo)});
      Corre(1);
    }
  };
  dirige(0);
  EXPECT_NEAR(Quien().GetPosicion().x, 380, 3);
  dirige(mates::DeGrados(180));
  EXPECT_LT(Quien().GetPosicion().x, 300);
}

TEST_F(EntornoAcciones, AClickOnTheRiverLeadsStraightIn) {
  ASSERT_TRUE(Juega("MUELLE"));
  Bicho& wick = Quien("RATERO");
  wick.MueveA(En(740, 310), 0);
  Ordena(NADA_A_PUNTO, operandos::Punto{En(740, 150)}, false, "RATERO");
  for (int i = 0; i < 200 && wick.estadoFisico != EstadoFisico::Nadando; ++i) {
    Corre(1);
    ASSERT_NEAR(wick.GetPosicion().x, 740, 15);
  }
  EXPECT_EQ(wick.estadoFisico, EstadoFisico::Nadando);
}
