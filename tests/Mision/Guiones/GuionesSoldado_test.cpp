// What becomes of a soldier's script, or of his march, when something comes in between.
#include "Mision/Guiones/EntornoGuion.h"
#include "Mundo/Bicho/ClasesMontura.h"
#include "Mundo/Geometria/GeometriaMundo.h"

class GuionesSoldado : public ConGuion {
 protected:
  static std::string Invasor(int x, int y, std::string_view token = "OTTO") {
    return Peaton(token, x, y,
                  ".BANDO ALEMAN .VISTA ( VistaTriangular [ ] ) .OIDO ( Oido [ ] ) .MICUADRICULA [ .DIMCUADX "
                  "4 .DIMCUADY 3 "
                  ".GFXCUAD CUADRIC ] .USAHAB [ ] .PUEDE_CONDUCIR ( MONTA_ALEMAN ) .COMPORTAMIENTO ( "
                  "ComporAlemanScript "
                  "[ .ANIMACION ALECABO.ANI .VIGILADOR [ .LONG_NORMAL 300 .LONG_LARGA 300 ] .INVASION [ "
                  ".NODO_INICIAL A ] ] )");
  }
  static constexpr const char* kMapa = R"(.MAPA_INVASION [
    .NODOS ( [ .ID 1 .ESC YARD .POS ( 100 700 0 ) .TOKEN A ] [ .ID 2 .ESC YARD .POS ( 800 700 0 ) ] )
    .ARISTAS ( [ .ID 1 .NODO_A 1 .NODO_B 2 .VUELTA 0 ] ) ] )";
};

TEST_F(GuionesSoldado, APointOffTheMapCanBeWalkedTo) {
  ASSERT_TRUE(EmpiezaCon(Soldado("OTTO", 450, 700, 0), "OTTO",
                         "! ESPERAR_TIEMPO 5 ! IRAPOS ( 700 300 0 YARD ) ! FIN"));
  mundo->cambiosSectores.ActivaFlags(*En(700, 300).sector, Sector::kFueraMapa);
  Hasta([] { return DistanciaA(Quien("OTTO"), 700, 300) < 6; });
}

TEST_F(GuionesSoldado, PlacesWrittenAboveTheGroundAreWalkedToBelow) {
  ASSERT_TRUE(EmpiezaCon(
      Soldado("OTTO", 450, 700, 0), "OTTO",
      "! ESPERAR_TIEMPO 5 ! IRAPOS ( 700 700 90 YARD ) ! USA_RUTA R ! FIN",
      ".INTENDENCIA [ .BANCORUTAS [ .RUTAS ( [ .NOMBRE R .VEL 3 .TIPO EXIT .ESCALAS ( ( IR_A_PUNTO "
      "[ .ESC YARD .XYZ ( 600 700 90 ) ] ) ( IR_A_PUNTO [ .ESC YARD .XYZ ( 600 800 90 ) ] ) ) ] ) ] ]"));
  Hasta([] { return DistanciaA(Quien("OTTO"), 700, 700) < 6; });
  Hasta([] { return DistanciaA(Quien("OTTO"), 600, 800) < 6; });
}

TEST_F(GuionesSoldado, InvadersStandAtTheEndOfAOneWayEdge) {
  ASSERT_TRUE(EmpiezaCon(Invasor(100, 700) + Invasor(130, 750, "KURT"), "", "! FIN",
                         std::string(".INTENDENCIA [ ] ") + kMapa));
  Corre(2);
  for (const char* quien : {"OTTO", "KURT"}) Aleman(quien).SeguirMapaInvasion("A");
  for (const char* quien : {"OTTO", "KURT"}) Hasta([&] { return DistanciaA(Quien(quien), 800, 700) < 40; });
  Corre(100);
  const Vector3 otto = Quien("OTTO").GetPosicion(), kurt = Quien("KURT").GetPosicion();
  for (int i = 0; i < 100; ++i) {
    Corre(1);
    ASSERT_EQ(Quien("OTTO").GetPosicion(), otto);
    ASSERT_EQ(Quien("KURT").GetPosicion(), kurt);
  }
}

TEST_F(GuionesSoldado, AnOrderThatHeCantCarryOutIsReportedOnce) {
  const std::pair<const char*, int> casos[] = {
      {"! LANZA_EVENTO EVEN ! FIN", 0},
      {"! SET_CONTROLABLE ! SET_INVISIBLE ! SET_CONTROLABLE ! ESPERAR_TIEMPO 5 ! FIN", 2}};
  for (const auto& [ordenes, veces] : casos) {
    testing::internal::CaptureStderr();
    const bool empieza = EmpiezaCon(Soldado("OTTO", 100, 100, 0), "OTTO", ordenes);
    if (empieza) Corre(20);
    const std::string informes = testing::internal::GetCapturedStderr();
    ASSERT_TRUE(empieza) << informes;
    int avisos = 0;
    for (size_t i = 0; (i = informes.find("can't do", i)) != std::string::npos; ++i) ++avisos;
    EXPECT_EQ(avisos, veces) << informes;
  }
}

TEST_F(GuionesSoldado, ARoleGivenByTheScriptDoesNotEndIt) {
  for (const char* modo : {"TORTURADOR", "ARTILLERO", "CONDUCTOR_ARMA_ESTATICA"}) {
    SCOPED_TRACE(modo);
    ASSERT_TRUE(EmpiezaCon(
        Soldado("OTTO", 100, 100, 0), "OTTO",
        "! PONTE_EN_MODO_ESPECIAL MODO_" + std::string(modo) + " ! IRAPOS ( 200 100 0 YARD ) ! FIN"));
    Hasta([] { return DistanciaA(Quien("OTTO"), 200, 100) < 6; });
  }
}

TEST_F(GuionesSoldado, HeComesBackToThePositionThatHisScriptHasLeftHimAt) {
  ASSERT_TRUE(
      EmpiezaCon(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 100, 500, 0), "OTTO", "! IRAPOSP P ! FIN"));
  const auto enP = [] {
    return Aleman().Hace(Guardia) && DistanciaA(Quien("OTTO"), 300, 100) < 1 &&
           Quien("OTTO").estadoLogico.Actual() == Postura::Arrodillado && Quien("OTTO").GetPosicionAsignada();
  };
  Hasta(enP);
  Aleman().Aturdir(50);
  Corre(2);
  EXPECT_FALSE(Quien("OTTO").GetPosicionAsignada()) << "it is free for others while he lies";
  Hasta(enP);
  const auto seVa = [] {
    Aleman().Empezar(Acercarse, Blanco::En(En(200, 300)));
    Hasta([] { return DistanciaA(Quien("OTTO"), 200, 300) < 6; });
  };
  seVa();
  CompruebaGrabacion(20);
  Hasta(enP);
  seVa();
  Quien("KURT").AsignaPosicion(*mundo->Geometria().posiciones.BuscaPosicion("P"));
  Hasta([] { return Aleman().Hace(Guardia) && DistanciaA(Quien("OTTO"), 300, 100) < 6; });
  Corre(50);
  EXPECT_EQ(Quien("OTTO").estadoLogico.Actual(), Postura::Normal);
}

TEST_F(GuionesSoldado, HeGetsUpFromHisSeatForTheNextOrderAndAtTheEnd) {
  const std::pair<const char*, float> casos[] = {{"! SAL_DEL_HABITACULO ! IRAPOSP P", 300}, {"", 200}};
  for (const auto& [ordenes, x] : casos) {
    SCOPED_TRACE(ordenes);
    ASSERT_TRUE(
        EmpiezaCon("MACRO SILLA ESC YARD X 200 Y 300 ENDMACRO " + Soldado("OTTO", 200, 100, 0), "OTTO",
                   "! ENTRA_EN_HABITACULO SILLA ! ESPERAR_TIEMPO 10 " + std::string(ordenes) + " ! FIN"));
    Hasta([] { return Quien("OTTO").GetTransporte(); });
    Hasta([donde = x] { return DistanciaA(Quien("OTTO"), donde, 100) < 6; });
  }
}

TEST_F(GuionesSoldado, AnInvaderGetsOutOfTheLorryAndMarches) {
  ASSERT_TRUE(EmpiezaCon(
      "MACRO CAMION TOKEN LORRY ESC YARD X 200 Y 800 ENDMACRO " + Invasor(100, 700), "OTTO",
      "! NOSEAS_FANTASMA ! ENTRA_EN_HABITACULO LORRY ! ESPERAR_TIEMPO 10 ! SEGUIR_MAPA_INVASION M A",
      std::string(".INTENDENCIA [ ] ") + kMapa));
  Hasta([] { return Quien("OTTO").GetTransporte(); });
  Hasta([] { return DistanciaA(Quien("OTTO"), 800, 700) < 8; });
}

// The second time the lorry is blown up while he is on his way to it.
TEST_F(GuionesSoldado, ADriverWhoFindsAWreckGoesOnWithHisScript) {
  for (const int ticks : {1, 20}) {
    ASSERT_TRUE(
        EmpiezaCon("MACRO CAMION TOKEN LORRY ESC YARD X 200 Y 800 PISTOLA 1 ENDMACRO " + Invasor(100, 700),
                   "OTTO", "! NOSEAS_FANTASMA ! ENTRA_EN_HABITACULO LORRY ! SEGUIR_MAPA_INVASION M A",
                   std::string(".INTENDENCIA [ ] ") + kMapa));
    Quien("OTTO").conducibles |= kMonturaCamion;
    Corre(ticks);
    EnviaImpacto(Quien("LORRY"), {Impacto(TipoImpacto::Pistola)});
    Hasta([] { return DistanciaA(Quien("OTTO"), 800, 700) < 8; });
    EXPECT_TRUE(Quien("LORRY").estado & Bicho::kMuerto);
    EXPECT_TRUE(Quien("OTTO").EsVisible());
  }
}

TEST_F(GuionesSoldado, AnInvaderSeesNobodyUntilHeIsShownThenGoesAfterThemAndBackToHisNode) {
  ASSERT_TRUE(EmpiezaCon(Invasor(100, 700) + Personaje("BREVANE", 100, 850), "OTTO",
                         "! ESPERAR_TIEMPO 200 ! SEGUIR_MAPA_INVASION M A",
                         std::string(".INTENDENCIA [ ] ") + kMapa));
  Quien("OTTO").PonPosicion(Quien("OTTO").GetLugar(), mates::DeGrados(90));
  Corre(190);
  EXPECT_EQ(Quien().vida, Quien().vidaMaxima);
  EXPECT_FALSE(Quien("OTTO").GetVistaActiva());
  Quien().PonPosicion(En(900, 200), 0);
  Hasta([] { return DistanciaA(Quien("OTTO"), 800, 700) < 8; });
  Corre(20);
  Quien().PonPosicion(En(800, 880), 0);
  Aleman().AtacarA(Blanco::De(Quien()));
  EXPECT_TRUE(Aleman().Hace(Perseguir));
  Aleman().FinDeRutina();
  Quien().PonPosicion(En(50, 50), 0);
  Aleman().Empezar(Acercarse, Blanco::En(En(600, 650)));
  Hasta([] { return DistanciaA(Quien("OTTO"), 600, 650) < 8; });
  Hasta([] { return DistanciaA(Quien("OTTO"), 800, 700) < 8; });
}

TEST_F(GuionesSoldado, AnInvaderWhoSeesACrawlerKillCrawlsOn) {
  for (const auto manera : {Agresion::Manera::Tumbado, Agresion::Manera::DesdeVentana})
    for (const int x : {180, 350}) {
      SCOPED_TRACE(x);
      ASSERT_TRUE(EmpiezaCon(Invasor(100, 700) + Soldado("KURT", x, 720, 0), "", "! FIN",
                             std::string(".INTENDENCIA [ ] ") + kMapa));
      Corre(2);
      Aleman().SeguirMapaInvasion("A");
      Corre(5);
      Mata("KURT");
      Quien("KURT").agresion.manera = manera;
      Hasta([] { return Quien("OTTO").estadoLogico.Actual() == Postura::Agachado; });
      Corre(100);
      EXPECT_TRUE(Aleman().Hace(Invadir));
      EXPECT_EQ(Quien("OTTO").estadoLogico.Actual(), Postura::Agachado);
    }
}

TEST_F(GuionesSoldado, InAScriptHeDrinksWhatHeHasFound) {
  ASSERT_TRUE(EmpiezaCon(
      Soldado("OTTO", 100, 100, 0) +
          Cosa(
              "VINO", 200, 100,
              ".TIPOCOLISION ATRAVESABLE .LISTAS ( SELE VISI ) .BICHOENCUAD [ .DIMBICHOX 1 .DIMBICHOY 1 .GFX "
              "TABACO ] .COMPORTAMIENTO ( ComporBotella [ ] )"),
      "OTTO", "! ACTIVA_FLAGS ( SALIR_DEL_SITIO ) ! ESPERAR_INFINITO"));
  Quien("VINO").Mensaje(CodigoMensaje::NARCOTIZA);
  HastaQueHaga(Beber);
  HastaQueHaga(Tarea);
  HastaQueHaga(Beber);
  HastaQueHaga(Aturdido);
}
