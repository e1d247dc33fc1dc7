// Soldiers, the player's characters and allies who run scripts, and what allies do by themselves.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mision/Guiones/EntornoGuion.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Suelo/FormaSimple.h"

TEST_F(ConGuion, EveryKindOfMemberWalksTakesAPositionAndGoesOnTheSameAfterALoad) {
  for (const std::string& quien :
       {Soldado("BREVANE", 100, 100, 0), Personaje("BREVANE", 100, 100), Amigo("BREVANE", 100, 100)}) {
    SCOPED_TRACE(quien);
    ASSERT_TRUE(EmpiezaCon(
        quien, "BREVANE",
        "! IRAPOS ( 200 200 0 YARD ) NORMAL CORRIENDO ! ESPERAR_TIEMPO 9 ! SE_FANTASMA ! SET_ANGULO 180 "
        "! NOSEAS_FANTASMA ! IRAPOSP P ! ESPERAR_INFINITO"));
    Hasta([] { return !Quien().EsVisible(); });
    EXPECT_LT(DistanciaA(Quien(), 200, 200), 6);
    CompruebaGrabacion(30);
    Hasta([] { return Quien().estadoLogico.Actual() == Postura::Arrodillado; });
    Corre(2);
    EXPECT_TRUE(Quien().EsVisible() && (Quien().categorias & VISI));
    EXPECT_EQ(DistanciaA(Quien(), 300, 100), 0);
    ASSERT_NE(Quien().GetPosicionAsignada(), nullptr);
    EXPECT_FALSE(Quien().GetPosicionAsignada()->Reservada());
  }
}

TEST_F(ConGuion, OneOfTheSquadWalksToThePositionThatHeIsToTake) {
  ASSERT_TRUE(EmpiezaCon(Personaje("BREVANE", 100, 100), "BREVANE",
                         "! ESPERAR_TIEMPO -1 ! ENGANCHA_POSICION P ! ESPERAR_INFINITO"));
  Hasta([] { return DistanciaA(Quien(), 200, 100) < 10; });
  Hasta([] { return Quien().estadoLogico.Actual() == Postura::Arrodillado; });
  EXPECT_EQ(DistanciaA(Quien(), 300, 100), 0);
}

TEST_F(ConGuion, ASoldierLeavesHisScriptForANoiseAndComesBackToIt) {
  ASSERT_TRUE(EmpiezaCon(
      Soldado("OTTO", 100, 100, 0), "OTTO",
      "! IRAPOS ( 400 100 0 YARD ) ! DESACTIVA_FLAGS ( REACTIVO_OIR_SONIDOS ) ! ESPERAR_INFINITO"));
  Corre(20);
  const auto ruido = [] { EmiteRuido(TipoRuido::ALAR, En(200, 300), nullptr); };
  ruido();
  Hasta([] { return !Aleman().Hace(Tarea); });
  HastaQueHaga(VolverAlGuion);
  Hasta([] { return DistanciaA(Quien("OTTO"), 400, 100) < 6; });
  Corre(20);
  ruido();
  Corre(5);
  EXPECT_TRUE(Aleman().Hace(Tarea));
}

TEST_F(ConGuion, AScriptedShotKillsAndARuleCountsWhoIsLeft) {
  ASSERT_TRUE(EmpiezaCon(
      Soldado("OTTO", 100, 100, 180) + Soldado("KURT", 250, 100, 0), "OTTO KURT", "! DISPARA_MATA KURT ! FIN",
      ".INTENDENCIA [ .FLAGS ( POCOS ) .REGLAS ( [ .CONDICIONES ( ( CondBichosVivosGS [ .GRUPO_SCRIPT G "
      ".CANTIDAD 1 ] ) "
      "( CondLineaVisibilidad [ .ESC YARD .POS1 ( 100 700 30 ) .POS2 ( 900 700 30 ) ] ) "
      "( CondLineaVisibilidad [ .NEGADA 1 .ESC YARD .POS1 ( 100 300 30 ) .POS2 ( 900 300 30 ) ] ) ) "
      ".OPERACIONES ( ( OperMataBicho [ .BICHO OTTO ] ) ) ] ) ]"));
  Hasta([] { return Muerto("KURT") || Muerto("OTTO"); });
  EXPECT_TRUE(Muerto("KURT"));
  EXPECT_LT(Hasta([] { return Muerto("OTTO"); }), 3);
}

TEST_F(ConGuion, AGroupFindsItsMembersByWhatTheyAreDoing) {
  for (const std::string& quien : {Soldado("OTTO", 100, 100, 0), Amigo("OTTO", 100, 100)}) {
    SCOPED_TRACE(quien);
    ASSERT_TRUE(
        EmpiezaCon(quien, "OTTO",
                   "! IRAPOS ( 200 200 0 YARD ) NORMAL CORRIENDO ! IRAPOSP P ! DISPARA_POS ( 300 300 "
                   "0 YARD ) ! IRAPOS ( 100 100 0 YARD ) ! SET_ESTADO_LOGICO TUMBADO ! ESPERAR_INFINITO"));
    using enum Actitud;
    for (const Actitud actitud :
         {Corriendo, Acercando, Apostado, DisparandoApostado, AndandoTranquilo, TumbadoAsustado}) {
      SCOPED_TRACE(static_cast<int>(actitud));
      CriterioSeleccion criterio;
      criterio.clase = CriterioSeleccion::Clase::ConActitud;
      EXPECT_FALSE(mundo->Grupos().GetGrupo(0)->miembros.Selecciona(criterio).empty()) << "none is named";
      criterio.actitud = actitud;
      Hasta([&] { return !mundo->Grupos().GetGrupo(0)->miembros.Selecciona(criterio).empty(); });
    }
    // Given a script he has only stopped for it.
    PeticionScript peticion{*mundo->Grupos().GetGrupo(0)->BuscaScript("S")};
    Quien("OTTO").Mensaje(CodigoMensaje::LANZA_SCRIPT, peticion);
    for (int actitud = 0; actitud <= static_cast<int>(Reserva); ++actitud) {
      CriterioSeleccion criterio;
      criterio.clase = CriterioSeleccion::Clase::ConActitud;
      criterio.actitud = static_cast<Actitud>(actitud);
      EXPECT_TRUE(mundo->Grupos().GetGrupo(0)->miembros.Selecciona(criterio).empty()) << actitud;
    }
  }
}

TEST_F(ConGuion, AnAllyLeavesHisScriptToFightUnlessToldToHoldFire) {
  ASSERT_TRUE(
      EmpiezaCon(Amigo("JOE", 100, 700) +
                     Soldado("OTTO", 650, 700, 0, "NO_ESCANEAR 1 NO_ESCUCHA_SONIDOS 1", "GUARDIA.ANI"),
                 "JOE", "! IRAPOS ( 450 700 0 YARD ) ! ESPERAR_INFINITO"));
  ASSERT_TRUE(partida->Graba("OUTPUT\\ANTES.SAV"));
  HastaQueEste(Id::Combate);
  CompruebaGrabacion(20);
  Hasta([] { return Muerto("OTTO"); });
  Hasta([] { return DistanciaA(Quien("JOE"), 450, 700) < 6; });

  ASSERT_TRUE(Partida::Carga("OUTPUT\\ANTES.SAV"));
  Ordena(VerboOrden::PONTE_EN_MODO_NO_ATAQUE, {}, false, "JOE");
  Hasta([] { return DistanciaA(Quien("JOE"), 450, 700) < 6; });
  EXPECT_EQ(Quien("OTTO").vida, Quien("OTTO").vidaMaxima);
}

TEST_F(ConGuion, AnOrderOfThePlayerTakesAnAllyFromHisScriptForGood) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 100, 100), "JOE", "! IRAPOS ( 400 100 0 YARD ) ! FIN"));
  Corre(10);
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(100, 250)}, true, "JOE");
  CompruebaGrabacion(5);
  HastaQueEste(Id::Guardia);
  Corre(30);
  EXPECT_LT(DistanciaA(Quien("JOE"), 100, 250), 6);
}

TEST_F(ConGuion, ACoverStopsThreeBulletsFromTheFront) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 100) + Cosa("DELANTE", 300, 100) + Cosa("DETRAS", 100, 100)));
  Ordena(VerboOrden::SET_AP_ARRODILLADO, {}, false, "JOE");
  CompruebaGrabacion(30);
  const auto hiere = [](const char* quien) {
    const int32_t antes = Quien("JOE").vida = Quien("JOE").vidaMaxima;
    EnviaImpacto(Quien("JOE"), {.impacto = Impacto(TipoImpacto::Pistola), .atacante = &Quien(quien)});
    Corre(40);
    return Quien("JOE").vida < antes;
  };
  EXPECT_TRUE(hiere("DETRAS"));
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(hiere("DELANTE")) << i;
  EXPECT_TRUE(hiere("DELANTE"));
}

TEST_F(ConGuion, AFreedPrisonerFreesTheOthers) {
  ASSERT_TRUE(
      EmpiezaCon(Amigo("JOE", 200, 700, "SOLDADO 0 ATADO 1") + Amigo("BOB", 280, 700, "SOLDADO 0 ATADO 1")));
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(100, 250)}, true, "JOE");
  Corre(10);
  EXPECT_EQ(DistanciaA(Quien("JOE"), 200, 700), 0);
  Quien("JOE").Mensaje(CodigoMensaje::DESATAR);
  CompruebaGrabacion(15);
  Hasta([] { return Aliado("BOB").GetTipo() == TipoAliado::PresoLiberado; });
  HastaQueEste(Id::Guardia);
}

TEST_F(ConGuion, ACivilianGetsUpAfterABlowAndRunsFromABody) {
  ASSERT_TRUE(EmpiezaCon(Peaton("JOE", 100, 700,
                                ".BANDO NEUTRAL .VISTA ( VistaTriangular [ ] ) .COMPORTAMIENTO ( "
                                "ComporAliadoScript [ .CIVIL 1 .HUIDA_LOCAL 1 ] )") +
                             Soldado("OTTO", 200, 700, 0),
                         "", "! FIN", ".GESTOR_PUNTOS_HUIDA_DENTRO_DEL_MAPA [ .POSICIONES ( P ) ]"));
  Corre(2);
  Quien("JOE").Mensaje(CodigoMensaje::EMPUJAR);
  EXPECT_TRUE(Quien("JOE").marcas & kMarcaAtontado);
  HastaQueEste(Id::Guardia);
  Mata("OTTO");
  HastaQueEste(Id::Huida);
  CompruebaGrabacion(10);
  HastaQueEste(Id::Guardia);
  EXPECT_EQ(DistanciaA(Quien("JOE"), 300, 100), 0);
}

TEST_F(ConGuion, WhoIsKnockedDownBeforeOrOnHisWayOutInDisguiseLeavesAfterwards) {
  ASSERT_TRUE(EmpiezaCon(Peaton("JOE", 100, 700,
                                ".BANDO ALIADO .VISTA ( VistaTriangular [ ] ) .MICUADRICULA [ .DIMCUADX 4 "
                                ".DIMCUADY 3 .GFXCUAD CUADRIC ] .COMPORTAMIENTO ( ComporAliadoScript [ "
                                ".DISPARADOR [ ] .PUEDO_DISFRAZARME 1 ] )") +
                             "MACRO UNIFORME_OFICIAL ESC YARD X 150 Y 700 ENDMACRO ",
                         "", "! FIN", ".PUNTOS_HUIDA_DISIMULO ( [ .ESC YARD .XYZ ( 400 700 0 ) ] )"));
  Corre(2);
  ASSERT_TRUE(Quien("JOE").MeteObjeto(Quien("UNIFORME")));
  Quien("JOE").Mensaje(CodigoMensaje::OBJETO_ENTRA, Quien("UNIFORME"));
  for (const float x : {100.0f, 250.0f}) {
    Hasta([&] { return Quien("JOE").GetPosicion().x >= x; });
    Quien("JOE").Mensaje(CodigoMensaje::ATONTAR);
    CompruebaGrabacion(10);
    EXPECT_TRUE(Aliado().Hace(Id::Atontado));
    HastaQueEste(Id::Disfraz);
  }
  Hasta([] { return !Quien("JOE").EsVisible(); });
  EXPECT_EQ(DistanciaA(Quien("JOE"), 400, 700), 0);
}

TEST_F(ConGuion, ASoldierWalksARoutePosesAndCutsAWire) {
  ASSERT_TRUE(
      EmpiezaCon(Soldado("OTTO", 100, 100, 0) +
                     Cosa("WIRE", 700, 595,
                          ".COMPORTAMIENTO ( ComporAlambrada [ .POSA ( 700 620 0 ) .POSB ( 700 570 0 ) ] )"),
                 "OTTO", "! USA_RUTA R ! PON_ANIM_COSTUMBRISTA 40 LIBERAR 2 2 ! CORTA_ALAMBRADA WIRE ! FIN",
                 ".INTENDENCIA [ .BANCORUTAS [ .RUTAS ( [ .NOMBRE R .TIPO EXIT .VEL 4 .ESCALAS ( "
                 "( IR_A_PUNTO [ .ESC YARD .XYZ ( 100 300 0 ) ] ) ( IR_A_PUNTO [ .ESC YARD .XYZ ( 200 300 0 "
                 ") ] ) ) ] ) ] ]"));
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 300) < 10; });
  CompruebaGrabacion(5);
  Hasta([] { return Aleman().Guion().script.GetTipoOrden() == OrdenScript::PON_ANIM_COSTUMBRISTA; });
  CompruebaGrabacion(5);
  EXPECT_GE(HastaQueHaga(CortarAlambrada), 30);
  Hasta([] { return Quien("WIRE").Datos<DatosAlambrada>()->rota; });
  HastaQueHaga(Guardia);
  EXPECT_FALSE(Quien("WIRE").Datos<DatosAlambrada>()->marca);
}

TEST_F(ConGuion, TheWireIsFreeForOthersOnceWhoCutItIsDeleted) {
  ASSERT_TRUE(
      EmpiezaCon(Soldado("OTTO", 600, 650, 0) +
                     Cosa("WIRE", 700, 595,
                          ".COMPORTAMIENTO ( ComporAlambrada [ .POSA ( 700 620 0 ) .POSB ( 700 570 0 ) ] )"),
                 "OTTO", "! CORTA_ALAMBRADA WIRE ! FIN"));
  const auto alambre = [] { return Quien("WIRE").Datos<DatosAlambrada>(); };
  Hasta([&] { return alambre()->marca; });
  mundo->EliminaBicho(Quien("OTTO"));
  Corre(2);
  EXPECT_FALSE(alambre()->marca);
}

TEST_F(ConGuion, OfTwoWhoAreSentToAWireInTheSameTickOneTakesThePlaceToWait) {
  for (const bool sigue : {true, false}) {
    SCOPED_TRACE(sigue);
    ASSERT_TRUE(
        EmpiezaCon(Soldado("OTTO", 600, 650, 0) + Soldado("KURT", 600, 700, 0) +
                       Cosa("WIRE", 700, 595,
                            ".COMPORTAMIENTO ( ComporAlambrada [ .POSA ( 700 620 0 ) .POSB ( 700 570 0 ) "
                            ".POSESPERA ( P ) ] )"),
                   "OTTO KURT", "! CORTA_ALAMBRADA WIRE ! FIN"));
    PeticionScript peticion{*mundo->Grupos().GetGrupo(0)->BuscaScript("S")};
    for (const char* quien : {"OTTO", "KURT"}) Quien(quien).Mensaje(CodigoMensaje::LANZA_SCRIPT, peticion);
    Corre(10);
    EXPECT_NE(Quien("OTTO").GetPosicionAsignada() != nullptr, Quien("KURT").GetPosicionAsignada() != nullptr);
    if (sigue)
      Hasta([] { return Quien("WIRE").Datos<DatosAlambrada>()->rota; });
    else
      for (const char* quien : {"OTTO", "KURT"}) Quien(quien).Mensaje(CodigoMensaje::FINALIZA_SCRIPT);
    Hasta([] { return DistanciaA(Quien("OTTO"), 600, 650) < 6 && DistanciaA(Quien("KURT"), 600, 700) < 6; });
  }
}

TEST_F(ConGuion, ASoldierSitsInALorryForHisTimeAndGetsOut) {
  ASSERT_TRUE(
      EmpiezaCon("MACRO CAMION TOKEN LORRY ESC YARD X 300 Y 300 ENDMACRO " +
                     Peaton("OTTO", 100, 100,
                            ".BANDO ALEMAN .USAHAB [ ] .PUEDE_CONDUCIR ( MONTA_ALEMAN ) .COMPORTAMIENTO ( "
                            "ComporAlemanScript [ ] )"),
                 "OTTO", "! PONTE_EN_HABITACULO LORRY 40 ! IRAPOSP P ! FIN"));
  Hasta([] { return Quien("OTTO").GetTransporte(); });
  CompruebaGrabacion(5);
  EXPECT_GE(Hasta([] { return !Quien("OTTO").GetTransporte(); }), 30);
  HastaQueHaga(Guardia);
  Corre(20);
  EXPECT_EQ(DistanciaA(Quien("OTTO"), 300, 100), 0);
}

TEST_F(ConGuion, WhoSitsHearsWhatGoesOnGetsUpToLookAndSitsDownAgain) {
  const std::pair<const char*, const char*> casos[] = {
      {"CAMION", "! PONTE_EN_HABITACULO ASIENTO 5000"},
      {"SILLA", "! ACTIVA_FLAGS ( SALIR_DEL_SITIO ) ! ENTRA_EN_HABITACULO ASIENTO ! ESPERAR_INFINITO"}};
  for (const auto& [asiento, ordenes] : casos) {
    SCOPED_TRACE(std::string(asiento) + ordenes);
    ASSERT_TRUE(EmpiezaCon("MACRO " + std::string(asiento) + " TOKEN ASIENTO ESC YARD X 300 Y 300 ENDMACRO " +
                               Soldado("OTTO", 100, 100, 0),
                           "OTTO", ordenes + std::string(" ! FIN")));
    Hasta([] { return Quien("OTTO").GetTransporte(); });
    Corre(30);
    ASSERT_TRUE(Quien("OTTO").GetTransporte());
    EmiteRuido(TipoRuido::ALAR, En(550, 550), nullptr);  // on the other side of the wall
    Hasta([] { return DistanciaA(Quien("OTTO"), 300, 300) > 60; });
    Hasta([] { return Quien("OTTO").GetTransporte(); });
    Aleman().Alertarse();
    Hasta([] { return !Aleman().Alertado(); });
  }
}

TEST_F(ConGuion, ACivilianRunsOffTheMap) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo fuera = Losa(800, 0, 900, 1000);
  fuera.opciones |= Sector::kFueraMapa;
  patio.Anade(Losa(0, 0, 800, 1000));
  patio.Anade(fuera);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(EmpiezaCon(Peaton("JOE", 500, 700,
                                ".BANDO NEUTRAL .VISTA ( VistaTriangular [ ] ) .COMPORTAMIENTO ( "
                                "ComporAliadoScript [ .CIVIL 1 ] )") +
                             Soldado("OTTO", 600, 700, 0),
                         "", "! FIN", ".EXIT_POINTS ( [ .ESC YARD .XYZ ( 850 700 0 ) ] )"));
  Corre(2);
  Mata("OTTO");
  Hasta([] { return !Quien("JOE").EsVisible(); });
  EXPECT_LT(DistanciaA(Quien("JOE"), 850, 700), 10);
}

TEST_F(ConGuion, AnAllyTurnsToWhoShootsHimFromBehindAndBurnsToDeath) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700, "ANGULO 180") + Soldado("OTTO", 400, 700, 180)));
  Hasta([] { return Muerto("OTTO") || Muerto("JOE"); });
  EXPECT_TRUE(Muerto("OTTO"));
  EnviaImpacto(Quien("JOE"), {Impacto(TipoImpacto::Fuego)});
  Hasta([] { return Muerto("JOE"); });
}

TEST_F(ConGuion, WhoLiesDyingWaitsForTheMedikit) {
  ASSERT_TRUE(EmpiezaCon(Peaton(
      "JOE", 200, 700, ".BANDO ALIADO .COMPORTAMIENTO ( ComporAliadoScript [ .VURE 1 .DISPARADOR [ ] ] )")));
  HastaQueEste(Id::Moribundo);
  Corre(1);
  EXPECT_EQ(Quien("JOE").personaje->estado, EstadoPersonaje::Estado::Caido);
  EXPECT_LT(Quien("JOE").forma->altura, 20);  // for whoever clicks on him
  Quien("JOE").Mensaje(CodigoMensaje::EMPIEZA_CURACION);
  HastaQueEste(Id::Guardia);
}

TEST_F(ConGuion, AnAllyWhoHasFiredFromALorrySitsDownAgain) {
  ASSERT_TRUE(EmpiezaCon("MACRO CAMION TOKEN LORRY ESC YARD X 300 Y 700 ENDMACRO " + Amigo("JOE", 300, 780) +
                         Soldado("OTTO", 600, 700, 0, "NO_ESCANEAR 1 NO_ESCUCHA_SONIDOS 1", "GUARDIA.ANI")));
  ASSERT_TRUE(Quien("JOE").usaHabitaculo->EntrarEn(Quien("LORRY"), true));
  Hasta([] { return Muerto("OTTO"); });
  Hasta([] { return Animacion("JOE") == "ARROD_QUIETO"; });
  EXPECT_TRUE(Quien("JOE").GetTransporte());
}

TEST_F(ConGuion, AnAllyPutsHisWeaponAwayBeforeHeWalksOn) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700)));
  Corre(2);
  Aliado().disparador.Desenfundar();
  Hasta([] { return Aliado().disparador.GetEstado() == Disparador::Estado::Desenfundado; });
  ASSERT_TRUE(Aliado().movimiento.IrAPos(En(300, 700), Aliado().MarchaDe(false)));
  Hasta([] { return DistanciaA(Quien("JOE"), 200, 700) > 5; });
  EXPECT_FALSE(Aliado().disparador.EstaDesenfundada());
}

TEST_F(ConGuion, WhoIsHiddenNoticesNothingUntilHeShowsHimself) {
  for (const bool aliado : {false, true}) {
    SCOPED_TRACE(aliado);
    const std::string quien = aliado ? "JOE" : "OTTO", victima = aliado ? "OTTO" : "BREVANE";
    ASSERT_TRUE(EmpiezaCon(
        aliado ? Amigo("JOE", 100, 700) +
                     Soldado("OTTO", 900, 100, 0, "NO_ESCANEAR 1 NO_ESCUCHA_SONIDOS 1", "GUARDIA.ANI")
               : Soldado("OTTO", 100, 700, 0) + Personaje("BREVANE", 900, 100),
        quien, "! SE_FANTASMA ! ESPERAR_TIEMPO 100 ! NOSEAS_FANTASMA ! ESPERAR_INFINITO"));
    Hasta([&] { return !Quien(quien).EsVisible(); });
    const auto sePoneDelante = [&] { Quien(victima).PonPosicion(En(300, 700), 0); };
    sePoneDelante();
    if (!aliado) Quien(victima).marcas |= kMarcaIntruso;
    Corre(60);
    CompruebaGrabacion(5);
    EXPECT_EQ(Quien(victima).vida, Quien(victima).vidaMaxima);
    Hasta([&] { return Quien(quien).EsVisible(); });
    sePoneDelante();
    Hasta([&] { return Quien(victima).vida < Quien(victima).vidaMaxima; });
  }
}

TEST_F(ConGuion, AHabitWithoutATimeGoesOnAndAnUnknownPoseHoldsNobodyUp) {
  ASSERT_TRUE(
      EmpiezaCon(Soldado("OTTO", 100, 100, 0), "OTTO", "! PON_ANIM_COSTUMBRISTA -1 LIBERAR 1 1 ! FIN"));
  Corre(300);
  EXPECT_TRUE(Aleman().Hace(Tarea));
  EXPECT_EQ(Animacion(), "LIBERAR");
  ASSERT_TRUE(EmpiezaCon(Personaje("BREVANE", 100, 100), "BREVANE",
                         "! PON_ANIMSECUENCIA BAILAR MANTENER ! IRAPOS ( 200 200 0 YARD )"));
  Hasta([] { return DistanciaA(Quien(), 200, 200) < 6; });
}

TEST_F(ConGuion, APoseThatIsKeptLastsUntilHeWalks) {
  for (const std::string& quien : {Soldado("OTTO", 100, 100, 0), Amigo("OTTO", 100, 100)}) {
    SCOPED_TRACE(quien);
    ASSERT_TRUE(EmpiezaCon(quien, "OTTO",
                           "! PON_ANIMSECUENCIA LIBERAR MANTENER ! ESPERAR_TIEMPO 20 "
                           "! IRAPOS ( 400 100 0 YARD ) ! ESPERAR_INFINITO"));
    Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) > 20; });
    EXPECT_EQ(Animacion(), "ANDAR");

    ASSERT_TRUE(EmpiezaCon(quien, "OTTO", "! PON_ANIMSECUENCIA LIBERAR MANTENER ! FIN"));
    Corre(60);
    EXPECT_EQ(Animacion(), "LIBERAR") << "his script has left him so";
  }
  ASSERT_TRUE(
      EmpiezaCon(Soldado("OTTO", 100, 100, 0) + "MACRO CAMION TOKEN LORRY ESC YARD X 300 Y 300 ENDMACRO",
                 "OTTO", "! PON_ANIMSECUENCIA LIBERAR MANTENER ! ENTRA_EN_HABITACULO LORRY ! FIN"));
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) > 20; });
  EXPECT_EQ(Animacion(), "ANDAR");
}

TEST_F(ConGuion, OneOfTheSquadWhoIsBusyFinishesThatBeforeHeGoesWhereAScriptSendsHim) {
  ASSERT_TRUE(
      EmpiezaCon(Peaton("BREVANE", 100, 100,
                        ".BANDO ALIADO .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA "
                        "40 ] ) .ANIM PROTA.ANI ] ) .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( "
                        "AUGoTo [ ] ) ) .ACCIONES2 ( ( AUUsarRadio [ ] ) ) ] )") +
                     Cosa("RADIO", 120, 100),
                 "", "! IRAPOS ( 200 300 0 YARD ) ! FIN"));
  const Buzon& radio = PonBuzon("RADIO");
  Ordena(VerboOrden::USA_RADIO, operandos::Objetivo{&Quien("RADIO")});
  Hasta([] { return !Compor().GetAccionEnCurso()->EsInterrumpible(); });
  mundo->Grupos().GetGrupo(0)->EncolaLanzamiento({0, ReferenciaMiembro(Quien())});
  Hasta([] { return Quien().GetPosicion().y > 110; });
  EXPECT_EQ(radio.codigos, std::vector{CodigoMensaje::ACTUA_SOBRE});
  Hasta([] { return DistanciaA(Quien(), 200, 300) < 6; });
}

// By which the pointer finds them.
TEST_F(ConGuion, TheTiedAndTheStunnedHaveALyingBodyUntilTheyGetUp) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700, "SOLDADO 0 ATADO 1")));
  const auto yace = [] { return Quien("JOE").forma->altura < 20; };
  Corre(3);
  EXPECT_TRUE(yace());
  Quien("JOE").Mensaje(CodigoMensaje::DESATAR);
  EXPECT_FALSE(yace());
  HastaQueEste(Id::Guardia);
  Quien("JOE").Mensaje(CodigoMensaje::ATONTAR);
  Hasta(yace);
  CompruebaGrabacion(5);
  Hasta([&] { return !yace(); });
  HastaQueEste(Id::Guardia);
  EXPECT_FALSE(yace());
}

TEST_F(ConGuion, WhoIsKilledWhileHeLooksAsideLiesAsHeFalls) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700)));
  const auto tuerce = [] { return Quien("JOE").animador->GetModelo()->GetArticulacion() != nullptr; };
  Corre(3);
  Aliado().vigilador.Barrer();
  Corre(10);
  ASSERT_TRUE(tuerce());
  EnviaImpacto(Quien("JOE"), {Impacto(TipoImpacto::Mortal)});
  Hasta([] { return Muerto("JOE"); });
  EXPECT_FALSE(tuerce());
}

// Whether he stands or has to get up first.
TEST_F(ConGuion, AnAllySentToWhereNobodyCanStandGoesBesideIt) {
  for (const int ticks : {3, 30}) {
    ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 300, 300)));
    Ordena(VerboOrden::SET_AP_ARRODILLADO, {}, false, "JOE");
    Corre(80);
    Ordena(VerboOrden::DESAPOSTATE, {}, false, "JOE");
    Corre(ticks);
    Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(500, 300)}, false, "JOE");
    Hasta([] { return DistanciaA(Quien("JOE"), 500, 300) < 40; });
  }
}

// One of a crowd that has this weapon profile.
class Chusma : public ConGuion {
 protected:
  void PonArma(const std::string& perfil) {
    Pon("DATA/PARAMETRICA/CHUSMA.DAT",
        "[ .TIPOS_VISTA ( [ .NOMBRE KEEN ] ) .TIPOS_ARMA ( [ .NOMBRE GUN " + perfil +
            " ] ) .TIPOS_CHUSMA ( [ .NOMBRE REBEL .VISTA KEEN .ARMA GUN ] ) ]");
  }
  static std::string Rebelde(const char* token, int x, const std::string& claves, const std::string& suyas) {
    return Peaton(token, x, 700,
                  claves +
                      " .VISTA ( VistaTriangular [ ] ) .MICUADRICULA [ .DIMCUADX 4 .DIMCUADY 3 .GFXCUAD "
                      "CUADRIC ] .COMPORTAMIENTO ( ComporAliadoScript [ .DISPARADOR [ ] .PARAMETRICO 1 "
                      ".TIPO_CHUSMA_PARAMETRICO REBEL " +
                      suyas + " ] )");
  }
};

TEST_F(Chusma, FiresAsItsWeaponProfileSays) {
  PonArma(".SHOOT PISTOLA .ALCANCE_MAX 300 .CADENCIA 90 .BALAS_INICIALES 7 .BALAS_POR_DISPARO 2");
  ASSERT_TRUE(EmpiezaCon(Rebelde("JOE", 100, ".BANDO ALIADO", ".SOLDADO_ALIADO 1") +
                         Rebelde("OTTO", 450, ".BANDO ALEMAN", ".SOLDADO_ALEMAN 1 .MINUSVALIDO 1")));
  CompruebaGrabacion(100);
  EXPECT_TRUE(Aliado().Hace(Id::Guardia)) << "out of reach";
  Quien("OTTO").MueveA(En(350, 700), 0);
  const auto ticksHastaUnTiro = [] {
    return Hasta([antes = Quien("OTTO").vida] { return Quien("OTTO").vida < antes; });
  };
  Quien("OTTO").vida = 1000;
  CompruebaGrabacion(60);
  ticksHastaUnTiro();
  EXPECT_GE(ticksHastaUnTiro(), 90);
  HastaQueEste(Id::Guardia);
  EXPECT_EQ(Quien("JOE").BuscaObjetoDeTipo(TipoBicho::PISTOLA)->Datos<DatosArma>()->balas, 1);

  Bicho& fusil = *CreaObjetoPorNombre("RIFLE", Quien("JOE"));
  ASSERT_TRUE(Quien("JOE").MeteObjeto(fusil));
  Quien("JOE").Mensaje(CodigoMensaje::OBJETO_ENTRA, fusil);
  ticksHastaUnTiro();
}

TEST_F(Chusma, ItsSniperNeedsNoMagazine) {
  PonArma(".SHOOT RIFLE_FRANCO .BALAS_INICIALES 3");
  ASSERT_TRUE(EmpiezaCon(Rebelde("JOE", 100, ".BANDO ALIADO", ".SOLDADO_ALIADO 1") +
                         Rebelde("OTTO", 450, ".BANDO ALEMAN", ".SOLDADO_ALEMAN 1 .MINUSVALIDO 1")));
  Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; });
  EXPECT_EQ(Quien("JOE").BuscaObjetoDeTipo(TipoBicho::RIFLE_FRANCO)->Datos<DatosArma>()->balas, 2);
}
