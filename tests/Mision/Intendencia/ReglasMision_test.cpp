#include "Mision/Intendencia/ReglasMision.h"

#include <gmock/gmock.h>

#include "Cosas/Armas/Blancos.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"

namespace {

// Three strips from west to east, with the map zones WEST, MIDDLE and EXIT. Two of the squad, a guard, a boat
// and a lamp are in the first.
class Reglas : public EntornoPersonaje {
 protected:
  Reglas() {
    EscritorSEC patio("YARD", {"W", "M", "E"});
    for (int i = 0; i < 3; ++i) {
      EscritorSEC::Suelo losa = Losa(300.f * i, 0, 300.f * i + 300, 1000);
      losa.zonas = {static_cast<size_t>(i)};
      patio.Anade(losa);
    }
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  }
  void Juega(const std::string& reglas) {
    const auto zona = [](std::string nombre) {
      return "[ .NOMBRE " + nombre + " .LISTA_MAPZON ( [ .ESC YARD .ZON " + nombre[0] + " ] ) ] ";
    };
    ASSERT_TRUE(Arranca(
        ".BICHOS ( " + Personaje("BREVANE", 50, 50) + Personaje("ESPIA", 50, 150) +
        Cosa("GUARD", 50, 250, ".BANDO ALEMAN .CONTENEDOR 1 .BICHOS ( " + Cosa("KEY", 50, 250) + ")") +
        Cosa("LANCHA", 50, 350) + Cosa("LAMP", 50, 450) + ") .INTENDENCIA [ .FLAGS ( A B ) .ZONAS ( " +
        zona("WEST") + zona("MIDDLE") + zona("EXIT") +
        ") .LISTAS_BICHOS ( [ .NOMBRE THREE .BICHOS ( BREVANE ESPIA GUARD ) ] ) " + reglas + " ]"));
    Corre(1);
  }
  void JuegaConFin(const std::string& fin, const std::string& resto = "") {
    Juega(
        ".FINMISION [ .ZONA_HUIDA EXIT .BICHOSVIP ( [ .BICHO BREVANE .TIENEQUEHUIR 1 ] [ .BICHO ESPIA "
        ".TIENEQUEHUIR 1 ] ) " +
        fin + " ] " + resto);
  }
  // The flag A follows the condition.
  void JuegaCon(const std::string& condicion, const std::string& resto = "") {
    Juega(".REGLAS ( [ .CONDICIONES ( ( " + condicion +
          " ) ) .OPERACIONES ( ( OperCambiaFlagIntendencia [ .NOMBREFLAG A ] ) ) "
          ".OPERACIONES_CUANDO_NO_SE_CUMPLE ( ( OperCambiaFlagIntendencia [ .NOMBREFLAG A .SETALVALOR 0 ] ) "
          ") ] ) " +
          resto);
  }
  static ReglasMision& R() { return mundo->Reglas(); }
  static std::optional<Desenlace> Fin() { return R().finMision.Mostrado(); }
  static void Lleva(std::string_view quien, float x) {
    ASSERT_TRUE(Quien(quien).MueveA(En(x, Quien(quien).GetPosicion().y), 0));
  }
  static void Mata(std::string_view quien) {
    if (!Quien(quien).motor) {
      R().BichoFueraDeJuego(Quien(quien));
      Quien(quien).estado |= Bicho::kMuerto;
    }
    EnviaImpacto(Quien(quien), {Impacto(TipoImpacto::Mortal), &Quien("GUARD")});
    Hasta([&] { return Quien(quien).estado & Bicho::kMuerto; });
  }
};

}  // namespace

TEST_F(Reglas, ItIsWonWhenAllAreOutAndTheWorkIsDone) {
  JuegaConFin(".OBJETIVOS ( LAMP GUARD )");
  Mata("GUARD");
  R().BichoFueraDeJuego(Quien("GUARD"));  // twice is still one of the two
  Lleva("BREVANE", 700);
  Corre(200);
  EXPECT_FALSE(Fin());
  Lleva("ESPIA", 700);
  Corre(1);
  EXPECT_EQ(Fin(), Desenlace::FaltanObjetivos);

  Lleva("ESPIA", 400);
  Mata("LAMP");
  mundo->EliminaBicho(Quien("LAMP"));  // a load mustn't miss it
  CompruebaGrabacion(74);
  EXPECT_EQ(Fin(), Desenlace::FaltanObjetivos);
  Corre(76);
  EXPECT_EQ(Fin(), Desenlace::FaltanPorHuir);
  Lleva("ESPIA", 700);
  Corre(1);
  EXPECT_EQ(Fin(), Desenlace::Cumplida);
}

TEST_F(Reglas, WhatIsStillToDoIsToldToWhoeverComesBackAndNotAsItBegins) {
  Juega(
      ".FINMISION [ .ZONA_HUIDA WEST .BICHOSVIP ( [ .BICHO BREVANE .TIENEQUEHUIR 1 ] ) .OBJETIVOS ( LAMP ) "
      "]");
  Corre(20);
  EXPECT_FALSE(Fin());
  for (const float x : {700, 50}) {
    Lleva("BREVANE", x);
    Corre(1);
  }
  EXPECT_EQ(Fin(), Desenlace::FaltanObjetivos);
}

TEST_F(Reglas, WhoeverIsOnlyToGetOnBoardIsToldThatOnceHeStandsStill) {
  const auto llegan = [&] {
    JuegaConFin(".VEHICULOHUIDA LANCHA");
    for (const char* quien : {"BREVANE", "LANCHA"}) Lleva(quien, 700);
    Quien("BREVANE").SubeA(Quien("LANCHA"));
    Corre(60);
    Lleva("ESPIA", 700);
  };
  llegan();
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(700, 800)}, false, "ESPIA");
  Corre(150);
  EXPECT_FALSE(Fin());
  Corre(300);
  EXPECT_EQ(Fin(), Desenlace::FaltaSubir);

  llegan();
  Corre(50);
  Lleva("ESPIA", 400);
  Corre(200);
  EXPECT_EQ(Fin(), Desenlace::FaltanPorHuir) << "he has left again";
}

TEST_F(Reglas, WhoRidesOutIsOut) {
  JuegaConFin("");
  for (const char* quien : {"ESPIA", "LANCHA"}) Lleva(quien, 700);
  Quien("BREVANE").SubeA(Quien("LANCHA"));
  Corre(1);
  EXPECT_EQ(Fin(), Desenlace::Cumplida);
}

TEST_F(Reglas, WhatSomebodyCarriesIsInTheZoneToWhichHeRides) {
  Juega("");
  const auto fuera = [] { return R().zonas.BichoEnZona(&Quien("KEY"), R().zonas.IndicePorNombre("EXIT")); };
  ASSERT_EQ(Quien("KEY").GetPortador(), &Quien("GUARD"));
  Quien("GUARD").SubeA(Quien("LANCHA"));
  EXPECT_FALSE(fuera());
  Lleva("LANCHA", 700);
  EXPECT_TRUE(fuera());
}

TEST_F(Reglas, WhoRidesIsHiddenWithHisVehicle) {
  Juega(R"(.REGLAS ( [ .CONDICIONES ( ( CondEvento [ .EVENTO HIDE ] ) )
      .OPERACIONES ( ( OperHazNoPintablesBichosEnZona [ .ESC YARD .ZONA E ] ) ) ] ))");
  Lleva("LANCHA", 700);
  Quien("BREVANE").SubeA(Quien("LANCHA"));
  R().LanzaEvento(EventoDe("HIDE"));
  Corre(1);
  for (const char* quien : {"LANCHA", "BREVANE"}) EXPECT_FALSE(Quien(quien).EsVisible()) << quien;
  EXPECT_TRUE(Quien("ESPIA").EsVisible());
}

TEST_F(Reglas, OneDeathLosesItAndAGraverEndTakesItsPlace) {
  JuegaConFin("");
  Mata("ESPIA");
  EXPECT_TRUE(R().finMision.MisionPerdida());
  Corre(10);
  EXPECT_FALSE(Fin());
  Mata("BREVANE");
  EXPECT_EQ(Fin(), Desenlace::VipMuerto);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::VipsCaidos);
  EXPECT_EQ(R().puntuacion.De(EstadisticasMision::kEquipo).bajas, 2);
  EXPECT_EQ(R().puntuacion.De(EstadisticasMision::kAlemanes).impactosDados, 2);

  SetDificultadActual(Dificultad::Facil);
  JuegaConFin("");
  Mata("ESPIA");
  Corre(200);
  EXPECT_FALSE(Fin() || R().finMision.MisionPerdida());
}

TEST_F(Reglas, WhoDiesOnTheWayOutIsToldOfAndNotThatHeIsMissing) {
  JuegaConFin("");
  Lleva("BREVANE", 700);
  Corre(20);
  Mata("ESPIA");
  Corre(5);
  EXPECT_FALSE(Fin());
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::VipMuerto);
}

TEST_F(Reglas, AVerdictThatNoLongerHoldsIsntToldAndMayBeToldAnew) {
  JuegaConFin(".OBJETIVOS_ESPECIALES [ .FLAGS_ABORTADOS ( B TXT1 ) ]");
  Mata("ESPIA");
  Corre(50);
  SetDificultadActual(Dificultad::Facil);
  Corre(100);
  EXPECT_FALSE(Fin());
  R().flags.Pon("B", true);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::Abortada);
  R().flags.Pon("B", false);
  SetDificultadActual(Dificultad::Normal);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::VipMuerto);
  R().flags.Pon("B", true);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::Abortada);
}

TEST_F(Reglas, FlagsVehiclesAndTheClosingDemoHaveTheirSay) {
  JuegaConFin(".OBJETIVOS_ESPECIALES [ .FLAGS_ABORTADOS ( NOSUCH TXT0 B TXT1 ) ]");
  R().flags.Pon("B", true);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::Abortada);

  JuegaConFin(".VEHICULOHUIDA LANCHA .OBJETIVOS_ESPECIALES [ .FLAG_CONSEGUIDO A ]",
              ".MODODEMO [ .HAYMODODEMO 1 .TIEMPODEMO 30 ]");
  for (const char* quien : {"BREVANE", "ESPIA", "LANCHA"}) Lleva(quien, 700);
  Corre(100);
  EXPECT_EQ(Fin(), Desenlace::FaltaSubir);
  for (const char* quien : {"BREVANE", "ESPIA"}) Quien(quien).SetTransporte(&Quien("LANCHA"));
  Corre(50);
  R().flags.Pon("A", true);
  Corre(30);
  EXPECT_EQ(Fin(), Desenlace::FaltaSubir);
  Corre(1);
  EXPECT_EQ(Fin(), Desenlace::Cumplida);

  JuegaConFin(".VEHICULOHUIDA LANCHA");
  EXPECT_FALSE(R().finMision.NoValeGuardar());
  Mata("LANCHA");
  EXPECT_TRUE(R().finMision.NoValeGuardar());
}

TEST_F(Reglas, SpecialEventsAreHeldBack) {
  Juega(".EVENTOS [ .ESPECIALES ( [ .EVENTO ONCE .REPETIR 0 ] [ .EVENTO SLOW .TIEMPO_NO_REPETIR 100 ] ) ]");
  const Buzon& buzon = PonBuzon("LAMP");
  R().SuscribeBichoAEvento(EventoDe("ONCE"), Quien("LAMP"));
  EXPECT_TRUE(R().LanzaEvento(EventoDe("ONCE")));
  EXPECT_FALSE(R().LanzaEvento(EventoDe("ONCE")));
  for (const auto& [espera, llega] : {std::pair{0, true}, {50, false}, {70, false}, {100, true}}) {
    Corre(espera);
    EXPECT_EQ(R().LanzaEvento(EventoDe("SLOW")), llega) << espera;
  }
  EXPECT_THAT(buzon.codigos, testing::ElementsAre(CodigoMensaje::EVENTO_MISION));
}

// Each letter is a tick: x and y fire events, e and w take two of the three east and west, k kills the guard,
// s saves and loads.
TEST_F(Reglas, ConditionsHoldWhenTheyShould) {
  const struct {
    std::string condicion, pasos, cumplida;
  } casos[] = {
      {"CondEvento [ .EVENTO x .NUM_MINIMO 2 ]", "xsyx.", "00011"},
      {"CondEvento [ .EVENTO x .CUANDOCOMPROBAR siempre ]", "x.x.", "1010"},
      {"CondListaEventos [ .EVENTOS ( x y ) .NECESARIOS_TODOS 1 ]", "xsy.x", "00101"},
      {"CondBichoEnZona [ .BICHO brevane .ZONA exit .TICKSPARATRUE 3 ]", "ewesw", "00010"},
      {"CondBichoEnZona [ .BICHO BREVANE .ZONA WEST .NEGADA 1 .CUANDOCOMPROBAR SOLOHASTAPRIMERTRUE ]", ".ew",
       "011"},
      {"CondBichosEnZona [ .BICHOS THREE .ZONA EXIT .SOLO_VIVOS 1 ]", "ekw", "010"},
      {"CondBichosEnZona [ .BICHOS THREE .ZONA EXIT .NECESARIO_TODOS 0 ]", ".esw", "0110"},
      {"CondZonaConSoldados [ .ZONA WEST .BANDO ALEMANES ]", "ek", "10"},
      {"CondBichosMuertos [ .BICHOS THREE .PORCENTAJE 50 ]", ".k", "01"},
      {"CondBichosMuertos [ .BICHOS THREE .PORCENTAJE 30 ]", ".k", "01"},
      {"CondBichosMuertos [ .BICHOS THREE ]", ".k", "00"},
      {"CondBichoMuerto [ .BICHO GUARD ]", "sk", "01"},
      {"CondInfoJug [ .INFOJUG job .ESTADO CONSEGUIDO ]", "xsy", "110"},
  };
  for (const auto& caso : casos) {
    JuegaCon(caso.condicion, ".INFOJUG [ .OBJETIVOS ( [ .NOMBRE JOB .EVCON x .EVPEN y ] ) ]");
    std::string cumplida;
    for (const char paso : caso.pasos) {
      if (paso >= 'x') R().LanzaEvento(EventoDe({&paso, 1}));
      if (paso == 'k') Mata("GUARD");
      if (paso == 's') CompruebaGrabacion(0);
      for (const char* quien : {"BREVANE", "ESPIA"})
        if (paso == 'e' || paso == 'w') Lleva(quien, paso == 'e' ? 700 : 50);
      Corre(1);
      cumplida += R().flags.Valor(0) ? '1' : '0';
    }
    EXPECT_EQ(cumplida, caso.cumplida) << caso.condicion;
  }
}

TEST_F(Reglas, AKindOfThingIsThereWhileSomebodyHasOneOrItLiesAbout) {
  JuegaCon("CondTipoBichoEnBichos [ .TIPO_BICHO TPB_BOTIQUIN .DONDE_SEA 1 ]");
  EXPECT_FALSE(R().flags.Valor(0));
  for (const char* cual : {"LAMP", "KEY"}) Quien(cual).tipo = TipoBicho::BOTIQUIN;
  CompruebaGrabacion(1);
  for (const char* gastado : {"LAMP", "KEY"}) {
    EXPECT_TRUE(R().flags.Valor(0)) << gastado;
    mundo->EliminaBicho(Quien(gastado));
    Corre(2);
  }
  EXPECT_FALSE(R().flags.Valor(0));

  testing::internal::CaptureStderr();
  JuegaCon("CondTipoBichoEnBichos [ .TIPO_BICHO TPB_BOTIQUIN .NEGADA 1 ]");
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("lacks a key"))
      << "nobody is named, nor DONDE_SEA";
}

TEST_F(Reglas, ACountdownSetsOffARuleOnceAndABadRuleSpoilsNoOther) {
  testing::internal::CaptureStderr();
  Juega(R"(.VARIABLES ( [ .VAR N .TIPO INT ] ) .REGLAS (
      [ .NOMBRE BAD .CONDICIONES ( ( CondBichosVivosGS [ ] ) ) .OPERACIONES ( ( OperMataBicho [ .BICHO BREVANE ] ) ) ]
      [ .TIPOANDOR OR .CUANDOEJECUTAR SOLOLAPRIMERAVEZ
        .CONDICIONES ( ( CondFlagIntendencia [ .NOMBREFLAG B ] ) ( CondEvento [ .EVENTO TIME .VARCONT n ] ) )
        .OPERACIONES ( ( OperTeletransporta [ .BICHO GUARD .POS ( 700 10 0 YARD ) ] ) ( OperMataBicho [ .BICHO ESPIA ] )
                       ( OperSustituyeBicho [ .DESAPARECE GUARD .APARECE LAMP ] ) ) ] ))");
  EXPECT_THAT(testing::internal::GetCapturedStderr(),
              testing::HasSubstr("BAD is left out: CondBichosVivosGS"));
  partida->cuentaAtras.Arranca({}, EventoDe("TIME"));
  CompruebaGrabacion(10);
  EXPECT_EQ(Quien("LAMP").GetPosicion().x, 700);
  EXPECT_EQ(Quien("GUARD").GetPosicion().x, 50);
  EXPECT_FALSE(Quien("GUARD").EsVisible());
  EXPECT_EQ(Quien("ESPIA").vida, 0);
  EXPECT_GT(Quien("BREVANE").vida, 0);
  EXPECT_EQ(*R().variables.GetValor(0), VariablesMision::Valor(1));
}

TEST_F(Reglas, WhatItsDataNameInVainIsTold) {
  testing::internal::CaptureStderr();
  Juega(
      R"(.FINMISION [ .ZONA_HUIDA Z1 .OBJETIVOS_ESPECIALES [ .FLAGS_ABORTADOS ( F1 MSG1 ) .FLAG_CONSEGUIDO F2 ] ]
      .REGLAS ( [ .CONDICIONES ( ( CondInfoJug [ .INFOJUG I1 ] ) ( CondBichoMuerto [ .BICHO B1 ] )
                       ( CondBichosVivosGS [ .GRUPO_SCRIPT G1 ] ) )
        .OPERACIONES ( ( OperCambiaFlagIntendencia [ .NOMBREFLAG F3 ] ) ( OperMataBicho [ .BICHO B2 ] )
                       ( OperMataBicho [ .BICHO guard ] ) ) ] )
      .INFOJUG [ .SECUENCIAS ( [ .NOMBRE S .ACCIONES ( ( VIZ_ZONA EXIT HUIDA ) ) ] ) ])");
  EXPECT_THAT(testing::internal::GetCapturedStderr(),
              testing::EndsWith("WAR: FINMISION: there is no text MSG1\n"
                                "WAR: FINMISION: there is no flag F1\nWAR: FINMISION: there is no flag F2\n"
                                "WAR: FINMISION: there is no zone Z1\n"
                                "WAR: FINMISION: without BICHOSVIP the mission can't be won\n"
                                "WAR: SECUENCIAS: there is no action VIZ_ZONA\n"
                                "WAR: REGLAS: there is no info I1\n"
                                "WAR: REGLAS: there is no flag F3\nWAR: REGLAS: there is no entity B1\n"
                                "WAR: REGLAS: there is no script group G1\n"
                                "WAR: REGLAS: there is no entity B2\n"));
}

TEST_F(Reglas, NobodyWinsWhileOneWhoHasToSurviveIsFalling) {
  JuegaConFin("");
  Quien("BREVANE").estado |= Bicho::kFueraDeJuego & ~Bicho::kMuerto;
  for (const char* quien : {"BREVANE", "ESPIA"}) Lleva(quien, 700);
  Corre(24);
  EXPECT_FALSE(Fin());
  Quien("BREVANE").estado |= Bicho::kMuerto;
  Corre(200);
  EXPECT_EQ(Fin(), Desenlace::VipMuerto);
}

TEST_F(Reglas, AThingThatIsHandedOutLeavesWhoeverHadIt) {
  ASSERT_TRUE(Arranca(".BICHOS ( " +
                      Cosa("BOX", 50, 50, ".CONTENEDOR 1 .BICHOS ( " + Cosa("KEY", 50, 50) + ")") +
                      Cosa("POST", 700, 50) + R"() .INTENDENCIA [ .REGLAS ( [
      .CONDICIONES ( ( CondMisionNoAbortada [ ] ) )
      .OPERACIONES ( ( OperInsEnInventario [ .BICHO KEY .BICHO_CONTENEDOR POST ] ) ) ] ) ])"));
  ASSERT_EQ(Quien("KEY").GetPortador(), &Quien("BOX"));
  Corre(1);
  EXPECT_EQ(Quien("BOX").NumObjetosLlevados(), 0);
  EXPECT_EQ(Quien("KEY").GetPosicion().x, 700) << "at the feet of one who has no backpack";
  EXPECT_TRUE(Quien("KEY").EsVisible());
}

TEST_F(Reglas, AShotInTheZoneSoundsTheAlarmForItsTime) {
  Juega(
      ".ALARMAS [ .LISTA_ALARMAS ( [ .NOMBRE BELL .TIEMPO 300 .LUCES ( LAMP ) ] ) ] "
      ".REACTS ( [ .ESC YARD .ZONA M .ALARMA bell .TIPO TODO_PELIGRO ] [ .ESC YARD .ZONA E .ALARMA BELL ] )");
  const Buzon& luz = PonBuzon("LAMP");
  const SecuenciaLuces& alarma = *R().GetAlarma(0);
  for (const float x : {50, 700}) EmiteRuido(TipoRuido::PIST, En(x, 50), nullptr);
  EXPECT_EQ(alarma.Volumen(), 0);
  EmiteRuido(TipoRuido::PIST, En(400, 50), nullptr);
  for (const auto& [ticks, volumen] : {std::pair{126, 1.f}, {75, .4f}, {99, .4f}, {25, .2f}, {25, 0.f}}) {
    Corre(ticks);
    EXPECT_NEAR(alarma.Volumen(), volumen, 1e-4) << ticks;
  }
  EXPECT_THAT(luz.codigos, testing::ElementsAre(CodigoMensaje::ENCENDER, CodigoMensaje::APAGAR));
}

TEST_F(Reglas, OfTwoAlarmsTheOneThatLastsLongerIsHeard) {
  Juega(
      ".ALARMAS [ .LISTA_ALARMAS ( [ .NOMBRE BELL .TIEMPO 300 ] [ .NOMBRE HORN .TIEMPO 250 ] ) ] "
      ".REACTS ( [ .ESC YARD .ZONA M .ALARMA BELL .TIPO TODO_PELIGRO ] "
      "[ .ESC YARD .ZONA E .ALARMA HORN .TIPO TODO_PELIGRO ] )");
  constexpr float kBell = 400, kHorn = 700;
  for (const auto& [tiro, oida] : {std::pair{kBell, 0}, {kHorn, 0}, {kHorn, 1}, {kBell, 0}, {kBell, 0}}) {
    EmiteRuido(TipoRuido::PIST, En(tiro, 50), nullptr);
    Corre(50);
    for (const int alarma : {0, 1}) EXPECT_EQ(R().GetAlarma(alarma)->Volumen() > 0, alarma == oida) << alarma;
  }
}

TEST_F(Reglas, AnAlarmWithoutATimeSoundsUntilItIsEnded) {
  Juega(R"(.ALARMAS [ .LISTA_ALARMAS ( [ .NOMBRE BELL .LUCES ( LAMP ) ] ) ] .REGLAS (
      [ .CONDICIONES ( ( CondEvento [ .EVENTO RING ] ) ) .CUANDOEJECUTAR SOLOLAPRIMERAVEZ
        .OPERACIONES ( ( OperActivaAlarma [ .ALARMA BELL ] ) )
        .OPERACIONES_CUANDO_NO_SE_CUMPLE ( ( OperNoSuch [ ] ) ( OperCambiaFlagIntendencia [ .NOMBREFLAG A ] ) ) ]
      [ .CONDICIONES ( ( CondEvento [ .EVENTO STOP ] ) ) .CUANDOEJECUTAR SOLOLAPRIMERAVEZ
        .OPERACIONES ( ( OperActivaAlarma [ .ALARMA BELL .ACTIVAR 0 ] ) ) ] ))");
  EXPECT_TRUE(R().flags.Valor(0)) << "one bad extra costs no other";
  R().LanzaEvento(EventoDe("RING"));
  CompruebaGrabacion(1000);
  EXPECT_GT(R().GetAlarma(0)->Volumen(), 0);
  R().LanzaEvento(EventoDe("STOP"));
  Corre(60);
  EXPECT_EQ(R().GetAlarma(0)->Volumen(), 0);
}

TEST_F(Reglas, WhoeverIsSentElsewhereInTheMiddleOfHisWayStaysThere) {
  Juega(R"(.REGLAS ( [ .CONDICIONES ( ( CondEvento [ .EVENTO SEND ] ) ) .CUANDOEJECUTAR SOLOLAPRIMERAVEZ
      .OPERACIONES ( ( OperTeletransporta [ .BICHO BREVANE .POS ( 700 300 60 ) ] ) ) ] ))");
  VeA(50, 900);
  Corre(30);
  R().LanzaEvento(EventoDe("SEND"));
  Corre(60);
  EXPECT_LT(DistanciaA(Quien(), 700, 300), 3);
  EXPECT_EQ(Quien().GetPosicion().z, 0) << "he doesn't hang in the air";
}

TEST_F(Reglas, WhoTakesAnothersPlaceDoesntGoOnWithHisWay) {
  Juega(R"(.REGLAS ( [ .CONDICIONES ( ( CondEvento [ .EVENTO SWAP ] ) ) .CUANDOEJECUTAR SOLOLAPRIMERAVEZ
      .OPERACIONES ( ( OperSustituyeBicho [ .DESAPARECE GUARD .APARECE BREVANE ] ) ) ] ))");
  BancoPosiciones& puestos = mundo->Geometria().posiciones;
  ASSERT_TRUE(
      puestos.Lee(notacion.LeeTexto("( [ .NOMBRE P .POS [ .ESC YARD .XYZ ( 50 250 0 ) ] ] )")->Raiz()));
  Quien("GUARD").AsignaPosicion(*puestos.BuscaPosicion("P"));
  VeA(50, 900);
  Corre(30);
  R().LanzaEvento(EventoDe("SWAP"));
  Corre(60);
  EXPECT_FALSE(puestos.BuscaPosicion("P")->Ocupante()) << "another guard may have his post";
  EXPECT_LT(DistanciaA(Quien(), 50, 250), 3);
  EXPECT_FALSE(Quien().categorias & ESQU);  // or he would be in his own way
  VeA(250, 250);
  Corre(200);
  EXPECT_LT(DistanciaA(Quien(), 250, 250), 1);
}

TEST_F(Reglas, ADuelEndsWithTheLastOfASideAndADestroyedThingCounts) {
  SetDificultadActual(Dificultad::Facil);  // where the dead may be cured
  ASSERT_TRUE(Arranca(".BICHOS ( " + Personaje("BREVANE", 50, 50) + Personaje("ESPIA", 50, 150) +
                      Peaton("GUARD", 50, 250, ".BANDO ALEMAN") + Cosa("LAMP", 50, 350, ".BANDO ALIADO") +
                      ") .INTENDENCIA [ .LOCAL [ .MISION VERSUS ] ]"));
  Corre(1);
  EXPECT_TRUE(EsBlanco(Quien("BREVANE")));
  Mata("ESPIA");
  Corre(200);
  EXPECT_FALSE(Fin());
  Quien("ESPIA").Mensaje(CodigoMensaje::CURADO, Quien("BREVANE"));
  Corre(200);
  EXPECT_TRUE(EsBlanco(Quien("ESPIA")));
  for (const char* quien : {"ESPIA", "BREVANE"}) Mata(quien);
  Corre(200);
  EXPECT_EQ(Fin(), Desenlace::DueloPerdido);
  SetDificultadActual(Dificultad::Normal);

  JuegaConFin(".OBJETIVOS ( LANCHA )");
  Quien("LANCHA").estado |= Bicho::kMuerto;
  for (const char* quien : {"BREVANE", "ESPIA"}) Lleva(quien, 700);
  Corre(200);
  EXPECT_EQ(Fin(), Desenlace::Cumplida);
}

// The mission's file has other rows at another level.
TEST_F(Reglas, AGameIsLoadedAlsoWhenTheLevelWasChangedOnTheWay) {
  notacion.dificultad = [] { return static_cast<int>(DificultadActual()); };
  Pon("DATA/MACROS/AIMS.MAC", "x N\n---\n$N");
  Juega(".FINMISION [ .OBJETIVOS MACRO AIMS N<L@> ( ( GUARD ) ( GUARD ) ( GUARD LAMP ) ) ENDMACRO ]");
  constexpr auto kDificil = Dificultad::Dificil;
  SetDificultadActual(kDificil);
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
  EXPECT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
  EXPECT_EQ(DificultadActual(), kDificil);
  EXPECT_EQ(partida->GetDificultadJugada(), Dificultad::Normal) << "and the result counts for the lower one";
}

TEST_F(Reglas, AGameIsLoadedAlsoWhenItsMissionHasGainedMarksAndRules) {
  Juega("");
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
  JuegaCon("CondFlagIntendencia [ .NOMBREFLAG B ]",
           ".INFOJUG [ .SECUENCIAS ( [ .NOMBRE OUT .EVENTO EVE1 .ACCIONES ( ( VIS_ZONA EXIT HUIDA ) ) ] ) ]");
  EXPECT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
  R().flags.Pon(1, true);
  Corre(1);
  EXPECT_TRUE(R().flags.Valor(0)) << "the new rule is followed";
}

TEST_F(Reglas, CluesAreToldAsTheyHaveComeButAfterTheAims) {
  Juega(
      ".INFOJUG [ .OBJETIVOS ( [ .NOMBRE AIM .EVVIS EVE2 ] ) .PISTAS ( [ .NOMBRE OLD .EVVIS EVE1 ] [ .NOMBRE "
      "NEW .EVVIS EVE2 ] ) ]");
  R().LanzaEvento(EventoDe("EVE1"));
  R().LanzaEvento(EventoDe("EVE2"));
  Corre(1);
  EXPECT_EQ(R().infoJug.TomaNovedad().value().nombre, std::string_view("AIM"));
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  for (const std::string_view nombre : {"OLD", "NEW"})
    EXPECT_EQ(R().infoJug.TomaNovedad().value().nombre, nombre) << "also after a load";
  EXPECT_FALSE(R().infoJug.TomaNovedad());
  R().infoJug.RepiteObjetivos();
  EXPECT_EQ(R().infoJug.TomaNovedad().value().nombre, std::string_view("AIM"));
  EXPECT_FALSE(R().infoJug.TomaNovedad());
}

TEST_F(Reglas, AClueThatIsTakenBackIsntToldAnyMore) {
  Juega(".INFOJUG [ .PISTAS ( [ .NOMBRE OLD .EVVIS EVE1 .EVINV EVE2 ] [ .NOMBRE NEW .EVVIS EVE1 ] ) ]");
  for (const char* const evento : {"EVE1", "EVE2"}) R().LanzaEvento(EventoDe(evento));
  Corre(1);
  EXPECT_EQ(std::string_view(R().infoJug.TomaNovedad().value().nombre), "NEW");
  EXPECT_FALSE(R().infoJug.TomaNovedad());
}

TEST_F(Reglas, OnlyAnUrgentClueIsToldBeforeTheAimsThatWait) {
  Juega(
      ".INFOJUG [ .OBJETIVOS ( [ .NOMBRE AIM .EVVIS EVE1 ] ) .PISTAS ( [ .NOMBRE TIMED .EVVIS EVE2 ] [ "
      ".NOMBRE "
      "SEEN .EVVIS EVE3 .URGENTE 1 ] ) ]");
  for (const char* const evento : {"EVE1", "EVE2", "EVE3"}) {
    EXPECT_FALSE(R().infoJug.UrgeNovedad());
    R().LanzaEvento(EventoDe(evento));
    Corre(1);
  }
  R().infoJug.RepiteObjetivos();
  for (const std::string_view nombre : {"SEEN", "AIM", "TIMED"}) {
    EXPECT_EQ(R().infoJug.UrgeNovedad(), nombre == "SEEN");
    EXPECT_EQ(R().infoJug.TomaNovedad().value().nombre, nombre);
  }
}

TEST_F(Reglas, AnInterludeTurnsTheCameraOnlyWhereItSaysSo) {
  Juega(".EVENTOS_INTERLUDIO ( [ .EVENTO EVE1 ] [ .EVENTO EVE2 .ANGULO_CAMARA 0 .ANGULO_INCLINACION 90 ] )");
  const auto vista = [](const char* evento) { return R().BuscaInterludio(EventoDe(evento))->vista; };
  EXPECT_FALSE(vista("EVE1").inclinacion || vista("EVE1").angulo);
  EXPECT_EQ(vista("EVE2").inclinacion, 0);
  EXPECT_EQ(vista("EVE2").angulo, 90);
}

TEST_F(Reglas, ARaceCountsOnlyTheRightWayRound) {
  Pon(kFichero,
      "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE EXTERIOR .SECTORES YARD.SEC ] ) .BICHOS ( [ .TOKEN LANCHA .POS [ "
      ".ESC EXTERIOR .XYZ ( 50 50 0 ) ] ] ) .INTENDENCIA [ .INFOJUG [ .OBJETIVOS ( [ .NOMBRE RACE .EVCON "
      "CACO ] ) ] "
      ".LOCAL [ .MISION ecl .NUM_VUELTAS 1 .RUTA ( ( 50 5 0 ) ( 400 5 0 ) ( 700 5 0 ) ) ] ] ] ]");
  ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
  for (const float x : {50, 700, 400, 50, 400, 700, 50}) {
    EXPECT_FALSE(R().infoJug.Infos()[0].conseguido) << x;
    Lleva("LANCHA", x);
    CompruebaGrabacion(1);
  }
  EXPECT_TRUE(R().infoJug.Infos()[0].conseguido);
}

TEST_F(Reglas, RulesThatDontReadAreReportedAndInert) {
  for (const char* mal :
       {".LOCAL [ .MISION RY ]", ".EVENTOS [ .ESPECIALES ( [ ] ) ]", ".INFOJUG [ .PISTAS ( [ ] ) ]",
        ".CAMBIOS_INICIALES_SECTORES ( ( ( 5 5 0 NOWHERE ) ACTIVAR TRANSIT ) )"}) {
    testing::internal::CaptureStderr();
    Juega(mal);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("INTENDENCIA")) << mal;
    EXPECT_FALSE(R().LanzaEvento(EventoMision{1}));
    CompruebaGrabacion(1);
  }
}

TEST(EstadisticasMision, RatingsRunBetweenTheirThresholds) {
  const int casos[][4] = {{60000, 15000, 15000, 5}, {60000, 15000, 19500, 4},
                          {60000, 15000, 37500, 2}, {60000, 15000, 90000, 1},
                          {2, 10, 10, 5},           {2, 10, 5, 1},
                          {2, 10, 99, 5},           {3, 3, 3, 0}};
  for (const auto& c : casos) EXPECT_EQ(EstadisticasMision::Nota({c[0], c[1]}, c[2]), c[3]) << c[2];
}
