#include <random>

#include "Cuerpo/Motores/PathTool.h"
#include "Cuerpo/Peaton/EntornoPeaton.h"

namespace {

using Marcha = EntornoPeaton;
constexpr uint32_t kCorre = MotorPeaton::kCorriendo;

TEST_F(Marcha, WalksToItsPointAndStandsThere) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.AndaAPunto({200, 100, 10}, kAndar, 0);
  EXPECT_TRUE(motor.EnMarcha());
  const Recorrido r = Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {200, 100}));
  EXPECT_EQ(r.ticks, 50);
  EXPECT_EQ(Estado(*motor.Dueno()), "ANDAR") << "the gait waits a tick for the next point";
  Ticks(2);
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);
  EXPECT_EQ(Estado(*motor.Dueno()), "QUIETO_DE_PIE");
}

TEST_F(Marcha, ArrivesFromEveryHeadingAtEveryPace) {
  MotorPeaton& motor = Peaton({500, 500});
  for (const auto anda : {&MotorPeaton::AndaAPunto, &MotorPeaton::VeAPunto})
    for (const uint32_t opciones :
         {0u, kCorre, kCorre | MotorPeaton::kSinFrenada, kCorre | MotorPeaton::kGiraAntes})
      for (const float lejos : {5.f, 12.f, 40.f, 150.f})
        for (uint32_t grados = 0; grados < 360; grados += 45) {
          motor.TransfiereA(En(500, 500), 0, false);
          const Punto2 meta = Punto2{500, 500} + VectorDe(Grados(grados)) * lejos;
          (motor.*anda)(AAltura(meta, 10), opciones ? kCorrer : kAndar, opciones);
          Espera(motor);
          EXPECT_TRUE(HaLlegado(motor, meta, opciones ? kCorrer : kAndar))
              << opciones << " " << lejos << " " << grados;
        }
}

TEST_F(Marcha, AWalkerTurnsFirstAndARunnerOnlyWhenTold) {
  const std::pair<uint32_t, EstadoPeaton> casos[] = {
      {0, EP_GIRAR_ANTES_DE_ANDAR},
      {kCorre, EP_ANDAR_A_PUNTO},
      {kCorre | MotorPeaton::kGiraAntes, EP_GIRAR_ANTES_DE_ANDAR}};
  for (const auto& [opciones, estado] : casos) {
    MotorPeaton& motor = Peaton({500, 500});
    motor.AndaAPunto({400, 500, 10}, kAndar, opciones);
    EXPECT_EQ(motor.GetEstadoPeaton(), estado) << opciones;
  }
}

TEST_F(Marcha, ARunnerSlidesToItsPointAlsoAlongAnAxis) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.AndaAPunto({400, 100, 10}, kCorrer, kCorre);
  const Recorrido r = Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {400, 100}, 2));
  EXPECT_TRUE(r.animaciones.contains("CORRER") && r.animaciones.contains("CORRER_FRENADA"));

  motor.AndaAPunto({900, 100, 10}, kCorrer, kCorre);
  Ticks(20);
  const float x = motor.Dueno()->GetPosicion().x;
  motor.Detente();
  EXPECT_EQ(Espera(motor).ticks, 21);
  EXPECT_TRUE(HaLlegado(motor, {x + 55, 100}));
}

TEST_F(Marcha, ASlopeShortensTheStep) {
  Terreno({{.puntos = {{0, 0}, {300, 0}, {300, 100}, {0, 100}}, .opciones = Sector::kTransitable, .a = 1}});
  MotorPeaton& motor = Peaton({10, 50});
  motor.AndaAPunto({200, 50, 200}, kAndar, 0);
  Ticks(30);
  EXPECT_NEAR(motor.GetVelocidad(), kAndar * 0.707, 0.01);
  EXPECT_FLOAT_EQ(motor.Dueno()->GetPosicion().z, motor.Dueno()->GetPosicion().x);
}

TEST_F(Marcha, ALegEndsInTheNextSector) {
  Terreno({Losa(0, 0, 100, 100), Losa(100, 0, 200, 100, 8)});
  MotorPeaton& motor = Peaton({20, 20});
  BordeSector& borde = *En(20, 20).sector->BordeHacia(*En(150, 50).sector);
  for (const bool rodea : {false, true})
    for (const float paso : {kAndar, kCorrer})
      for (const Punto2 desde : {Punto2{20, 20}, {99, 50}, {90, 1}, {97, 95}})
        for (const float y : {0.2f, 50.f, 99.8f}) {
          motor.TransfiereA(En(desde.x, desde.y), Grados(120), false);
          const uint32_t opciones = paso == kCorrer ? kCorre : 0;
          rodea ? motor.VePorRuta({100, y, 0}, borde, paso, nullptr, opciones, -1)
                : motor.AndaPorRuta({100, y, 0}, borde, paso, nullptr, opciones);
          Espera(motor);
          SCOPED_TRACE(testing::Message() << rodea << " " << paso << " " << desde.x << " " << y);
          EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho);
          EXPECT_EQ(motor.Dueno()->GetLugar(),
                    En(motor.Dueno()->GetPosicion().x, motor.Dueno()->GetPosicion().y));
          EXPECT_EQ(motor.Dueno()->GetSector(), borde.vecino);
        }
  motor.AndaPorRuta({100, 50, 0}, borde, kAndar, nullptr, 0);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo) << "the leg starts in another sector";
}

TEST_F(Marcha, AWalkAlongASlantingEdgeEndsOnItOrAtItsCorner) {
  Terreno({{.puntos = {{0, 0}, {300, 0}, {300, 60}}},
           {.puntos = {{0, 0}, {300, 60}, {0, 60}}},
           Losa(300, 0, 400, 60)});
  MotorPeaton& motor = Peaton({150, 10});
  BordeSector& salida = *En(290, 10).sector->BordeHacia(*En(350, 10).sector);
  for (const float x : {30.f, 70.f, 110.f, 150.f, 210.f}) {
    motor.TransfiereA({{x, x / 5, 0}, salida.sector}, 0, false);
    motor.AndaAPunto({x + 60, x / 5 + 12, 0}, kAndar, 0);
    Espera(motor);
    EXPECT_TRUE(HaLlegado(motor, {x + 60, x / 5 + 12})) << x;
    motor.TransfiereA({{x, x / 5, 0}, salida.sector}, 0, false);
    motor.AndaPorRuta({300, 60, 0}, salida, kAndar, nullptr, 0);
    Espera(motor);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho) << x;
  }
  for (const float y : {1.f, 10.f, 13.f}) {
    motor.TransfiereA({{190, y, 0}, salida.sector}, 0, false);
    motor.AndaPorRuta({300, 60, 0}, salida, kCorrer, nullptr, kCorre);
    Espera(motor);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho) << "a whole step leads past the corner, from " << y;
  }
}

TEST_F(Marcha, GroundThatItMayNotEnterFailsTheMoveWhereItStands) {
  auto agua = Losa(100, 0, 200, 100);
  agua.suelo = TipoSuelo::Agua;
  Terreno({Losa(0, 0, 100, 100), agua});
  MotorPeaton& motor = Peaton({50, 50});
  Sector* seco = En(50, 50).sector;
  for (const bool porRuta : {false, true}) {
    motor.TransfiereA(En(50, 50), 0, false);
    porRuta
        ? motor.AndaPorRuta({100, 50, 0}, *seco->BordeHacia(*En(150, 50).sector), kCorrer, nullptr, kCorre)
        : motor.AndaAPunto({150, 50, 0}, kAndar, 0);
    Espera(motor);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo) << porRuta;
    EXPECT_TRUE(seco->ContienePunto(EnPlanta(motor.Dueno()->GetPosicion())));
  }
  ani = "PROTA.ANI";
  MotorPeaton& tropezado = Peaton({97, 50});
  tropezado.TropiezaConCable();
  EXPECT_GT(Espera(tropezado).ticks, 5);
  EXPECT_EQ(tropezado.Dueno()->GetSector(), seco);
}

TEST_F(Marcha, APointBeyondItsSectorFailsTheMoveAtTheEdge) {
  Terreno({Losa(0, 0, 100, 100), Losa(100, 0, 200, 100)});
  for (const auto anda : {&MotorPeaton::AndaAPunto, &MotorPeaton::VeAPunto})
    for (const float x : {150.f, -50.f}) {
      MotorPeaton& motor = Peaton({50, 50});
      (motor.*anda)({x, 60, 0}, kAndar, 0);
      Espera(motor);
      EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo) << x;
    }
}

TEST_F(Marcha, GoesAroundObstacles) {
  const Bicho& caja = Obstaculo(
      {300, 500}, "Poligono [ .ALTURA 40 .VERTICES ( ( -30 -30 ) ( -30 30 ) ( 30 30 ) ( 30 -30 ) ) ]");
  const Bicho& barril = Obstaculo({700, 500}, "Cilindro [ .RADIO 20 .ALTURA 40 ]");
  MotorPeaton& motor = Peaton({100, 100});
  for (const Bicho* cosa : {&caja, &barril})
    for (const float paso : {kAndar, kCorrer})
      for (uint32_t grados = 0; grados < 360; grados += 25) {
        SCOPED_TRACE(testing::Message() << cosa->token.c_str() << " " << paso << " " << grados);
        const Punto2 centro = EnPlanta(cosa->GetPosicion()), radio = VectorDe(Grados(grados)) * 70;
        motor.TransfiereA(En((centro - radio).x, (centro - radio).y), Grados(grados), false);
        motor.VeAPunto(AAltura(centro + radio, 10), paso, paso == kCorrer ? kCorre : 0);
        for (const Vector3& p : Espera(motor).puntos)
          ASSERT_FALSE(PuntoDentroDeForma(EnPlanta(p), *cosa->forma, {cosa->GetPosicion(), 0}));
        EXPECT_TRUE(HaLlegado(motor, centro + radio, paso));
      }
  motor.VeAPunto(caja.GetPosicion(), kAndar, 0);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
}

TEST_F(Marcha, StepsAroundWhoStandsInTheWayIfTheGameSaysSo) {
  Peaton({200, 101});
  for (const bool esquiva : {false, true}) {
    parametros.esquivarPeatones = esquiva;
    MotorPeaton& motor = Peaton({100, 100});
    motor.AndaAPunto({300, 100, 10}, kAndar, 0);
    float cerca = 100;
    for (const Vector3& p : Espera(motor).puntos)
      cerca = std::min(cerca, Longitud(EnPlanta(p) - Punto2{200, 101}));
    EXPECT_EQ(cerca > 16, esquiva) << cerca;
    EXPECT_TRUE(HaLlegado(motor, {300, 100}));
  }
}

// Whole routes, at random, with everybody in everybody's way.
TEST_F(Marcha, ACrowdFindsItsWayAmongPillars) {
  std::vector<EscritorSEC::Suelo> suelos;
  for (float x = 0; x < 500; x += 100)
    for (float y = 0; y < 500; y += 100)
      suelos.push_back(
          Losa(x, y, x + 100, y + 100, std::fmod(x, 200.f) > 0 && std::fmod(y, 200.f) > 0 ? 80 : 0));
  Terreno(suelos);
  parametros.esquivarPeatones = true;
  std::minstd_rand azar;
  const auto sitio = [&] {
    for (;;) {
      const auto x = static_cast<float>(azar() % 499), y = static_cast<float>(azar() % 499);
      if (const PosicionMundo lugar = En(x + 0.5f, y + 0.5f); lugar.punto.z == 0) return lugar;
    }
  };
  std::array<PathTool, 12> caminos;
  for (PathTool& camino : caminos) camino.AsignaBicho(*Peaton(EnPlanta(sitio().punto)).Dueno());
  for (PathTool& camino : caminos) mundo->RegistraBicho(*camino.GetBicho(), CHOC);

  for (int ronda = 0; ronda < 20; ++ronda) {
    std::vector<PosicionMundo> metas;
    std::vector<float> margenes;
    for (PathTool& camino : caminos) {
      const bool corre = azar() % 2, sinFrenada = azar() % 2;
      // A slide that starts in a bend goes straight on.
      margenes.push_back(!corre ? 2 * kAndar : sinFrenada ? 2 * kCorrer : 55);
      metas.push_back(sitio());
      ASSERT_TRUE(camino.BuscaCamino(
          metas.back(), {.velocidad = corre ? kCorrer : kAndar, .corre = corre, .opcionMotor = sinFrenada}));
    }
    const auto sigue = [](const PathTool& camino) { return camino.GetEstado() == EstadoCamino::Siguiendo; };
    for (int tick = 0; tick < 800 && std::ranges::any_of(caminos, sigue); ++tick) {
      std::vector<Vector3> antes;
      for (PathTool& camino : caminos) antes.push_back(camino.GetBicho()->GetPosicion());
      Ticks(1);
      for (size_t i = 0; i < caminos.size(); ++i) {
        const bool seguia = sigue(caminos[i]);
        caminos[i].Actualiza();
        if (seguia && !sigue(caminos[i])) {  // later it may be giving way
          EXPECT_LE(Falta(*caminos[i].GetBicho()->motor->Peaton(), EnPlanta(metas[i].punto)), margenes[i]);
        }
        EXPECT_LT(LongitudCuadrada(caminos[i].GetBicho()->GetPosicion() - antes[i]), Cuadrado(2 * kCorrer))
            << "a leap";
      }
    }
    for (const PathTool& camino : caminos) EXPECT_EQ(camino.GetEstado(), EstadoCamino::Llegado) << ronda;
  }
}

TEST_F(Marcha, TurnsOnTheSpotAtEitherRate) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.Gira(Grados(180), false);
  EXPECT_EQ(Espera(motor).ticks, 12);
  motor.Gira(Grados(90), true);
  EXPECT_EQ(Espera(motor).ticks, 23);
  EXPECT_EQ(motor.Dueno()->GetAngulo(), Grados(90));
  EXPECT_TRUE(HaLlegado(motor, {100, 100}, 0));
}

TEST_F(Marcha, WalksOnAfterASidestepAndAfterAPause) {
  MotorPeaton& motor = Peaton({100, 100});
  motor.AndaDeLado({100, 120, 10}, 1);
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {100, 120}, 1.1f));
  EXPECT_EQ(motor.Dueno()->GetAngulo(), 0u);

  motor.AndaAPunto({200, 120, 10}, kAndar, 0);
  Ticks(5);
  motor.Pausa();
  const float falta = Falta(motor, {200, 120});
  Ticks(5);
  EXPECT_EQ(Falta(motor, {200, 120}), falta);
  motor.Reanuda();
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {200, 120}));
}

TEST_F(Marcha, SteeredItSlidesAlongWallsAndStopsWhenLetGo) {
  MotorPeaton& motor = Peaton({100, 30}, -45);
  const auto gobierna = [&](int ticks, Angulo rumbo, bool corre) {
    while (ticks--) motor.AndaConControl(rumbo, corre ? kCorrer : kAndar, corre), Ticks(1);
    return motor.Dueno()->GetPosicion();
  };
  const Vector3 enLaPared = gobierna(60, -Grados(45), false);
  EXPECT_LT(enLaPared.y, 1);
  EXPECT_GT(enLaPared.x, 170);
  Ticks(3);
  EXPECT_EQ(motor.Dueno()->GetPosicion(), enLaPared);
  EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);

  gobierna(10, Grados(90), false);
  Ticks(3);
  for (const int ticks : {2, 20}) {
    const Vector3 suelto = gobierna(ticks, Grados(90), true);
    Ticks(30);
    EXPECT_GE(motor.Dueno()->GetPosicion().y, suelto.y + (ticks == 20 ? 90 : 0));
    EXPECT_EQ(motor.GetEstadoPeaton(), EP_REPOSO);
  }
}

}  // namespace
