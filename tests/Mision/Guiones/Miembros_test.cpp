// Soldiers, the player's characters and allies who run scripts.
#include "Cosas/Armas/ArmasMundo.h"
#include "Mision/Guiones/EntornoGuion.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Marcas.h"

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

TEST_F(ConGuion, AGhostIsSparedByBlastsAndIsNoneAnyMoreOnceARuleBringsHimOn) {
  for (const std::string& quien :
       {Soldado("BREVANE", 100, 100, 0), Personaje("BREVANE", 100, 100), Amigo("BREVANE", 100, 100)}) {
    SCOPED_TRACE(quien);
    ASSERT_TRUE(
        EmpiezaCon(quien, "BREVANE", "! SE_FANTASMA ! ESPERAR_INFINITO",
                   ".INTENDENCIA [ .REGLAS ( [ .CONDICIONES ( ( CondEvento [ .EVENTO SHOW ] ) ) "
                   ".OPERACIONES ( ( OperTeletransporta [ .BICHO BREVANE .POS ( 200 200 0 ) ] ) ) ] ) ]"));
    Hasta([] { return !Quien().EsVisible(); });
    mundo->Armas().CreaExplosion(En(110, 100), TipoExplosion::Granada, nullptr);
    Corre(30);
    EXPECT_EQ(Quien().vida, Quien().vidaMaxima);
    mundo->Reglas().LanzaEvento(EventoDe("SHOW"));
    Hasta([] { return Quien().EsVisible(); });
    EXPECT_TRUE(Quien().categorias & VISI);
    EXPECT_TRUE(!Quien().vista || Quien().GetVistaActiva());
  }
}

TEST_F(ConGuion, OneOfTheSquadWalksToThePositionThatHeIsToTake) {
  ASSERT_TRUE(EmpiezaCon(Personaje("BREVANE", 100, 100), "BREVANE",
                         "! ESPERAR_TIEMPO -1 ! ENGANCHA_POSICION P ! ESPERAR_INFINITO"));
  Hasta([] { return DistanciaA(Quien(), 200, 100) < 10; });
  Hasta([] { return Quien().estadoLogico.Actual() == Postura::Arrodillado; });
  EXPECT_EQ(DistanciaA(Quien(), 300, 100), 0);
}

TEST_F(ConGuion, OneOfTheSquadWhoCantGetWhereHeIsSentIsGivenBackAllTheSame) {
  ASSERT_TRUE(EmpiezaCon(Personaje("BREVANE", 100, 100), "BREVANE",
                         "! SET_NO_CONTROLABLE ! IRAPOS ( 500 100 100 YARD ) ! SET_CONTROLABLE ! FIN"));
  Hasta([] { return !(Quien().mascaraInterfaz & kRasgoSeleccionable); });
  Hasta([] { return Quien().mascaraInterfaz & kRasgoSeleccionable; });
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

TEST_F(ConGuion, ANewScriptGetsWhoeverSitsToHisFeet) {
  ASSERT_TRUE(
      EmpiezaCon("MACRO SILLA TOKEN CHAIR ESC YARD X 300 Y 300 ENDMACRO " + Soldado("OTTO", 100, 100, 0),
                 "OTTO", "! IRAPOSP P ! PONTE_EN_HABITACULO CHAIR -1 ! FIN"));
  Hasta([] { return Quien("OTTO").estadoFisico == EstadoFisico::EnHabitaculo; });
  PeticionScript peticion{*mundo->Grupos().GetGrupo(0)->BuscaScript("S")};
  Quien("OTTO").Mensaje(CodigoMensaje::LANZA_SCRIPT, peticion);
  Hasta([] { return DistanciaA(Quien("OTTO"), 300, 100) == 0; });
}

TEST_F(ConGuion, WhoeverIsDazedInHisSeatIsSentNowhere) {
  ASSERT_TRUE(EmpiezaCon("MACRO SILLA TOKEN CHAIR ESC YARD X 300 Y 300 ENDMACRO " +
                             Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 700, 100, 0) +
                             Cosa("BOX", 700, 700, ".COMPORTAMIENTO ( ComporCajaDeBotellas [ ] )"),
                         "OTTO KURT",
                         "! TESTEA_SI_CAJABOTELLAS_ESTA_NARCOTIZADA BOX ! PONTE_EN_HABITACULO CHAIR -1"));
  Quien("BOX").Mensaje(CodigoMensaje::NARCOTIZA);
  Hasta([] { return !Quien("OTTO").mascaraInterfaz; });
  const GrupoScript& grupo = *mundo->Grupos().GetGrupo(0);
  CriterioSeleccion disponibles;
  disponibles.filtro = CriterioSeleccion::kDisponibles;
  const auto elegidos = grupo.miembros.Selecciona(disponibles, nullptr);
  ASSERT_EQ(elegidos.size(), 1u);
  EXPECT_EQ(elegidos[0].GetBicho(), &Quien("KURT"));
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

TEST_F(ConGuion, AnOrderEndsTheScriptThatKeepsHimFromTheGuardsButNotHisDisguise) {
  for (const uint32_t disfraz : {0u, uint32_t{Bicho::kInofensivo}}) {
    ASSERT_TRUE(EmpiezaCon(Personaje("BREVANE", 100, 100), "BREVANE",
                           "! SET_INVISIBLE ! ESPERAR_TIEMPO 900 ! SET_INVISIBLE FALSE ! FIN"));
    Hasta([] { return !(Quien().marcas & kMarcaIntruso); });
    Quien().estado |= disfraz;
    VeA(200, 200);
    EXPECT_EQ(!(Quien().marcas & kMarcaIntruso), disfraz != 0);
  }
}
