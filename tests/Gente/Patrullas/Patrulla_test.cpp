// A patrol on open ground: its march, what it looks into, its fights and arrests, and what befalls its men.
#include "Cosas/Armas/ComporTrampas.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mision/Guiones/GrupoScript.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using E = EstadoPatrulla;
using Estados = std::vector<int>;

std::string Punto(int x, int y) {
  return "( IR_A_PUNTO [ .ESC YARD .XYZ ( " + std::to_string(x) + " " + std::to_string(y) + " 0 ) ] ) ";
}
std::string Ruta(const std::string& tipo, const std::string& escalas, const std::string& nombre = "R") {
  return "[ .NOMBRE " + nombre + " .VEL 3 .TIPO " + tipo + " .ESCALAS ( " + escalas + " ) ] ";
}
const std::string kQuieta = Ruta("LOOP", "( ESPERAR [ .TIEMPO 2000 ] )");

class Patrullas : public EntornoSoldados {
 protected:
  // In the long strip of the yard, heading east.
  bool Con(const std::string& claves, const std::string& rutas = kQuieta, const std::string& bichos = "",
           const std::string& resto = ".INTENDENCIA [ ]") {
    return Arranca(resto + " .BICHOS ( " + bichos + " ) .ENTES ( ( EntePatrulla [ .TOKEN P .ESC YARD " +
                   ".XYZ ( 200 750 0 ) .ANIMSOLDADO ALEFUS.ANI " + claves +
                   " .PATRULLAJE [ .RECPATRULLA [ .RUTAS ( " + rutas + " ) ] ] ] ) )");
  }
  static std::string Intruso(int x, int y = 750, const std::string& token = "BREVANE") {
    return "MACRO DETENIBLE ESC YARD TOKEN " + token + " X " + std::to_string(x) + " Y " + std::to_string(y) +
           " ENDMACRO ";
  }
  static EntePatrulla& Patrulla() { return dynamic_cast<EntePatrulla&>(*mundo->Entes().front()); }
  static int HastaEstado(E estado) {
    SCOPED_TRACE("to reach state " + std::to_string(static_cast<int>(estado)));
    return Hasta([&] { return Patrulla().GetEstado() == estado; });
  }
  // The states that it goes through from here until it has formed up again.
  static Estados Recorrido() {
    Estados vistos;
    E ultimo = Patrulla().GetEstado();
    Hasta([&] {
      if (std::exchange(ultimo, Patrulla().GetEstado()) != Patrulla().GetEstado())
        vistos.push_back(static_cast<int>(ultimo));
      return ultimo == E::Formando && !vistos.empty();
    });
    return vistos;
  }
  // A group G of the patrol alone, with a script of these orders for LanzaGuion.
  static std::string Guion(const std::string& ordenes) {
    return ".GRUPOS_SCRIPT [ .LISTA_GRUPOS ( [ .NOMBRE G .MIEMBROS ( P ) .SCRIPTS ( [ .NOMBRE S .ORDENES ( " +
           ordenes + " ! FIN ) ] ) .SCRIPT_DE_GRUPO [ .ORDENES ( ) ] ] ) ] ";
  }
  // A door at (450, 750) and its other side at (650, 750).
  static std::string Puertas() {
    const auto puerta = [](std::string_view token, int x, int otra) {
      return Cosa(
          token, x, 750,
          ".COMPORTAMIENTO ( ComporPuerta [ .ABI LEAF.ABI .ANCHO 30 .ALTO 50 .POS [ .ESC YARD .XYZ ( " +
              std::to_string(otra) + " 750 0 ) ] ] )");
    };
    return puerta("OUT", 450, 650) + puerta("IN", 650, 450);
  }
  static inline const std::string kHermanas = ".TRANSFERS_HERMANOS ( ( OUT IN ) ) ";
  static void Suena(std::string_view quien) {
    EmiteRuido(TipoRuido::ALAR, Quien(quien).GetLugar(), &Quien(quien));
  }
  static void LanzaGuion() {
    PeticionScript peticion{*mundo->Grupos().BuscaGrupo("G")->BuscaScript("S")};
    Patrulla().Mensaje(CodigoMensaje::LANZA_SCRIPT, peticion);
  }
  static ComporPatrullero::Estado EstadoDe(std::string_view token) {
    return ComporPatrullero::De(&Quien(token))->GetEstado();
  }
};

}  // namespace

TEST_F(Patrullas, ItMakesItsMenInRowsAndColumnsOrFails) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 2 .NCOLUMNAS 3"));
  EXPECT_EQ(Patrulla().Miembros().size(), 7u);
  EXPECT_LT(DistanciaA(Quien("P_0_0"), 155, 782), 0.1);
  EXPECT_LT(DistanciaA(Quien("P_1_2"), 110, 718), 0.1);
  EXPECT_TRUE(Quien("P_S").TieneObjetoDeTipo(TipoBicho::PISTOLA));
  EXPECT_EQ(Quien("P_0_1").idAyuda, IdTextoDe("PATU"));

  EXPECT_FALSE(Con("", ""));
  EXPECT_FALSE(Con(".NCOLUMNAS 100000"));
  EXPECT_FALSE(Con("", kQuieta, Cosa("P_S", 10, 10)));
  EXPECT_FALSE(Con("", kQuieta, "", ".GESTOR_CARCELES [ .CARCELES ( [ .NOMBRE SIN_PUERTA ] ) ]"));
}

TEST_F(Patrullas, TheColumnKeepsUpAndFormsUpWhereItsRouteStops) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 2 .NCOLUMNAS 2", Ruta("STOPPED", "( BUCEAR [ ] ) " + Punto(850, 750))));
  Hasta([] { return Quien("P_S").GetPosicion().x > 700; });
  const float lider = Quien("P_S").GetPosicion().x;
  EXPECT_NEAR(lider - Quien("P_0_1").GetPosicion().x, 55, 20);
  EXPECT_NEAR(lider - Quien("P_1_1").GetPosicion().x, 110, 35);
  EXPECT_NEAR(std::abs(Quien("P_0_0").GetPosicion().y - Quien("P_0_1").GetPosicion().y), 32, 8);
  CompruebaGrabacion(20);
  HastaEstado(E::Descansando);
  EXPECT_LT(DistanciaA(Quien("P_1_0"), 760, 766), 8);
}

TEST_F(Patrullas, AMissionEventSendsItOutOnAnotherRoute) {
  const std::string pasaElAviso = Punto(300, 750) + "( LANZAR_TRIGGER [ .TRIGGER ALAR ] ) " + Punto(400, 750);
  ASSERT_TRUE(Con(".EMPIEZA EN_CASA .EVENTOSRUTA ( ALAR )", kQuieta + Ruta("STOPPED", pasaElAviso, "ALAR")));
  Corre(5);
  CompruebaGrabacion(2);
  EXPECT_EQ(Patrulla().GetEstado(), E::EnCasa);
  mundo->Reglas().LanzaEvento(EventoDe("ALAR"));
  HastaEstado(E::Descansando);
  EXPECT_LT(DistanciaA(Quien("P_S"), 400, 750), 8);
}

TEST_F(Patrullas, AMissionEventInAFightSendsItOutAfterwards) {
  ASSERT_TRUE(Con(".EVENTOSRUTA ( ALAR )", kQuieta + Ruta("STOPPED", Punto(300, 850), "ALAR"), Intruso(400)));
  HastaEstado(E::Combatiendo);
  mundo->Reglas().LanzaEvento(EventoDe("ALAR"));
  CompruebaGrabacion(5);
  HastaEstado(E::Descansando);
  EXPECT_LT(DistanciaA(Quien("P_S"), 300, 850), 8);
}

TEST_F(Patrullas, ItLooksIntoNoisesByTheirKind) {
  ASSERT_TRUE(Con("", kQuieta, Cosa("RADIO", 300, 800)));
  const std::pair<CategoriaRuido, Estados> casos[] = {{CategoriaRuido::Explosion, {16, 17, 18, 19, 8}},
                                                      {CategoriaRuido::GolpesPared, {20, 22, 21, 23, 8}},
                                                      {CategoriaRuido::PasosPerro, {26, 27, 8}},
                                                      {CategoriaRuido::Senuelo, {28, 29, 30, 31, 8}}};
  for (const auto& [categoria, estados] : casos) {
    HastaEstado(E::RutaEsperando);
    EventoRuido* ruido = IniciaRuidoContinuo(TipoRuido::DECO, Quien("RADIO").GetLugar(), &Quien("RADIO"));
    ruido->categoria = categoria;
    ruido->duracion = 1;
    EXPECT_EQ(Recorrido(), estados);
  }
}

TEST_F(Patrullas, TheLeaderPicksUpTobacco) {
  ASSERT_TRUE(Con("", kQuieta, "MACRO TABACO ESC YARD X 330 Y 750 ENDMACRO"));
  HastaEstado(E::YendoATabaco);
  EXPECT_EQ(Recorrido(), (Estados{37, 38, 8}));
  EXPECT_TRUE(Quien("P_S").TieneObjetoDeTipo(TipoBicho::TABACO));
}

TEST_F(Patrullas, AGlimpseIsForgottenAndOneWhoStaysInSightIsShotEvenOnTheMove) {
  ASSERT_TRUE(Con("", kQuieta, Intruso(550)));
  HastaEstado(E::Sospechando);
  Corre(5);
  Quien().PonPosicion(En(900, 100), 0);
  EXPECT_EQ(Recorrido(), Estados{8});
  HastaEstado(E::RutaEsperando);

  Quien("P_S").PonPosicion(En(200, 750), 0);
  Quien().PonPosicion(En(560, 750), 0);
  VeA(420, 750);
  HastaEstado(E::Sospechando);
  EXPECT_NEAR(HastaEstado(E::DandoElAlto), 60 / 2, 1);
  HastaEstado(E::Combatiendo);
  CompruebaGrabacion(25);
  EXPECT_TRUE(Patrulla().EnAlerta() && Quien("P_0_0").vista->enAlerta);
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
  HastaEstado(E::RutaEsperando);
  EXPECT_EQ(Quien().atencion, RegistroAtencion());
  Hasta([] { return !Patrulla().EnAlerta(); });
}

TEST_F(Patrullas, APrisonerWhoseEscortIsDeadIsFree) {
  ASSERT_TRUE(Con(".DETIENE 1", kQuieta, Intruso(340)));
  Hasta([] { return Patrulla().NumPrisioneros() == 1; });
  VeA(900, 750);
  HastaEstado(E::RutaEsperando);
  EXPECT_LT(DistanciaA(Quien(), 340, 750), 150) << "he takes no orders";
  Mata("P_S");
  Hasta([] { return Patrulla().GetLider() == &Quien("P_0_0"); });
  EXPECT_EQ(Patrulla().IndiceDeMiembro(Quien()), 1);
  Mata("P_0_0");
  Hasta([] { return !(Quien().marcas & kMarcaDetenido); });
  EXPECT_TRUE(Patrulla().SinSoldados() && (Quien().marcas & kMarcaIntruso));
}

TEST_F(Patrullas, ItFightsThoseWhomItDoesNotOutnumber) {
  ASSERT_TRUE(Con(".DETIENE 1", kQuieta, Intruso(340, 740) + Intruso(340, 765, "OTRO")));
  EXPECT_LT(HastaEstado(E::Combatiendo), 30);
}

TEST_F(Patrullas, ItSeesToADeadComradeAndRaisesTheAlarm) {
  // Its leader's own shout is no news.
  ASSERT_TRUE(Con("", kQuieta, Soldado("OTTO", 380, 750, 0), ".INTENDENCIA [ .DAR_ALARMA_AL_VER_ALIADO 1 ]"));
  Corre(3);
  Mata("OTTO");
  HastaEstado(E::YendoACadaver);
  EXPECT_EQ(Recorrido(), (Estados{12, 13, 8}));
  EXPECT_TRUE(HayAlarma("P_S"));
  Corre(60);
  EXPECT_FALSE(Quien("OTTO").EsVisible());
}

TEST_F(Patrullas, AManWhoIsTiedUpIsFreedAndRunsBack) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 2"));
  Corre(3);
  Quien("P_1_0").Mensaje(CodigoMensaje::ATONTAR);
  Corre(40);
  Quien("P_1_0").Mensaje(CodigoMensaje::AMORDAZAR);
  Quien("P_1_0").Mensaje(CodigoMensaje::GASEADO);
  Corre(600);
  EXPECT_EQ(Animacion("P_1_0"), "ESTAR_ATADO");
  EXPECT_EQ(Patrulla().Miembros().size(), 2u);
  CompruebaGrabacion(3);

  Quien("P_S").PonPosicion(En(250, 750), mates::DeGrados(180));
  HastaEstado(E::AnteAtado);
  Corre(3);
  EXPECT_EQ(Animacion("P_S"), "LIBERAR");
  Hasta([] { return Patrulla().Miembros().size() == 3; });
  EXPECT_EQ(Patrulla().GetLider(), &Quien("P_S"));
  HastaEstado(E::RutaEsperando);
}

TEST_F(Patrullas, ALeaderWhoComesRoundLeadsAgainUnlessHeHasBeenRobbed) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 0", kQuieta, "", ".EXIT_POINTS ( [ .ESC YARD .XYZ ( 500 800 0 ) ] )"));
  Corre(3);
  Quien("P_S").Mensaje(CodigoMensaje::EMPUJAR);
  EXPECT_TRUE(Patrulla().SinSoldados());
  HastaEstado(E::RutaEsperando);

  Quien("P_S").Mensaje(CodigoMensaje::EMPUJAR);
  Corre(40);
  Quien("P_S").Mensaje(CodigoMensaje::OBJETO_SALE, *Quien("P_S").BuscaObjetoDeTipo(TipoBicho::PISTOLA));
  Hasta([] { return !Quien("P_S").EsVisible(); });
  EXPECT_EQ(EstadoDe("P_S"), ComporPatrullero::Estado::Huyendo);
  EXPECT_LT(DistanciaA(Quien("P_S"), 500, 800), 8);
}

TEST_F(Patrullas, ItsScriptGoesOnWhenItsLastManComesRound) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 0", kQuieta, "",
                  ".INTENDENCIA [ ] " + Guion("! ESPERAR_TIEMPO 50 ! ESPERAR_INFINITO")));
  Corre(3);
  LanzaGuion();
  Quien("P_S").Mensaje(CodigoMensaje::EMPUJAR);
  HastaEstado(E::GuionParado);
}

TEST_F(Patrullas, ARopeTripsOnlyOneWhoWalks) {
  ASSERT_TRUE(Con("", Ruta("STOPPED", "( ESPERAR [ .TIEMPO 20 ] ) " + Punto(850, 750))));
  Corre(5);
  Quien("P_S").Mensaje(CodigoMensaje::TROPIEZA);
  EXPECT_EQ(Patrulla().Miembros().size(), 2u);
  Hasta([] { return Quien("P_S").GetPosicion().x > 250; });
  Quien("P_S").Mensaje(CodigoMensaje::TROPIEZA);
  EXPECT_EQ(EstadoDe("P_S"), ComporPatrullero::Estado::Tropezando);
  Hasta([] { return EstadoDe("P_S") == ComporPatrullero::Estado::Atontado; });
}

TEST_F(Patrullas, OnTheAlertItLooksForWhoHasJustUsedADoor) {
  ASSERT_TRUE(Con("", kQuieta, Puertas() + Cosa("COSA", 900, 900) + Intruso(900, 100),
                  kHermanas + ".INTENDENCIA [ ]"));
  HastaEstado(E::RutaEsperando);
  Quien("COSA").marcas |= kMarcaFuego;
  Patrulla().Mensaje(CodigoMensaje::ATROPELLADO, Quien("COSA"));
  HastaEstado(E::DandoLaAlarma);
  HastaEstado(E::RutaEsperando);
  ASSERT_TRUE(Patrulla().EnAlerta());
  Quien("OUT").Mensaje(CodigoMensaje::SITUADO_EN, Quien("BREVANE"));
  HastaEstado(E::Combatiendo);
}

TEST_F(Patrullas, ItMarchesOnAfterRaisingTheAlarmAtSomething) {
  ASSERT_TRUE(Con("", kQuieta, Cosa("COSA", 900, 100)));
  HastaEstado(E::RutaEsperando);
  Quien("COSA").marcas |= kMarcaFuego;
  Patrulla().Mensaje(CodigoMensaje::ATROPELLADO, Quien("COSA"));
  HastaEstado(E::DandoLaAlarma);
  HastaEstado(E::RutaEsperando);
}

namespace {

const std::string kMapa = R"(.MAPA_INVASION [
  .NODOS ( [ .ID 1 .ESC YARD .POS ( 400 750 0 ) .TOKEN A ] [ .ID 2 .ESC YARD .POS ( 600 700 0 ) ]
           [ .ID 3 .ESC YARD .POS ( 600 850 0 ) ] [ .ID 4 .ESC YARD .POS ( 800 700 0 ) ] )
  .ARISTAS ( [ .ID 1 .NODO_A 1 .NODO_B 2 ] [ .ID 2 .NODO_A 1 .NODO_B 3 .VUELTA 0 ]
             [ .ID 3 .NODO_A 2 .NODO_B 4 .ALAMBRADA_IDA WIRE ] ) ] )";

}  // namespace

TEST_F(Patrullas, WalkersSpreadOverTheInvasionMapAndTurnBackAtItsEnds) {
  ASSERT_TRUE(Arranca(kMapa));
  SeguidorMapaInvasion uno, otro;
  ASSERT_TRUE(uno.Inicia("A") && otro.Inicia("UNKNOWN"));
  EXPECT_EQ(uno.SiguienteYAvanza().lugar, En(600, 700));
  EXPECT_EQ(otro.SiguienteYAvanza().lugar, En(600, 850));
  EXPECT_EQ(otro.SiguienteYAvanza().tipo, PasoInvasion::Tipo::Ninguno) << "a one-way dead end";
  EXPECT_EQ(otro.SiguienteYAvanza().lugar, En(600, 700));
  EXPECT_EQ(uno.SiguienteYAvanza().lugar, En(800, 700));
  EXPECT_EQ(uno.SiguienteYAvanza().lugar, En(600, 700));
}

TEST_F(Patrullas, AnInvaderWaitsUnseenAndThenCutsTheWireOnHisWay) {
  ASSERT_TRUE(Arranca(
      kMapa + ".BICHOS ( " +
      Peaton("OTTO", 380, 750,
             ".BANDO ALEMAN .COMPORTAMIENTO ( ComporAlemanScript [ .INVASION [ .NODO_INICIAL A ] ] )") +
      Cosa("WIRE", 100, 100,
           ".COMPORTAMIENTO ( ComporAlambrada [ .POSA ( 690 700 0 ) .POSB ( 720 700 0 ) ] )") +
      ")"));
  Corre(5);
  CompruebaGrabacion(2);
  EXPECT_TRUE(!Quien("OTTO").EsVisible() && Quien("OTTO").categorias == EJEC);
  EXPECT_TRUE(Aleman().Alertado());  // for when a script shows him first

  Aleman().SeguirMapaInvasion("A");
  const auto alambre = [] { return *Quien("WIRE").Datos<DatosAlambrada>(); };
  Hasta([&] { return alambre().marca; });
  CompruebaGrabacion(3);
  Hasta([&] { return alambre().rota; });
  EXPECT_LT(DistanciaA(Quien("OTTO"), 690, 700), 5);
  Hasta([] { return DistanciaA(Quien("OTTO"), 800, 700) < 8; });
  EXPECT_TRUE(Quien("OTTO").EsVisible() && !alambre().marca);
}

TEST_F(Patrullas, AScriptBringsItOutAndSendsItAlongARouteAndTheInvasionMap) {
  ASSERT_TRUE(Con(
      ".EMPIEZA FANTASMA", kQuieta, "",
      kMapa + ".INTENDENCIA [ .BANCORUTAS [ .RUTAS ( " + Ruta("EXIT", Punto(300, 800), "SENDA") + " ) ] ] " +
          Guion("! NOSEAS_FANTASMA ! ESPERAR_TIEMPO 5 ! USA_RUTA SENDA ! SEGUIR_MAPA_INVASION M A")));
  Corre(3);
  EXPECT_FALSE(Quien("P_0_0").EsVisible());
  LanzaGuion();
  HastaEstado(E::GuionRutaAndando);
  EXPECT_TRUE(Quien("P_0_0").EsVisible());
  CompruebaGrabacion(5);
  HastaEstado(E::Invadiendo);
  EXPECT_LT(DistanciaA(Quien("P_S"), 300, 800), 8);
  Hasta([] { return DistanciaA(Quien("P_S"), 800, 700) < 10; });
}

TEST_F(Patrullas, ItFinishesTheOrdersOfItsScriptInTurnWhateverComesBetween) {
  ASSERT_TRUE(
      Con(".NSOLDADOSCOLUMNA 0", kQuieta, Cosa("RADIO", 250, 850) + Cosa("OYENTE", 10, 10),
          ".INTENDENCIA [ ] .BANCOPOSICIONES ( [ .NOMBRE A .POS [ .ESC YARD .XYZ ( 700 750 0 ) ] ] ) " +
              Guion("! IRAPOS ( 450 750 0 YARD ) ! LANZA_EVENTO LLEG ! IRAPOSP A ! ESPERAR_INFINITO")));
  const Buzon& oyente = PonBuzon("OYENTE");
  mundo->Reglas().SuscribeBichoAEvento(EventoDe("LLEG"), Quien("OYENTE"));
  const auto llegaA = [&](float x) {
    Corre(20);
    Suena("RADIO");
    HastaEstado(E::YendoAEstruendo);
    Hasta([&] { return DistanciaA(Quien("P_S"), x, 750) < 8; });
  };
  Corre(3);
  LanzaGuion();
  llegaA(450);
  EXPECT_TRUE(oyente.codigos.empty());
  Corre(3);
  EXPECT_EQ(oyente.codigos.size(), 1u);
  llegaA(700);
  HastaEstado(E::GuionParado);
  Suena("RADIO");
  HastaEstado(E::YendoAEstruendo);
  HastaEstado(E::GuionParado);
  EXPECT_EQ(oyente.codigos.size(), 1u);
}

TEST_F(Patrullas, HiddenByItsScriptItWalksOnNoticesNothingAndComesBack) {
  ASSERT_TRUE(
      Con("", kQuieta, Intruso(420),
          ".INTENDENCIA [ ] " +
              Guion("! SE_FANTASMA ! ESPERAR_TIEMPO 50 ! IRAPOS ( 300 750 0 YARD ) ! NOSEAS_FANTASMA")));
  Corre(1);
  LanzaGuion();
  HastaEstado(E::GuionAndando);
  EXPECT_FALSE(Quien("P_S").EsVisible() || (Quien("P_S").categorias & VISI));
  Patrulla().Mensaje(CodigoMensaje::ATROPELLADO, Quien());
  CompruebaGrabacion(10);
  EXPECT_EQ(Patrulla().GetEstado(), E::GuionAndando);
  Hasta([] { return Quien("P_0_0").EsVisible(); });
  EXPECT_LT(DistanciaA(Quien("P_S"), 300, 750), 8);
  HastaEstado(E::DandoElAlto);
}

TEST_F(Patrullas, TheWholeColumnGoesThroughADoorAlsoAfterALoad) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 3",
                  Ruta("STOPPED", "( IR_A_TRANSFER [ .IDA OUT ] ) ( ESPERAR [ .TIEMPO 500 ] )"),
                  Puertas() + Cosa("RADIO", 300, 850), kHermanas));
  Hasta([] { return Quien("P_S").GetPosicion().x > 300; });
  CompruebaGrabacion(5);
  Suena("RADIO");
  HastaEstado(E::RutaEsperando);
  EXPECT_GT(Quien("P_S").GetPosicion().x, 600);
  Hasta([] { return Quien("P_2_0").GetPosicion().x > 600; });
  EXPECT_EQ(Patrulla().GetEstado(), E::RutaEsperando);
}

TEST_F(Patrullas, AnEventOnItsWayHappensOnceAlsoIfAScriptAnswersIt) {
  ASSERT_TRUE(
      Con("", Ruta("STOPPED", Punto(300, 750) + "( LANZAR_TRIGGER [ .TRIGGER LLEG ] ) " + Punto(400, 750)),
          Cosa("OYENTE", 10, 10), ".INTENDENCIA [ ] " + Guion("! ESPERAR_TIEMPO 5")));
  const Buzon& oyente = PonBuzon("OYENTE");
  mundo->Reglas().SuscribeBichoAEvento(EventoDe("LLEG"), Quien("OYENTE"));
  Hasta([&] { return !oyente.codigos.empty(); });
  LanzaGuion();
  HastaEstado(E::Descansando);
  EXPECT_LT(DistanciaA(Quien("P_S"), 400, 750), 8);
  EXPECT_EQ(oyente.codigos.size(), 1u);
}

TEST_F(Patrullas, TheWayBackOnTheInvasionMapBeginsAtTheDoorsOtherSide) {
  ASSERT_TRUE(Arranca(kHermanas +
                      ".MAPA_INVASION [ .NODOS ( [ .ID 1 .ESC YARD .POS ( 400 750 0 ) .TOKEN A ] "
                      "[ .ID 2 .ESC YARD .POS ( 700 750 0 ) ] ) "
                      ".ARISTAS ( [ .ID 1 .NODO_A 1 .NODO_B 2 .TRANSFER OUT ] ) ] .BICHOS ( " +
                      Puertas() + ")"));
  SeguidorMapaInvasion seguidor;
  ASSERT_TRUE(seguidor.Inicia("A"));
  EXPECT_EQ(seguidor.SiguienteYAvanza().bicho, &Quien("OUT"));
  EXPECT_EQ(seguidor.SiguienteYAvanza().bicho, &Quien("IN"));
}

TEST_F(Patrullas, WhoStepsBackBeforeItIsStillItsConcern) {
  ASSERT_TRUE(Con(".DETIENE 1", kQuieta, Intruso(340)));
  HastaEstado(E::DandoElAlto);
  Quien().PonPosicion(En(600, 750), 0);
  Hasta([] { return Patrulla().NumPrisioneros() == 1 || Patrulla().GetEstado() == E::Combatiendo; });
}

TEST_F(Patrullas, HitFromOutOfSightWhileItWaitsItMarchesOn) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 2", kQuieta, Intruso(950, 100)));
  HastaEstado(E::RutaEsperando);
  Corre(5);
  EnviaImpacto(Quien("P_1_0"), {.impacto = Impacto(TipoImpacto::Pistola), .atacante = &Quien()});
  HastaEstado(E::DandoElAlto);
  EXPECT_LT(HastaEstado(E::RutaEsperando), 1000);
}

TEST_F(Patrullas, ItComesWhenAGuardCallsIt) {
  ASSERT_TRUE(Con("", kQuieta, Intruso(850, 850)));
  HastaEstado(E::RutaEsperando);
  const Blanco denunciado = Blanco::De(Quien());
  Patrulla().Mensaje(CodigoMensaje::PIDE_CHARLA, denunciado);
  Hasta([] { return DistanciaA(Quien("P_S"), 850, 850) < 500; });
  HastaEstado(E::Combatiendo);
}

TEST_F(Patrullas, ALeaderTurnsToWhoDistractsHimFromBehind) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 0", kQuieta, Cosa("DAMA", 120, 700)));
  HastaEstado(E::RutaEsperando);
  for (int i = 0; i < 60; ++i) {
    Patrulla().Mensaje(CodigoMensaje::DISTRAIDO, Quien("DAMA"));
    Corre(1);
    ASSERT_EQ(Patrulla().GetEstado(), E::Distraida) << i;
  }
  EXPECT_GT(geometria::Separacion(Quien("P_S").GetAngulo(), 0), mates::DeGrados(90));
}

TEST_F(Patrullas, StragglersComeRoundACornerToTheirPlaces) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 2"));
  HastaEstado(E::RutaEsperando);
  Quien("P_1_0").PonPosicion(En(700, 300), 0);  // the wall is between him and his place
  Quien("P_S").PonPosicion(En(400, 400), 0);
  Patrulla().ReincorporaMiembro(Quien("P_1_0"));
  HastaEstado(E::RutaEsperando);
  EXPECT_LT(DistanciaA(Quien("P_1_0"), 310, 400), 60);
}

TEST_F(Patrullas, ItsGroupHearsOfTheDeathOfItsLastMan) {
  const std::string guion = Guion("! ESPERAR_INFINITO");
  std::string conFlags = guion;
  conFlags.insert(conFlags.find(".NOMBRE S"), ".FLAGS_GRUPO_CUANDO_MIEMBRO_MUERE ( MUERTOS ) ");
  conFlags.insert(conFlags.find(".NOMBRE G"), ".FLAGS_CONFIGURABLES_EP ( MUERTOS ) ");
  ASSERT_TRUE(Con("", kQuieta, "", ".INTENDENCIA [ ] " + conFlags));
  Corre(3);
  LanzaGuion();
  Quien("P_0_0").Mensaje(CodigoMensaje::ATONTAR);
  Mata("P_S");
  Hasta([] { return Patrulla().SinSoldados(); });
  Corre(2);
  EXPECT_EQ(mundo->Grupos().BuscaGrupo("G")->flagsPublicos, 0u) << "one of them will come round";
  Mata("P_0_0");
  Hasta([] { return mundo->Grupos().BuscaGrupo("G")->flagsPublicos != 0; });
}

TEST_F(Patrullas, WhomItCannotGetToItShootsAt) {
  EscritorSEC suelo("YARD");
  EscritorSEC::Suelo cajon = Losa(380, 730, 420, 770, 40);
  cajon.opciones = Sector::kPlano;
  for (const auto& losa : {cajon, Losa(0, 0, 1000, 730), Losa(0, 770, 1000, 1000), Losa(0, 730, 380, 770),
                           Losa(420, 730, 1000, 770)})
    suelo.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", suelo.Bytes());
  ASSERT_TRUE(Con(".DETIENE 1 .NSOLDADOSCOLUMNA 2", kQuieta, Intruso(900, 100)));
  HastaEstado(E::RutaEsperando);
  Quien().PonPosicion({{400, 750, 40}, En(400, 750).sector}, 0);
  HastaEstado(E::Apresando);
  Corre(400);
  EXPECT_EQ(Patrulla().GetEstado(), E::Apresando);
  CompruebaGrabacion(20);
  HastaEstado(E::Combatiendo);
  Hasta([] { return Quien().vida < Quien().vidaMaxima; });
}

TEST_F(Patrullas, InAFightItFindsNoPit) {
  ASSERT_TRUE(Con("", kQuieta, Intruso(450) + Cosa("PIT", 350, 780, ".LISTAS ( VISI EJEC )")));
  HastaEstado(E::Combatiendo);
  const Buzon& foso = PonBuzon("PIT");
  Quien("PIT").marcas |= kMarcaFoso;
  const auto hallado = [&] { return std::ranges::count(foso.codigos, CodigoMensaje::FOSO_DESCUBIERTO) > 0; };
  Corre(20);
  ASSERT_EQ(Patrulla().GetEstado(), E::Combatiendo);
  EXPECT_FALSE(hallado());
  Hasta(hallado);
}

TEST_F(Patrullas, ItsLeaderLooksIntoAPitOnce) {
  ASSERT_TRUE(Con("", kQuieta, Soldado("KURT", 700, 300, 0)));
  HastaEstado(E::RutaEsperando);
  ComporTrampaFoso::Excava(Quien("KURT"), En(400, 760))->Mensaje(CodigoMensaje::ATROPELLADO, Quien("KURT"));
  HastaEstado(E::YendoAFoso);
  HastaEstado(E::Formando);
  Hasta([] { return Patrulla().GetEstado() != E::Formando; });
  EXPECT_EQ(Patrulla().GetEstado(), E::RutaEsperando);
}

TEST_F(Patrullas, AnOrderThatComesOnALadderWaitsUntilHeIsOffIt) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 0", kQuieta, Cosa("RADIO", 300, 850)));
  HastaEstado(E::RutaEsperando);
  Quien("P_S").estadoFisico = EstadoFisico::Escalando;
  Suena("RADIO");
  Corre(20);
  EXPECT_EQ(Patrulla().GetEstado(), E::EncarandoEstruendo);
  Quien("P_S").estadoFisico = EstadoFisico::Andando;
  HastaEstado(E::YendoAEstruendo);
}

TEST_F(Patrullas, WhomOneOfThemKnowsInHisDisguiseItFights) {
  Pon("DATA/ANIMS/OFICIALSS.ANI", Lee("DATA/ANIMS/ALECABO.ANI"));
  ASSERT_TRUE(Con(".ANIMSARGENTO OFICIALSS.ANI", kQuieta, Peaton("ESPIA", 400, 750, ".BANDO ALEMAN")));
  const Buzon& espia = PonBuzon("ESPIA");
  Quien("ESPIA").marcas |= kMarcaEspia;
  HastaEstado(E::Combatiendo);
  Hasta([&] { return std::ranges::count(espia.codigos, CodigoMensaje::IMPACTO) > 0; });
}

TEST_F(Patrullas, ByItsScriptTheLeaderTurnsDrawsFiresAndPutsHisPistolAway) {
  ASSERT_TRUE(Con(".NSOLDADOSCOLUMNA 0", kQuieta, "",
                  ".INTENDENCIA [ ] " + Guion("! DISPARA_POS ( 200 850 0 YARD ) ! ESPERAR_INFINITO")));
  Corre(3);
  LanzaGuion();
  std::vector<std::string_view> gestos;
  Hasta([&] {
    const std::string_view ahora = Animacion("P_S");
    if (ahora.ends_with("PISTOLA") && (gestos.empty() || gestos.back() != ahora)) gestos.push_back(ahora);
    return Patrulla().GetEstado() == E::GuionParado;
  });
  EXPECT_EQ(gestos,
            (std::vector<std::string_view>{"DESENFUNDAR_PISTOLA", "DISPARAR_PISTOLA", "ENFUNDAR_PISTOLA"}));
  EXPECT_LT(geometria::Separacion(Quien("P_S").GetAngulo(), mates::DeGrados(90)), mates::DeGrados(5));
}
