// One soldier or two on open ground: what they do left alone, what can be done to them, and how they react.
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Suelo/Geometria.h"

using Soldados = EntornoSoldados;
using Lista = std::vector<IdActividad>;

namespace {

std::string Ruta(std::string_view tipo, std::string_view escalas) {
  return "RUTAS ( [ .VEL 3 .TIPO " + std::string(tipo) + " .ESCALAS ( " + std::string(escalas) + " ) ] )";
}
std::string Punto(int x, int y) {
  return "( IR_A_PUNTO [ .ESC YARD .XYZ ( " + std::to_string(x) + " " + std::to_string(y) + " 0 ) ] ) ";
}

}  // namespace

TEST_F(Soldados, HisModelSaysWhatHeCarries) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 100, 200, 0, "", "GUARDIA.ANI")));
  EXPECT_EQ(Aleman().disparador.NombreArmaSeleccionada(), "ALEMAN_PISTOLA");
  EXPECT_TRUE(Quien("OTTO").TieneObjetoDeTipo(TipoBicho::PISTOLA));
  EXPECT_EQ(Aleman("KURT").disparador.NombreArmaSeleccionada(), "NoSeleccionado");
  EXPECT_EQ(GetArmaSoldadoSegunTipo(Quien("OTTO"), "JAPO.ANI")->macro, "PISTOLAJAPO");
  EXPECT_EQ(NombreUniformeSoldado("Torturador.ani"), "UNIFORME_CABO");
  EXPECT_EQ(CodigoTextoTipoSoldado("Misionero.ani"), IdTextoDe("RSOL"));
}

TEST_F(Soldados, OnHisRouteHeGoesThroughDoorsAndOnAfterItsLastTurn) {
  const auto puerta = [](std::string_view token, int x, int otra) {
    return Cosa(token, x, 300,
                ".COMPORTAMIENTO ( ComporPuerta [ .ABI LEAF.ABI .ANCHO 30 .ALTO 50 .POS [ .ESC YARD .XYZ ( " +
                    std::to_string(otra) + " 300 0 ) ] ] )");
  };
  const std::string ruta =
      "RUTAS ( [ .NOMBRE R .VEL 3 .TIPO LOOP .BUCLE [ .ITERACIONES 1 ] .ESCALAS ( ( BUCEAR [ ] ) " +
      Punto(250, 200) + "( IR_A_TRANSFER [ .IDA OUT .VUELTA IN ] ) " + Punto(800, 200) +
      "( IR_A_TRANSFER [ .IDA IN .VUELTA OUT ] ) ) ] )";
  ASSERT_TRUE(Arranca(".TRANSFERS_HERMANOS ( ( OUT IN ) ) .BICHOS ( " + Soldado("OTTO", 100, 100, 0, ruta) +
                      Peaton("KURT", 700, 300) + puerta("OUT", 300, 700) + puerta("IN", 700, 300) + ")"));
  for (int vuelta = 0; vuelta < 2; ++vuelta) {
    EXPECT_LT(Hasta([] { return Quien("OTTO").GetPosicion().x > 600; }), 400);
    EXPECT_GT(DistanciaA(Quien("OTTO"), 700, 300), 14) << "beside the one who stands before the door";
    CompruebaGrabacion(10);
    EXPECT_LT(Hasta([] { return Quien("OTTO").GetPosicion().x < 400; }), 400);
  }
}

TEST_F(Soldados, ABadRouteLeavesHimWithoutAny) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, Ruta("LOOP", "( BAILAR [ ] )"))));
  Corre(5);
  EXPECT_TRUE(Aleman().Hace(Guardia));
}

TEST_F(Soldados, HeWalksHisRouteAndTakesItUpWhereHeLeftIt) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 0,
                      Ruta("PINGPONG", Punto(100, 100) + Punto(400, 100) + "( ESPERAR [ .TIEMPO 40 ] )"))));
  Hasta([] { return DistanciaA(Quien("OTTO"), 400, 100) < 4; });
  EXPECT_GT(Hasta([] { return Quien("OTTO").GetPosicion().x < 390; }), 40);
  Hasta([] { return Quien("OTTO").GetPosicion().x < 250; });

  const PosicionMundo lejos = En(250, 300);
  Aleman().Empezar(Acercarse, Blanco::En(lejos));
  HastaQueHaga(Guardia);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 250, 300), 5);
  CompruebaGrabacion(20);
  Hasta([] { return DistanciaA(Quien("OTTO"), 250, 100) < 8; });
  EXPECT_LT(Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) < 4; }), 100);
}

TEST_F(Soldados, CalledAwayWhereHisRouteHaltsHeComesBackToHowHeStood) {
  for (const char* alto : {"", "( ESPERAR [ .TIEMPO 5000 ] )"}) {
    SCOPED_TRACE(alto);
    ASSERT_TRUE(Empieza(Soldado(
        "OTTO", 100, 100, 0,
        Ruta("STOPPED", Punto(200, 100) + "( ENCARARSE [ .ANGULO 90 ] ) ( ARRODILLARSE [ ] ) " + alto))));
    const auto comoEstaba = [] {
      const Bicho& otto = Quien("OTTO");
      return Aleman().Hace(Guardia) && DistanciaA(otto, 200, 100) < 5 &&
             geometria::Separacion(otto.GetAngulo(), mates::DeGrados(90)) < mates::DeGrados(5) &&
             otto.estadoLogico.Actual() == Postura::Arrodillado;
    };
    Hasta(comoEstaba);
    Corre(30);
    Aleman().Empezar(Acercarse, Blanco::En(En(100, 300)));
    Hasta([] { return DistanciaA(Quien("OTTO"), 100, 300) < 6; });
    CompruebaGrabacion(20);
    Hasta(comoEstaba);
  }
}

TEST_F(Soldados, OnHisRouteHeHasHisHabitsAndStoops) {
  for (const char* tipo : {"LOOP", "JUMP"}) {
    SCOPED_TRACE(tipo);
    ASSERT_TRUE(Empieza(Soldado(
        "OTTO", 100, 100, 0,
        Ruta(tipo,
             "( LEVANTARSE [ ] ) ( POSE_COSTUMBRISTA [ .POSES ( [ .ESC YARD .XYZ ( 200 100 0 ) .ANGULO 90 "
             ".ANIMACION1 LIBERAR .ANIMACION2 PATADA .PORCENTAJEANIM2 0.5 ] ) ] ) ( ENCORVARSE [ ] ) "
             "( ESPERAR [ .TIEMPO 20 ] )"))));
    EXPECT_GE(Hasta([] { return Quien("OTTO").GetPosicion().x > 190; }), 90 / 3) << "at his route's speed";
    for (const char* pose : {"LIBERAR", "PATADA", "LIBERAR"}) {
      Hasta([&] { return Animacion() == pose; });
      EXPECT_LT(DistanciaA(Quien("OTTO"), 200, 100), 5);
      EXPECT_LT(geometria::Separacion(Quien("OTTO").GetAngulo(), mates::DeGrados(90)), mates::DeGrados(5));
      CompruebaGrabacion(5);
      Hasta([] { return Quien("OTTO").estadoFisico == EstadoFisico::Encorvado; });
    }
  }
}

TEST_F(Soldados, ARouteWithNothingToDoEnds) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 0, Ruta("LOOP", Punto(101, 100) + "( ENCARARSE [ .ANGULO 3 ] )"))));
  Corre(2);
  EXPECT_TRUE(Aleman().recorrido.HaAcabado());
}

TEST_F(Soldados, AStopOfHisRouteFiresAMissionEvent) {
  const std::string ruta = Ruta("STOPPED", Punto(200, 100) + "( LANZAR_TRIGGER [ .TRIGGER LLEG ] )");
  ASSERT_TRUE(Arranca(".INTENDENCIA [ ] .BICHOS ( " + Soldado("OTTO", 100, 100, 0, ruta) +
                      Cosa("POSTE", 50, 400) + ")"));
  const Buzon& buzon = PonBuzon("POSTE");
  ASSERT_TRUE(mundo->Reglas().SuscribeBichoAEvento(EventoDe("LLEG"), Quien("POSTE")));
  Hasta([] { return Aleman().recorrido.HaAcabado(); });
  EXPECT_EQ(std::ranges::count(buzon.codigos, CodigoMensaje::EVENTO_MISION), 1);
}

TEST_F(Soldados, StunnedHeComesRoundOnEdgeAndTiedHeStaysUntilAComradeFindsHim) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 300, 300, 0)));
  Quien("OTTO").Mensaje(CodigoMensaje::AMORDAZAR);
  EXPECT_FALSE(Aleman().Hace(Atado)) << "he is awake";
  Aleman().Aturdir();
  Corre(60);
  EXPECT_EQ(Animacion(), "ESTAR_ATONTADO");
  CompruebaGrabacion(10);
  EXPECT_NEAR(HastaQueHaga(Guardia), 500, 50);
  EXPECT_TRUE(Aleman().Alertado());
  Corre(1010);
  EXPECT_FALSE(Aleman().Alertado());

  Aleman().Aturdir();
  Corre(30);
  Quien("OTTO").Mensaje(CodigoMensaje::AMORDAZAR);
  Corre(700);
  EXPECT_EQ(Animacion(), "ESTAR_ATADO");
  Aleman("KURT").puesto.angulo = mates::DeGrados(225);
  HastaQueHaga(Liberar, "KURT");
  HastaQueHaga(Guardia);
  EXPECT_FALSE(Quien("OTTO").marcas & (kMarcaAmordazado | kMarcaAtontado | kMarcaReservado));
}

TEST_F(Soldados, WalkingPastHeNoticesAComradeWhoLiesTiedBesideHim) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 305, 130, 0) +
                      Soldado("KURT", 300, 100, 0, "NO_ESCANEAR 1 NO_ESCUCHA_SONIDOS 1")));
  Corre(1);
  Aleman().Aturdir();
  Corre(30);
  Quien("OTTO").Mensaje(CodigoMensaje::AMORDAZAR);
  Corre(100);
  EXPECT_TRUE(Aleman("KURT").Hace(Guardia)) << "he stands with his side to him";
  Aleman("KURT").movimiento.IrAPos(En(450, 100), {{.movilidad = Movilidad::Aleman, .velocidad = 3}});
  mundo->DesregistraBicho(Quien("OTTO"), VISI);  // as while somebody carries him
  Corre(5);
  EXPECT_TRUE(Aleman("KURT").Hace(Guardia));
  mundo->RegistraBicho(Quien("OTTO"), VISI);
  EXPECT_LT(HastaQueHaga(Liberar, "KURT"), 10);
}

TEST_F(Soldados, ThreeDosesKill) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Quien("OTTO").Mensaje(CodigoMensaje::INYECCION);
  EXPECT_NEAR(HastaQueHaga(Guardia), 200 + 150, 2);
  Quien("OTTO").Mensaje(CodigoMensaje::INYECCION);
  HastaQueHaga(Aturdido);
  Corre(40);
  Quien("OTTO").Mensaje(CodigoMensaje::INYECCION);
  Hasta([] { return Quien("OTTO").estado & Bicho::kMuerto; });
  EXPECT_EQ(Aleman().muerte.GetTipoMuerte(), TipoMuerte::Atontado);
}

TEST_F(Soldados, AGlimpseIsForgottenAndALongLookIsNot) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 400, 100)));
  HastaQueHaga(VigilarSospechoso);
  Corre(10);
  Quien().PonPosicion(En(600, 100), 0);
  EXPECT_LT(HastaQueHaga(Guardia), 12);
  EXPECT_FALSE(Aleman().Alertado());

  Quien().PonPosicion(En(400, 100), 0);
  HastaQueHaga(VigilarSospechoso);
  EXPECT_NEAR(HastaQueHaga(Perseguir), 60 / 2, 2);
  EXPECT_EQ(Quien().atencion, (RegistroAtencion{1, 0, 1})) << "no halt is called";
  Corre(20);
  EXPECT_TRUE(Quien("OTTO").vista->enAlerta);
  EXPECT_EQ(mundo->Reglas().puntuacion.Valor(Criterio::VecesVisto), 1) << "the glimpse doesn't count";
}

TEST_F(Soldados, FromNearHeCallsAHaltThenShootsAndLooksAtWhomHeKilled) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 250, 100)));
  Hasta([] { return Quien().atencion.danElAlto == 1; });
  Corre(45);
  EXPECT_EQ(Quien().vida, Quien().vidaMaxima);
  EXPECT_NEAR(Hasta([] { return Quien().atencion.disparan == 1; }), 5, 3);
  EXPECT_FALSE(HayAlarma()) << "the mission doesn't ask for one";
  CompruebaGrabacion(15);
  EXPECT_EQ(Quehaceres(), (Lista{Perseguir, ExaminarCadaver}));
  EXPECT_EQ(Quien().agresion.agresor, &Quien("OTTO"));
  EXPECT_EQ(Quien().atencion, RegistroAtencion());
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) < 5; });
  Corre(200);
  EXPECT_TRUE(Aleman().Hace(Guardia)) << "he has seen to that body";
}

TEST_F(Soldados, HeRunsToWhereHeLostHimUnlessHeMayNotLeave) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 100, 160, 0, "QUEDARSE_EN_EL_SITIO 1") +
                      Personaje("BREVANE", 400, 130)));
  HastaQueHaga(Perseguir);
  HastaQueHaga(DispararDesdeElSitio, "KURT");
  Quien().PonPosicion(En(900, 100), 0);
  mundo->DesregistraBicho(Quien(), VISI);
  Quien().marcas = 0;
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) > 250; });
  HastaQueHaga(Guardia);
  EXPECT_TRUE(Aleman("KURT").Hace(Guardia));
  EXPECT_LT(DistanciaA(Quien("KURT"), 100, 160), 1);
}

TEST_F(Soldados, HeTurnsOnASecondIntruderWhoComesNearer) {
  for (const char* claves : {"", "QUEDARSE_EN_EL_SITIO 1"}) {
    SCOPED_TRACE(claves);
    ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, claves) + Personaje("BREVANE", 280, 100) +
                        Personaje("OTRO", 800, 100)));
    Hasta([] { return Quien().atencion.persiguen == 1; });
    Quien("OTRO").PonPosicion(En(200, 115), 0);
    Hasta([] { return Quien("OTRO").atencion.persiguen == 1; });
    EXPECT_FALSE(Quien().estado & Bicho::kFueraDeJuego);
  }
}

TEST_F(Soldados, OnlyAKnockElsewhereTakesHimOffAKnock) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  EXPECT_TRUE(Aleman().Reacciona({TipoEstimulo::Golpecitos, Blanco::En(En(200, 100))}));
  EXPECT_FALSE(Aleman().Reacciona({TipoEstimulo::Golpecitos, Blanco::En(En(201, 100))}));
  EXPECT_TRUE(Aleman().Reacciona({TipoEstimulo::Golpecitos, Blanco::En(En(100, 200))}));
}

TEST_F(Soldados, UnarmedHeClosesInAndStrikes) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "", "GUARDIA.ANI") + Personaje("BREVANE", 250, 120)));
  HastaQueHaga(Golpear);
  Hasta([] { return Quien().vida < Quien().vidaMaxima; });
  EXPECT_EQ(Quien().vida, Quien().vidaMaxima - 34);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 250, 120), 30);
  CompruebaGrabacion(30);
  EXPECT_EQ(Quien().vida, Quien().vidaMaxima - 68);
}

TEST_F(Soldados, WoundedFromBehindHeTurnsOnWhoeverItWas) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 300, 100, 0) + Personaje("BREVANE", 100, 100)));
  Corre(5);
  EnviaImpacto(Quien("OTTO"), {Impacto(TipoImpacto::Leve), &Quien()});
  HastaQueHaga(Perseguir);
  Hasta([] { return Quien().vida < Quien().vidaMaxima; });
}

TEST_F(Soldados, OnlyTheNearestGoesAfterASmallNoise) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 200, 100, 0) + Soldado("KURT", 200, 160, 0) +
                      Soldado("TIRADOR", 150, 60, 0, "SOY_FRANCOTIRADOR 1", "ALEFRANCOT.ANI")));
  Corre(5);
  EmiteRuido(TipoRuido::SAHI, En(120, 100), nullptr);
  CompruebaGrabacion(1);
  CompruebaGrabacion(2);
  EXPECT_EQ(Aleman().GetActividad(), InvestigarPasos);
  EXPECT_EQ(Aleman("KURT").GetActividad(), MirarPosicion);
  EXPECT_LT(DistanciaA(Quien("TIRADOR"), 150, 60), 1)
      << "with his rifle in hand he leaves the turn to others";
  EXPECT_EQ(Quehaceres(), Lista{InvestigarPasos});
  EXPECT_FALSE(Aleman().Alertado());

  EmiteRuido(TipoRuido::SAHI, En(120, 100), nullptr);
  Hasta([] { return Aleman().Hace(InvestigarPasos); });
  EmiteRuido(TipoRuido::EXPL, En(100, 400), nullptr);
  HastaQueHaga(Investigar, "KURT");
}

TEST_F(Soldados, ADeadComradeIsFoundOnceAndTheAlarmBringsOthers) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 180) + Soldado("KURT", 350, 100, 0) + Soldado("HANS", 700, 300, 0)));
  Mata("KURT");
  Corre(150);
  HastaQueHaga(Guardia);
  Aleman().puesto.angulo = 0;
  HastaQueHaga(ExaminarCadaver);
  Hasta([] { return HayAlarma(); });
  EXPECT_LT(DistanciaA(Quien("OTTO"), 350, 100), 50);
  HastaQueHaga(Investigar, "HANS");
  EXPECT_TRUE(Aleman("HANS").Alertado());
  HastaQueHaga(Guardia);
  Corre(100);
  EXPECT_FALSE(Quien("KURT").EsVisible());
}

TEST_F(Soldados, WhoSeesAComradeFallShoutsAndWhoMayNotLeaveShrugs) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "QUEDARSE_EN_EL_SITIO 1 NO_ESCANEAR 1") +
                      Soldado("KURT", 250, 100, 0)));
  Corre(5);
  Mata("KURT");
  HastaQueHaga(GritarAlarma);
  EXPECT_EQ(Quehaceres(), (Lista{GritarAlarma, EncogerHombros}));
  EXPECT_TRUE(HayAlarma());
  Corre(100);
  EXPECT_TRUE(Aleman().Hace(Guardia));
}

TEST_F(Soldados, OneOfTwoFetchesTheTobaccoAndSmokesItLater) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "NO_ESCANEAR 1") +
                      Soldado("KURT", 100, 130, 0, "NO_ESCANEAR 1") +
                      "MACRO TABACO ESC YARD X 250 Y 110 ENDMACRO"));
  Hasta([] { return Aleman().Hace(Fumar) || Aleman("KURT").Hace(Fumar); });
  const char* fumador = Aleman().Hace(Fumar) ? "OTTO" : "KURT";
  CompruebaGrabacion(20);
  EXPECT_NE(Aleman().GetActividad(), Aleman("KURT").GetActividad());
  HastaQueHaga(Guardia, fumador);
  EXPECT_TRUE(Quien(fumador).TieneObjetoDeTipo(TipoBicho::TABACO));
  EXPECT_NEAR(HastaQueHaga(Fumar, fumador), 90, 3);
  EXPECT_GT(HastaQueHaga(Guardia, fumador), 150);
}

TEST_F(Soldados, TobaccoDoesNotLureHimTwiceRunning) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "NO_ESCANEAR 1") +
                      "MACRO TABACO ESC YARD X 200 Y 100 ENDMACRO "
                      "MACRO TABACO TOKEN OTRO ESC YARD X 260 Y 100 ENDMACRO"));
  EXPECT_EQ(Quehaceres(), Lista{Fumar});
  CompruebaGrabacion(30);
  EXPECT_TRUE(Aleman().Hace(Guardia));
  Aleman().Empezar(EncogerHombros);
  HastaQueHaga(Guardia);
  EXPECT_LT(HastaQueHaga(Fumar), 60);
}

TEST_F(Soldados, DruggedHeSleepsUntilHeIsWoken) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Quien("OTTO").Mensaje(CodigoMensaje::NARCOTIZA);
  Corre(800);
  EXPECT_TRUE(Aleman().Hace(Aturdido));
  Quien("OTTO").Mensaje(CodigoMensaje::LIBERA);
  EXPECT_LT(HastaQueHaga(Guardia), 40);
}

TEST_F(Soldados, ATorchLightsTheGroundBeforeHimByNight) {
  ASSERT_TRUE(
      Arranca(".DATOS_LUZAMBIENTE [ .NOCTURNA 1 ] .ESPECIAL_ESCENARIOS ( [ .NOMBRE YARD .NOCTURNO 1 ] ) "
              ".BICHOS ( " +
              Soldado("OTTO", 300, 200, 180, "NO_ESCANEAR 1 ALCANCE 300") + " )"));
  const auto luz = [](float x) { return mundo->Percepcion().luces.PuntoIluminado({x, 200, 0}, 0); };
  Corre(5);
  EXPECT_FALSE(luz(200));
  const auto anda = [](std::string_view como, MotivoAndar motivo) {
    Quien("OTTO").motor->Peaton()->SetVariacionAndar(IndiceVariacionAndar(como), motivo);
  };
  anda("VARIACION_ANDAR_LINTERNA", MotivoAndar::Guion);
  Corre(5);
  EXPECT_TRUE(luz(200) && luz(80) && !luz(340));
  anda("VARIACION_ANDAR_AMENAZANTE", MotivoAndar::CosaEnLaMano);  // he has it all the same
  Corre(5);
  EXPECT_TRUE(luz(200));
  CompruebaGrabacion(5);
  EXPECT_TRUE(luz(200));
  Aleman().Aturdir();
  Corre(2);
  EXPECT_FALSE(luz(200));
}
