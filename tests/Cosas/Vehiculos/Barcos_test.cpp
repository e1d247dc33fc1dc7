#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Vehiculos/ComporCanionEstatico.h"
#include "Cosas/Vehiculos/GestorAnimTanque.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Motores/MotorLanchaMotora.h"
#include "Mundo/EntornoMundo.h"

// The yard is under water unless a test drains it.
class Barcos : public EntornoMundo {
 protected:
  static inline const std::string kEngine =
      "[ .TIPO CANION_ESTATICO .FLI_LOGICO VVEH .FLI_ST_EXTRA_GIRATORRETA TORR .FLI_ST_EXTRA_INCLINACANION "
      "CAIN ]";

  static inline const std::string kHull =
      " [ ] ) .TIPOCOLISION VEHICULO .VOLCOLISION ( Poligono [ .ALTURA 24 .VERTICES ( ( 50 10 ) ( 50 -10 ) "
      "( -40 -20 ) ( -40 20 ) ) ] )";

  Barcos() { patio->GetSector(0)->suelo = TipoSuelo::Agua; }
  void Seca() { patio->GetSector(0)->suelo = TipoSuelo::Tierra; }

  PosicionMundo En(Punto2 p) const { return {{p.x, p.y, 10}, patio->GetSector(0)}; }
  Bicho& Cosa(std::string_view token, const std::string& claves, Punto2 p = {500, 500}) {
    Bicho& bicho = Pon(token, claves + " .LISTAS ( CHOC EJEC )");
    bicho.PonPosicion(En(p), 0);
    bicho.IniciaEnMundo();
    mundo->RegistraBicho(bicho, CHOC | EJEC);
    mundo->AplicaCambios();
    return bicho;
  }
  Bicho& Vehiculo(const std::string& clase, const std::string& motor, const std::string& claves = "",
                  const std::string& animaciones = "") {
    return Cosa(
        clase,
        (motor.empty() ? "" : ".MOTOR ( " + motor + " [ ] )") +
            " .VOLCOLISION ( Cilindro [ .RADIO 20 .ALTURA 70 ] ) .TIPOCOLISION VEHICULO .VIDA 10"
            " .HABITACULO [ .TIPO CANION_ESTATICO .DATOS ( [ .FLAGS ( COND ) ] ) ] .COMPORTAMIENTO ( " +
            clase + " [ .VEL [ .NORMAL 3 ] .TIPO_RECEPCION_IMPACTO ENERGIA .GESTOR_ESTADOS " + kEngine +
            " .GESTOR_PASAJEROS [ .TIPO CAMION ] .GESTOR_ANIMACIONES [ " + animaciones + " ] " + claves +
            " ] )");
  }
  static void Ticks(int n) {
    while (n-- > 0) mundo->Actualiza();
  }
  template <class F>
  static bool Hasta(const F& hecho) {
    for (int i = 0; i < 500 && !hecho(); ++i) mundo->Actualiza();
    return hecho();
  }
};

TEST_F(Barcos, EachMotorGetsNearItsPointAndDriftsToAHalt) {
  using enum MotorVehiculo::Modo;
  const struct {
    const char* motor;
    Punto2 meta;
    MotorVehiculo::Modo primero;
    float resta;
    bool dePopa = false;
  } kCasos[] = {
      {"MotorZodiac", {501, 500}, Llegado, 1},        {"MotorZodiac", {700, 640}, Virando, 20},
      {"MotorZodiac", {300, 450}, Virando, 20, true}, {"MotorLanchaMotora", {535, 500}, Llegado, 35},
      {"MotorLanchaMotora", {800, 505}, Recto, 40},   {"MotorLanchaMotora", {517, 598}, Encarando, 40},
      {"MotorLanchaMotora", {750, 250}, Virando, 40}, {"MotorLanchaMotora", {200, 400}, Virando, 40, true},
  };
  for (const auto& caso : kCasos) {
    SCOPED_TRACE(testing::Message() << caso.motor << " to " << caso.meta.x << " " << caso.meta.y);
    Bicho& barca = Cosa("BOAT", ".MOTOR ( " + std::string(caso.motor) + " [ ] )");
    auto& motor = dynamic_cast<MotorVehiculo&>(*barca.motor);
    motor.IrConVelocidad(En(caso.meta), 9);
    EXPECT_EQ(motor.GetModo(), caso.primero);
    EXPECT_LE(std::abs(motor.GetFactorVelocidad()), motor.GetVelocidadMaxima());
    ASSERT_TRUE(Hasta([&] { return motor.GetEstado() == EstadoMotor::Hecho; }));
    if (caso.primero != Llegado) {
      EXPECT_EQ(motor.GetModo(), Rodando);
      EXPECT_EQ(ProductoEscalar(motor.GetVectorVelocidad(), geometria::Direccion(barca.GetAngulo())) < 0,
                caso.dePopa);
      EXPECT_TRUE(Hasta([&] { return motor.GetModo() == Parado; }));
    }
    EXPECT_LE(LongitudCuadrada(EnPlanta(barca.GetPosicion()) - caso.meta), caso.resta * caso.resta);
    mundo->EliminaBicho(barca);
    Ticks(1);
  }
}

TEST_F(Barcos, ABoatIsntPushedOffItsCourseByOneThatItPushes) {
  for (const int rumbo : {20, 60, 120, 160, -20, -60, -120, -160}) {
    SCOPED_TRACE(rumbo);
    Bicho& lancha = Cosa("BOAT", ".MOTOR ( MotorLanchaMotora" + kHull);
    Bicho& otra = Cosa("RAFT", ".MOTOR ( MotorZodiac" + kHull);
    otra.PonPosicion(En({610, 530}), mates::DeGrados(rumbo));
    lancha.motor->IrConVelocidad(En({900, 505}), 4);
    EXPECT_TRUE(Hasta([&] { return lancha.GetPosicion().x > 850; })) << lancha.GetPosicion().x;
    for (Bicho* barca : {&lancha, &otra}) mundo->EliminaBicho(*barca);
    Ticks(1);
  }
}

TEST_F(Barcos, ADinghyGetsAwayFromOneThatItTouches) {
  Bicho& bote = Cosa("BOAT", ".MOTOR ( MotorZodiac" + kHull);
  Cosa("RAFT", ".MOTOR ( MotorZodiac" + kHull).PonPosicion(En({500, 539}), mates::DeGrados(90));
  bote.motor->IrConVelocidad(En({800, 505}), 4);
  EXPECT_TRUE(Hasta([&] { return bote.GetPosicion().x > 750; }));
}

TEST_F(Barcos, ADinghyTurnsOnTheSpotAndFailsOnLand) {
  Motor& motor = *Cosa("BOAT", ".MOTOR ( MotorZodiac [ ] )").motor;
  motor.GiraHaciaAngulo(mates::DeGrados(100));
  ASSERT_TRUE(Hasta([&] { return motor.GetEstado() == EstadoMotor::Hecho; }));
  EXPECT_NEAR(EnGrados(motor.Dueno()->GetAngulo()), 100, 2);
  Seca();
  motor.IrConVelocidad(En({500, 700}), 3);
  Ticks(2);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
}

TEST_F(Barcos, ABuoyHoldsAMotorBoatBackButNeverForGood) {
  Bicho& lancha = Vehiculo("ComporLanchaMotora", "MotorLanchaMotora", "", ".TIPO LANCHA_MOTORA");
  auto& motor = dynamic_cast<MotorLanchaMotora&>(*lancha.motor);
  Bicho& boya = Cosa("BUOY", "");
  boya.tipo = TipoBicho::BOYA;
  for (const auto& [donde, soltura] : {std::pair<Punto2, float>{{530, 500}, 0.55f}, {{500, 530}, 0.01f}}) {
    boya.PonPosicion(En(donde), 0);
    lancha.Mensaje(CodigoMensaje::ATROPELLADO, boya);
    EXPECT_NEAR(motor.GetSoltura(), soltura, 0.001);
    EXPECT_TRUE(Hasta([&] { return motor.GetSoltura() == 1; }));
  }
}

TEST_F(Barcos, APatrolBoatFiresOnlyIfItLiesStillAndThenSinks) {
  EscritorSEC::Suelo agua = Losa(0, 0, 1000, 1000, 10), puente = Losa(400, 700, 600, 900, 80);
  agua.suelo = TipoSuelo::Agua;
  agua.opciones |= Sector::kCubierto;
  puente.opciones |= Sector::kDoble;
  patio = &mundo->AnadeEscenario(HazEscenario("HARBOUR", {agua, puente}));  // its victim is under a bridge
  Bicho& buque = Vehiculo("ComporPatrullera", "MotorLanchaMotora", ".TORRETA [ .GIROVEL 5 .GIROACEL 1 ]",
                          ".RAFAGA_AMETRALLADORA_LONG_ARCO_DISPARO 40 .RAFAGA_AMETRALLADORA_VEL_GIRO 0.5");
  Bicho& victima = Cosa("MAN",
                        ".BANDO ALEMAN .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .MOTOR ( "
                        "MotorPeaton [ ] ) .COMPORTAMIENTO ( ComporUsuario [ ] )",
                        {500, 800});
  const auto& descriptor = *buque.Datos<DescriptorVehiculo>();
  for (const bool quieto : {false, true}) {
    buque.Mensaje(CodigoMensaje::VEHICULO_DISPARA_POSICION, victima.GetLugar());
    if (!quieto) buque.PonPosicion(En({499, 500}), 0);
    EXPECT_TRUE(descriptor.apuntando);
    ASSERT_TRUE(Hasta([&] { return !descriptor.apuntando; }));
    EXPECT_EQ(victima.vida < victima.vidaMaxima, quieto);
  }
  EnviaImpacto(buque, {Impacto(TipoImpacto::Ametralladora)});
  EXPECT_TRUE(Hasta([&] { return buque.categorias == 0; }));
  EXPECT_FALSE(buque.EsVisible());
}

TEST_F(Barcos, AGunKeepsToItsArc) {
  Bicho& canon =
      Vehiculo("ComporCanionEstatico", "",
               ".GIROVEL 5 .GIROACEL 5 .LIMITE_ANGULAR 1 .LIMITE_DERECHO -130 .LIMITE_IZQUIERDO 120");
  for (const auto& [pedido, final] : {std::pair(170, 120), std::pair(-120, -120), std::pair(-170, -130)}) {
    canon.Mensaje(CodigoMensaje::ARMA_ESTATICA_GIRAR, mates::DeGrados(pedido));
    for (int i = 0; i < 60; ++i) {
      Ticks(1);
      ASSERT_LT(std::abs(EnGrados(canon.GetAngulo())), 131);
    }
    EXPECT_NEAR(EnGrados(canon.GetAngulo()), final, 1);
  }
}

TEST_F(Barcos, ATanksTurretAimsFromItsPivotWhicheverWayTheTankFaces) {
  Seca();
  Bicho& tanque = Vehiculo("ComporTanque", "MotorOrugas",
                           ".TORRETA [ .GIROVEL 9 .GIROACEL 9 .CANIONVEL 9 .CANIONACEL 9 .XYZ ( 50 0 0 ) ]",
                           ".TIPO TANQUE_97");
  Bicho& artillero = Cosa("MAN", ".BANDO ALEMAN .USAHAB [ ] .PUEDE_CONDUCIR ( CANON )");
  ASSERT_TRUE(artillero.usaHabitaculo->EntrarEn(tanque, true));
  tanque.PonPosicion(En({500, 500}), mates::DeGrados(180));
  const PosicionMundo blanco = En({450, 800});
  tanque.Mensaje(CodigoMensaje::VEHICULO_DISPARA_POSICION, blanco);
  const auto& descriptor = *tanque.Datos<DescriptorVehiculo>();
  EXPECT_TRUE(descriptor.apuntando);
  ASSERT_TRUE(Hasta([&] { return !descriptor.apuntando; }));
  EXPECT_NEAR(EnGrados(tanque.GetAngulo() + descriptor.torreta->GetAngulo()), 90, 1);
}

TEST_F(Barcos, AShellLandsHoweverLongItFliesAndWhoeverHasLeftTheGun) {
  Seca();
  Bicho& arma = Vehiculo("ComporCanionEstatico", "");
  GestorEstadosVehiculo motor;
  const GiroProgresivo torreta, tubo;
  const TipoVehiculo pesado = TipoVehiculo::CanionEstatico;
  GestorAnimTanque tanque(torreta, tubo);
  GestorAnimCanionEstatico canon(torreta, pesado);
  const auto dispara = [&](auto& gestor, const auto& enVuelo) {
    ASSERT_TRUE(gestor.LeerDefinicion(Lee("[ .TIPO TANQUE_97 .EXPL_VEL_BALA 10 .T_ETAPA2_DISPARO 5 ]")));
    gestor.PonDueno(&arma, motor);
    gestor.Dispara(En({800, 500}));
    for (int i = 0; i < 25; ++i) gestor.Actualiza(0);
    EXPECT_TRUE(mundo->Armas().explosiones.empty());
    enVuelo();
    for (int i = 0; i < 10; ++i) gestor.Actualiza(0);
    EXPECT_EQ(mundo->Armas().explosiones.size(), 1u);
    EXPECT_TRUE(gestor.EstaEnReposo());
    mundo->Armas().explosiones.clear();
  };
  dispara(tanque, [] {});
  dispara(canon, [&] { canon.ParaDisparo(); });
}

TEST_F(Barcos, AnElephantIsLowerInTheWaterAndGetsItsHeightBack) {
  Bicho& elefante = Vehiculo("ComporElefante", "MotorRuedas", "", ".TIPO ELEFANTE");
  for (const auto& [estado, altura] :
       {std::pair(EstadoFisico::Nadando, 40), std::pair(EstadoFisico::Andando, 70)}) {
    elefante.estadoFisico = estado;
    Ticks(3);
    EXPECT_EQ(elefante.forma->altura, altura);
  }
}

TEST_F(Barcos, AnElephantStopsWhenItsRiderIsKilled) {
  Seca();
  Bicho& elefante = Vehiculo("ComporElefante", "MotorRuedas", "", ".TIPO ELEFANTE");
  Bicho& jinete = Cosa("MAN",
                       ".BANDO ALIADO .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .MOTOR ( MotorPeaton "
                       "[ ] ) .USAHAB [ ] .PUEDE_CONDUCIR ( CANON ) .COMPORTAMIENTO ( ComporUsuario [ ] )");
  ASSERT_TRUE(jinete.usaHabitaculo->EntrarEn(elefante, true));
  Ticks(2);
  const DestinoVehiculo lejos{En({900, 500})};
  elefante.Mensaje(CodigoMensaje::CONDUCE_A_PUNTO, lejos);
  ASSERT_TRUE(Hasta([&] { return elefante.GetPosicion().x > 550; }));
  EnviaImpacto(jinete, {Impacto(TipoImpacto::Mortal)});
  Ticks(100);
  EXPECT_LT(elefante.GetPosicion().x, 600);
}
