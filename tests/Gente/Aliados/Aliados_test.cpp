// What allies, prisoners and civilians do by themselves.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mision/Guiones/EntornoGuion.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Suelo/FormaSimple.h"

using Aliados = ConGuion;

TEST_F(Aliados, AnAllyLeavesHisScriptToFightUnlessToldToHoldFire) {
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

TEST_F(Aliados, AnOrderOfThePlayerTakesAnAllyFromHisScriptForGood) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 100, 100), "JOE", "! IRAPOS ( 400 100 0 YARD ) ! FIN"));
  Corre(10);
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(100, 250)}, true, "JOE");
  CompruebaGrabacion(5);
  HastaQueEste(Id::Guardia);
  Corre(30);
  EXPECT_LT(DistanciaA(Quien("JOE"), 100, 250), 6);
}

TEST_F(Aliados, ACoverStopsThreeBulletsFromTheFront) {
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

TEST_F(Aliados, AFreedPrisonerFreesTheOthers) {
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

TEST_F(Aliados, ADisabledPrisonerNeedsNoWeapon) {
  ASSERT_TRUE(EmpiezaCon(Peaton("JOE", 200, 700,
                                ".BANDO ALIADO .COMPORTAMIENTO ( ComporAliadoScript [ .EMPIEZA_ATADO 1 "
                                ".MINUSVALIDO 1 ] )")));
  HastaQueEste(Id::Preso);
  Quien("JOE").Mensaje(CodigoMensaje::DESATAR);
  HastaQueEste(Id::Guardia);
}

TEST_F(Aliados, ACivilianGetsUpAfterABlowAndRunsFromABody) {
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

TEST_F(Aliados, WhoIsKnockedDownBeforeOrOnHisWayOutInDisguiseLeavesAfterwards) {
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

TEST_F(Aliados, ACivilianRunsOffTheMap) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo fuera = Losa(800, 0, 900, 1000);
  fuera.opciones |= Sector::kFueraMapa;
  patio.Anade(Losa(0, 0, 800, 1000));
  patio.Anade(fuera);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  const auto veUnMuerto = [this](const std::string& salidas) {
    ASSERT_TRUE(EmpiezaCon(Peaton("JOE", 500, 700,
                                  ".BANDO NEUTRAL .VISTA ( VistaTriangular [ ] ) .COMPORTAMIENTO ( "
                                  "ComporAliadoScript [ .CIVIL 1 ] )") +
                               Soldado("OTTO", 600, 700, 0),
                           "", "! FIN", salidas));
    Corre(2);
    Mata("OTTO");
  };
  veUnMuerto(".EXIT_POINTS ( [ .ESC YARD .XYZ ( 850 700 0 ) ] )");
  Hasta([] { return !Quien("JOE").EsVisible(); });
  EXPECT_LT(DistanciaA(Quien("JOE"), 850, 700), 10);

  veUnMuerto("");
  HastaQueEste(Id::Huida);
  HastaQueEste(Id::Guardia);
  EXPECT_TRUE(Quien("JOE").EsVisible()) << "there is no way off it";
}

TEST_F(Aliados, AnAllyTurnsToWhoShootsHimFromBehindAndBurnsToDeath) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700, "ANGULO 180") + Soldado("OTTO", 400, 700, 180)));
  Hasta([] { return Muerto("OTTO") || Muerto("JOE"); });
  EXPECT_TRUE(Muerto("OTTO"));
  EnviaImpacto(Quien("JOE"), {Impacto(TipoImpacto::Fuego)});
  Hasta([] { return Muerto("JOE"); });
}

TEST_F(Aliados, WhoLiesDyingWaitsForTheMedikit) {
  ASSERT_TRUE(EmpiezaCon(Peaton(
      "JOE", 200, 700, ".BANDO ALIADO .COMPORTAMIENTO ( ComporAliadoScript [ .VURE 1 .DISPARADOR [ ] ] )")));
  HastaQueEste(Id::Moribundo);
  Corre(1);
  EXPECT_EQ(Quien("JOE").personaje->estado, EstadoPersonaje::Estado::Caido);
  EXPECT_LT(Quien("JOE").forma->altura, 20);  // for whoever clicks on him
  Quien("JOE").Mensaje(CodigoMensaje::EMPIEZA_CURACION);
  HastaQueEste(Id::Guardia);
}

TEST_F(Aliados, AnAllyWhoHasFiredFromALorrySitsDownAgain) {
  ASSERT_TRUE(EmpiezaCon("MACRO CAMION TOKEN LORRY ESC YARD X 300 Y 700 ENDMACRO " + Amigo("JOE", 300, 780) +
                         Soldado("OTTO", 600, 700, 0, "NO_ESCANEAR 1 NO_ESCUCHA_SONIDOS 1", "GUARDIA.ANI")));
  ASSERT_TRUE(Quien("JOE").usaHabitaculo->EntrarEn(Quien("LORRY"), true));
  Hasta([] { return Muerto("OTTO"); });
  Hasta([] { return Animacion("JOE") == "ARROD_QUIETO"; });
  EXPECT_TRUE(Quien("JOE").GetTransporte());
}

TEST_F(Aliados, AnAllyPutsHisWeaponAwayBeforeHeWalksOn) {
  ASSERT_TRUE(EmpiezaCon(Amigo("JOE", 200, 700)));
  Corre(2);
  Aliado().disparador.Desenfundar();
  Hasta([] { return Aliado().disparador.GetEstado() == Disparador::Estado::Desenfundado; });
  ASSERT_TRUE(Aliado().movimiento.IrAPos(En(300, 700), Aliado().MarchaDe(false)));
  Hasta([] { return DistanciaA(Quien("JOE"), 200, 700) > 5; });
  EXPECT_FALSE(Aliado().disparador.EstaDesenfundada());
}

// By which the pointer finds them.
TEST_F(Aliados, TheTiedAndTheStunnedHaveALyingBodyUntilTheyGetUp) {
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
  Quien("JOE").MueveA(En(300, 300), 0);
  Corre(1);
  EXPECT_TRUE(yace() && Animacion("JOE") == "ESTAR_ATONTADO");
  Hasta([&] { return !yace(); });
  HastaQueEste(Id::Guardia);
  EXPECT_FALSE(yace());
}

TEST_F(Aliados, WhoIsKilledWhileHeLooksAsideLiesAsHeFalls) {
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
TEST_F(Aliados, AnAllySentToWhereNobodyCanStandGoesBesideIt) {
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
