#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Peaton/EntornoPeaton.h"
#include "Medios/EngineGrafico/GEModelo3d.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DatosValla.h"

namespace {

using Piernas = EntornoPeaton;

// --- Postures ---

TEST_F(Piernas, GoesDownCrawlsAndGetsUp) {
  MotorPeaton& motor = Peaton({100, 100});
  Bicho& bicho = *motor.Dueno();
  motor.SalDelAgua();
  EXPECT_EQ(bicho.forma->altura, 10) << "flat from the start of the change";
  EXPECT_EQ(Espera(motor).ticks, bicho.NumFramesAnim(ANIM_DE_PIE_A_EN_TIERRA));
  EXPECT_EQ(bicho.estadoFisico, EstadoFisico::Agachado);

  motor.AndaAPunto({130, 100, 10}, 1, 0);
  EXPECT_TRUE(Espera(motor).animaciones.contains("ARRASTRARSE"));
  EXPECT_TRUE(HaLlegado(motor, {130, 100}));

  motor.PasaADePie();
  Ticks(1);
  motor.Para();  // never leaves half a posture
  EXPECT_EQ(bicho.estadoFisico, EstadoFisico::Andando);
  EXPECT_EQ(bicho.forma->altura, 40);
}

TEST_F(Piernas, TheGroundDecidesWhichPosturesAreAllowed) {
  const auto losa = [](float x, uint32_t opciones, TipoSuelo tipo = TipoSuelo::Tierra) {
    auto suelo = Losa(x, 0, x + 100, 100);
    suelo.opciones |= opciones;
    suelo.suelo = tipo;
    return suelo;
  };
  Terreno({losa(0, 0), losa(100, Sector::kSoloAgachado), losa(200, Sector::kAlambrada),
           losa(300, 0, TipoSuelo::Orilla), losa(400, 0, TipoSuelo::Agua)});
  using enum EstadoFisico;
  const struct {
    float x;
    const char* claves;
    EstadoFisico empieza;
    bool dePie, enTierra, nada;
  } casos[] = {{50, "", Andando, true, true, false},
               {50, ".COMIENZAAGACHADO 1", Agachado, true, true, false},
               {150, "", Agachado, false, true, false},
               {250, "", Agachado, false, false, false},
               {250, ".ATRAVIESAALAMBRADAS 1", Agachado, false, true, false},
               {350, "", Andando, true, true, true},
               {450, "", Nadando, false, false, true}};
  for (const auto& caso : casos) {
    SCOPED_TRACE(testing::Message() << caso.x << caso.claves);
    MotorPeaton& motor = Peaton({caso.x, 50}, 0, caso.claves);
    EXPECT_EQ(motor.Dueno()->estadoFisico, caso.empieza);
    EXPECT_EQ(motor.PuedeQuedarseDePie(), caso.dePie);
    EXPECT_EQ(motor.PuedeQuedarseEnTierra(), caso.enTierra);
    EXPECT_EQ(motor.PuedeCambiarAPostura(Nadando), caso.nada);
  }
}

TEST_F(Piernas, WhoKneelsTurnsButDoesNotWalk) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.CambiaPostura(EstadoFisico::Arrodillado);
  EXPECT_FALSE(motor.EstadoEspecialTerminable());
  Espera(motor);
  motor.AndaAPunto({200, 100, 10}, kAndar, 0);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  motor.Gira(Grados(90), false);
  Espera(motor);
  EXPECT_LT(ErrorRumbo(motor.Dueno()->GetAngulo(), Grados(90)), Grados(1));
  EXPECT_EQ(motor.GetModo(), MODO_POSTURA_ESTATICA);
}

TEST_F(Piernas, WhoLiesWithTheLegsInAWallTurnsAlongIt) {
  MotorPeaton& motor = Peaton({20, 500}, 10, ".COMIENZAAGACHADO 1");
  Ticks(20);
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);
  EXPECT_LT(ErrorRumbo(motor.Dueno()->GetAngulo(), Grados(60)), Grados(1));
}

TEST_F(Piernas, WhoLiesOnASlopeLiesAlongIt) {
  auto cuesta = Losa(100, 0, 200, 100, -100);
  cuesta.opciones = Sector::kTransitable, cuesta.a = 1;
  Terreno({Losa(0, 0, 100, 100), cuesta});
  const struct {
    float x;
    double grados;
    int cabezaArriba, piesAbajo;
  } casos[] = {{150, 0, 1, 1}, {150, 180, -1, -1}, {95, 0, 1, 0}, {95, 180, 0, -1}};
  for (const auto& caso : casos) {
    const Bicho& bicho = *Peaton({caso.x, 50}, caso.grados, ".COMIENZAAGACHADO 1").Dueno();
    constexpr size_t kCabeza = 6, kPie = 14;
    PosePartes3d pose;
    Ani()->datos3D->modelo.Posa({}, pose, bicho.GetModelo()->GetArticulacion());
    // The model stands, and what lifts the head of one who lies leans it back.
    const auto adelantada = [&](size_t parte) {
      const float x = pose.partes[parte].posicion.x;
      return (x > 1) - (x < -1);
    };
    EXPECT_EQ(-adelantada(kCabeza), caso.cabezaArriba) << caso.x << " " << caso.grados;
    EXPECT_EQ(adelantada(kPie), caso.piesAbajo) << caso.x << " " << caso.grados;
  }
}

// --- Falls and jumps ---

TEST_F(Piernas, ATransferThatEndsInTheAirIsAFallWhichNoRequestStops) {
  MotorPeaton& motor = Peaton({100, 100});
  ASSERT_TRUE(motor.AtraviesaTransfer({{300, 300, 13}, En(300, 300).sector}, 0, true, 0));
  EXPECT_EQ(motor.Dueno()->GetPosicion().z, 10);

  ASSERT_TRUE(motor.AtraviesaTransfer({{300, 300, 90}, En(300, 300).sector}, 0, true, 0));
  Ticks(2);
  EXPECT_TRUE(motor.FueraDelSuelo());
  motor.AndaAPunto({400, 300, 10}, kAndar, 0);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  Ticks(60);
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(300, 300));
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);
  EXPECT_EQ(motor.Dueno()->estadoFisico, EstadoFisico::Andando);
}

TEST_F(Piernas, WhoIsSentOnAsHeLandsTakesThePostureOfTheGroundFirst) {
  auto bajo = Losa(100, 0, 300, 100);
  bajo.opciones |= Sector::kSoloAgachado;
  Terreno({Losa(0, 0, 100, 100), bajo});
  MotorPeaton& motor = Peaton({50, 50});
  ASSERT_TRUE(motor.AtraviesaTransfer({{150, 50, 90}, En(150, 50).sector}, 0, false, 0));
  for (int i = 0; i < 60 && motor.GetModo() != MODO_LIBRE; ++i) Ticks(1);
  motor.AndaAPunto({200, 50, 0}, kAndar, 0);
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {200, 50}));
  EXPECT_EQ(motor.Dueno()->estadoFisico, EstadoFisico::Agachado);
}

TEST_F(Piernas, WhoFallsOnSomethingEndsBesideIt) {
  Obstaculo({300, 300}, "Cilindro [ .RADIO 20 .ALTURA 40 ]");
  MotorPeaton& motor = Peaton({100, 100});
  ASSERT_TRUE(motor.AtraviesaTransfer({{305, 300, 120}, En(300, 300).sector}, 0, true, 0));
  Ticks(30);
  EXPECT_TRUE(HaLlegado(motor, {328.5f, 300}));
  EXPECT_EQ(motor.Dueno()->GetPosicion().z, 10);
}

TEST_F(Piernas, ClimbsALedgeAndHopsDown) {
  Terreno({Losa(0, 0, 100, 100), Losa(100, 0, 200, 100, 40)});
  MotorPeaton& motor = Peaton({95, 50}, 90);
  BordeSector& borde = *En(50, 50).sector->BordeHacia(*En(150, 50).sector);
  borde.opciones &= ~BordeSector::kBajada;
  borde.gemelo->opciones |= BordeSector::kBajada;
  motor.Encaramate(borde, {95, 50, 0}, {110, 50, 40});
  EXPECT_TRUE(Espera(motor).animaciones.contains("ENCARAMARSE"));
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(110, 50));

  motor.Encaramate(*borde.gemelo, {105, 50, 40}, {80, 50, 0});
  EXPECT_TRUE(Espera(motor).animaciones.contains("SALTITO"));
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(80, 50));

  Obstaculo({110, 50}, "Cilindro [ .RADIO 5 .ALTURA 40 ]");
  motor.Encaramate(borde, {95, 50, 0}, {110, 50, 40});
  Espera(motor);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(95, 50));
}

TEST_F(Piernas, HopsDownBetweenALedgeAndAWall) {
  Terreno({Losa(84, 0, 100, 100), Losa(100, 0, 200, 100, 40)});
  MotorPeaton& motor = Peaton({105, 50}, 180);
  BordeSector& borde = *En(150, 50).sector->BordeHacia(*En(90, 50).sector);
  borde.opciones |= BordeSector::kBajada;
  motor.Encaramate(borde, {105, 50, 40}, {92, 50, 0});
  Espera(motor);
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(92, 50));
}

TEST_F(Piernas, JumpsARailingFromTheSidesThatItAllows) {
  DatosValla datos;
  datos.posIni = {100, 0, 0}, datos.posFin = {100, 100, 0}, datos.altura = 25, datos.haciaIzquierda = false;
  Bicho& valla = Pon("FENCE");
  valla.datosTipo = &datos;
  for (const float detras : {0.f, -120.f}) {
    Terreno({Losa(0, 0, 100, 100), Losa(100, 0, 200, 100, detras)});
    MotorPeaton& motor = Peaton({70, 50}, 40);
    motor.SaltaValla(valla);
    const Recorrido r = Espera(motor);
    EXPECT_NEAR(std::ranges::max(r.puntos, {}, &Vector3::z).z, 25, 0.5);
    EXPECT_EQ(r.estados.contains(EP_CAIDA), detras < 0);
    EXPECT_TRUE(HaLlegado(motor, {121, 50}, 7));
    EXPECT_EQ(motor.Dueno()->GetPosicion().z, detras);
    motor.SaltaValla(valla);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  }
  valla.datosTipo = nullptr;
}

TEST_F(Piernas, ARunAtADoorGoesOnBehindIt) {
  DatosPuerta datos;
  datos.acceso = En(600, 600), datos.anguloAcceso = Grados(90);
  Bicho& puerta = Pon("DOOR");
  puerta.datosTipo = &datos;
  MotorPeaton& motor = Peaton({100, 100});
  motor.Dueno()->AsociaPuerta(puerta, kParaDerribar);
  motor.AndaAPunto({300, 100, 10}, kCorrer, MotorPeaton::kCorriendo);
  motor.DerribaPuerta();
  EXPECT_FALSE(Espera(motor).estados.contains(EP_FRENAR_AL_LLEGAR));
  EXPECT_TRUE(HaLlegado(motor, {600, 628}, 6.2f));
  EXPECT_FALSE(motor.DerribandoPuerta());
  puerta.datosTipo = nullptr;
}

// --- Being taken over ---

TEST_F(Piernas, ImmobilisedItIgnoresRequestsUntilItIsFreed) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.CambiaPosicionASaco(EstadoFisico::Agachado);
  motor.Inmoviliza();
  motor.AndaAPunto({200, 100, 10}, kAndar, 0);
  Espera(motor);
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_TENDIDO);
  EXPECT_TRUE(motor.EstaInmovilizado() && HaLlegado(motor, {100, 100}));

  motor.Libera();
  EXPECT_FALSE(motor.EstaInmovilizado());
  motor.CambiaPosicionASaco(EstadoFisico::Andando);
  EXPECT_EQ(motor.Dueno()->forma->altura, 40);
}

TEST_F(Piernas, ABlastOnlyPushesWhoSurvivesIt) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.AnotaExplosion({.radio = 5, .lugar = En(90, 100)});
  Ticks(60);
  EXPECT_NEAR(motor.Dueno()->GetPosicion().x, 103.1, 0.01);
  motor.AndaAPunto({200, 100, 10}, kAndar, 0);
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {200, 100}));
}

TEST_F(Piernas, ABlastThrowsTheDeadAwayAndDown) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.Dueno()->estado |= Bicho::kFueraDeJuego;
  motor.AnotaExplosion({.radio = 5, .lugar = En(90, 100)});
  Ticks(1);
  EXPECT_EQ(motor.NombreAnimacionActual(), "EXPLOSION_0");
  EXPECT_NEAR(motor.Dueno()->GetPosicion().x, 103.1, 0.01);
  Ticks(60);
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_TENDIDO);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho);  // or he would be dying for ever
  EXPECT_GT(motor.Dueno()->GetPosicion().x, 106);
}

TEST_F(Piernas, ABlastLeavesNobodyHalfOverALedgeOrInAWall) {
  for (const float detras : {0, 80, 160}) {
    Terreno({Losa(0, 0, 130, 200, 80), Losa(130, 0, 400, 200, detras)});
    MotorPeaton& motor = Peaton({100, 100});
    motor.Dueno()->estado |= Bicho::kFueraDeJuego;
    for (int i = 0; i < 3; ++i)
      motor.AnotaExplosion({.radio = 20 + 10.f * i, .lugar = En(90, 100)}), Ticks(1);
    Ticks(60);
    EXPECT_EQ(motor.GetEstadoPeaton(), EP_TENDIDO);
    EXPECT_EQ(motor.Dueno()->GetPosicion().x > 111, detras == 80);
  }
}

TEST_F(Piernas, GivesWayToItsOwnSideOnly) {
  Bicho& camion = *Peaton({90, 100}).Dueno();
  for (const Bando bando : {Bando::Aleman, Bando::Aliado}) {
    MotorPeaton& motor = Peaton({100, 100});
    motor.Dueno()->SetBando(Bando::Aliado);
    camion.SetBando(bando);
    for (int i = 0; i < 5; ++i) motor.AnotaContacto(camion), Ticks(1);
    Ticks(3);
    EXPECT_EQ(motor.Dueno()->GetPosicion().x > 107, bando == Bando::Aliado);
    EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);
  }
}

TEST_F(Piernas, StepsOutOfTheWayOfWhoWalksUpToIt) {
  for (const float alLado : {-3.f, 4.f}) {
    MotorPeaton &motor = Peaton({200, 500 + alLado}), &paseante = Peaton({150, 500});
    paseante.AndaAPunto({300, 500, 10}, kAndar, 0);
    float cerca = 100;
    for (; paseante.EnMarcha(); Ticks(1)) {
      const float lejos = Falta(motor, EnPlanta(paseante.Dueno()->GetPosicion()));
      if (lejos < 24) motor.AnotaContacto(*paseante.Dueno());
      cerca = std::min(cerca, lejos);
    }
    EXPECT_GT(cerca, 16) << alLado;
  }
}

// --- Definition and saved games ---

TEST_F(Piernas, AnUnknownAnimalFailsTheDefinition) {
  EXPECT_TRUE(Carga(".MOTOR ( MotorPeaton [ .ANIMALES_TORSIONABLES [ .TIPO MORSA ] ] )"));
  EXPECT_FALSE(Carga(".MOTOR ( MotorPeaton [ .ANIMALES_TORSIONABLES [ .TIPO morsa ] ] )"));
}

TEST_F(Piernas, SavedAndLoadedAtEveryTickItGoesTheSameWay) {
  Obstaculo({200, 100}, "Poligono [ .ALTURA 40 .VERTICES ( ( -30 -30 ) ( -30 30 ) ( 30 30 ) ( 30 -30 ) ) ]");
  MotorPeaton& testigo = Peaton({100, 100}, 170);
  Bicho& otro = *Peaton({100, 100}, 170).Dueno();
  for (MotorPeaton* motor : {&testigo, otro.motor->Peaton()})
    motor->VeAPunto({400, 100, 10}, kCorrer, MotorPeaton::kCorriendo);
  for (int i = 0; i < 100; ++i) {
    const auto guardado = Guardado(*otro.motor->Peaton());
    ASSERT_EQ(Restaura(otro, guardado), "");
    ASSERT_EQ(Guardado(*otro.motor->Peaton()), guardado);
    Ticks(1);
    ASSERT_EQ(otro.GetLugar(), testigo.Dueno()->GetLugar()) << i;
  }
  EXPECT_TRUE(HaLlegado(testigo, {400, 100}, 3));
}

TEST_F(Piernas, ADamagedRecordFailsOrLoadsButDoesNoHarm) {
  MotorPeaton& motor = Peaton({100, 100});
  Bicho& bicho = *motor.Dueno();
  motor.AndaAPunto({400, 100, 10}, kAndar, 0);
  const auto guardado = Guardado(motor);
  bool nombraEstado = false;
  for (size_t i = 0; i < guardado.size(); ++i) {
    for (const uint8_t valor : {50, 107, 255}) {  // on a ladder, and a state that nothing enters
      auto danado = guardado;
      danado[i] = valor;
      const std::string motivo = Restaura(bicho, danado);
      nombraEstado = nombraEstado || motivo.find("state 107,") != std::string::npos;
      bicho.PonPosicion(En(100, 100), 0);
      if (motivo.empty()) Ticks(2);
    }
  }
  EXPECT_TRUE(nombraEstado);
  EXPECT_EQ(Restaura(bicho, guardado), "");
}

}  // namespace
