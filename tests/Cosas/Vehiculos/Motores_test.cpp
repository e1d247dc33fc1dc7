#include "Cosas/Armas/ReceptorImpactos.h"
#include "Cosas/Vehiculos/ComporPista.h"
#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cuerpo/Animadores/ModeloPorNodos.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Motores/MotorRuedas.h"
#include "Medios/EngineGrafico/GEModelo3d.h"
#include "Mundo/EntornoMundo.h"
#include "Mundo/Suelo/Geometria.h"

class Vehiculos : public EntornoMundo {
 protected:
  // 40 long and 20 wide, facing along x.
  Bicho& Coche(std::string_view token, const std::string& motor, Punto2 p,
               const std::string& clase = "VEHICULO") {
    Bicho& bicho = Pon(token, ".MOTOR ( " + motor + " ) .TIPOCOLISION " + clase +
                                  " .VOLCOLISION ( Poligono [ .ALTURA 30 .VERTICES ( ( 20 10 ) ( 20 -10 ) ( "
                                  "-20 -10 ) ( -20 10 ) ) ] )");
    bicho.PonPosicion(En(p), 0);
    bicho.motor->IniciaEnMundo();
    mundo->RegistraBicho(bicho, CHOC | EJEC);
    bicho.motor->SetVelocidadGiroGrados(3);
    mundo->AplicaCambios();
    return bicho;
  }
  PosicionMundo En(Punto2 p) const { return {{p.x, p.y, 10}, patio->GetSector(0)}; }
  static void Corre(Bicho& bicho) {
    for (int i = 0; i < 600 && bicho.motor->GetEstado() == EstadoMotor::EnMarcha; ++i) mundo->Actualiza();
  }
};

TEST_F(Vehiculos, EachMotorGetsToAPointOrSaysThatItCant) {
  using enum EstadoMotor;
  const struct {
    const char* motor;
    Punto2 meta;
    EstadoMotor fin;
    float resta;  // how far from it it ends, at most
    bool atras = false;
  } kCasos[] = {
      {"MotorRuedas", {800, 500}, Hecho, 5},        {"MotorRuedas", {800, 750}, Hecho, 8},
      {"MotorRuedas", {200, 350}, Hecho, 12, true}, {"MotorRuedas", {530, 560}, Fallo, 100},
      {"MotorRuedas", {1200, 500}, Fallo, 230},     {"MotorOrugas", {530, 500}, Hecho, 30},
      {"MotorOrugas", {505, 600}, Hecho, 6},        {"MotorOrugas", {200, 300}, Hecho, 6, true},
      {"MotorOrugas", {500, 700}, Hecho, 6},
  };
  for (const auto& caso : kCasos) {
    SCOPED_TRACE(testing::Message() << caso.motor << " to " << caso.meta.x << " " << caso.meta.y);
    Bicho& coche = Coche("CAR", caso.motor + std::string(" [ ]"), {500, 500});
    coche.motor->IrConVelocidad(En(caso.meta), 5);
    EXPECT_EQ(coche.motor->GetFactorVelocidad() < 0, caso.atras);
    Corre(coche);
    EXPECT_EQ(coche.motor->GetEstado(), caso.fin);
    EXPECT_LE(LongitudCuadrada(EnPlanta(coche.GetPosicion()) - caso.meta), caso.resta * caso.resta);
    EXPECT_LE(coche.GetPosicion().x, 980);
    mundo->EliminaBicho(coche);
    mundo->Actualiza();
  }
}

TEST_F(Vehiculos, ATurnOnTheSpotEndsAtTheHeadingAsked) {
  for (const char* motor : {"MotorRuedas", "MotorOrugas", "MotorObjeto"}) {
    Bicho& coche = Coche(motor, motor + std::string(" [ ]"), {500, 500});
    coche.motor->SetVelocidadGiroGrados(12);
    coche.motor->GiraHaciaAngulo(mates::DeGrados(-100));
    Corre(coche);
    EXPECT_EQ(coche.motor->GetEstado(), EstadoMotor::Hecho) << motor;
    EXPECT_LE(geometria::Separacion(coche.GetAngulo(), mates::DeGrados(-100)), mates::DeGrados(2)) << motor;
    mundo->DesregistraBicho(coche, CHOC);
  }
}

TEST_F(Vehiculos, ATankPushesAWreckAlongWhichStillTakesNoOrders) {
  Bicho& tanque = Coche("TANK", "MotorOrugas [ ]", {200, 500}, "VEHICULO_PESADO");
  Bicho& coche = Coche("CAR", "MotorRuedas [ ]", {260, 500});
  coche.motor->Desactiva();
  tanque.motor->IrConVelocidad(En({400, 500}), 3);
  Corre(tanque);
  for (int i = 0; i < 40; ++i) mundo->Actualiza();
  EXPECT_EQ(tanque.motor->GetEstado(), EstadoMotor::Hecho);
  const Vector3 parado = coche.GetPosicion();
  EXPECT_GT(parado.x, 440);
  coche.motor->IrConVelocidad(En({900, 500}), 3);
  mundo->Actualiza();
  EXPECT_EQ(coche.GetPosicion(), parado);
}

TEST_F(Vehiculos, OneThatAPushHasStoppedDoesNotClaimToBeOnItsWay) {
  for (const char* motor : {"MotorRuedas", "MotorOrugas"}) {
    Bicho& coche = Coche(motor, motor + std::string(" [ ]"), {300, 500});
    coche.motor->IrConVelocidad(En({800, 500}), 2);
    coche.motor->RecibeEmpuje({nullptr, {}, {6, 0}});
    Corre(coche);
    EXPECT_EQ(coche.motor->GetEstado(), EstadoMotor::Fallo) << motor;
    mundo->DesregistraBicho(coche, CHOC);
  }
}

TEST_F(Vehiculos, ACarSkidsOnlyInThirdGear) {
  for (const uint32_t marcha : {Motor::kCorrer, Motor::kExtra}) {
    Bicho& coche = Coche("CAR" + std::to_string(marcha), "MotorRuedas [ ]", {100, 300});
    auto& motor = static_cast<MotorRuedas&>(*coche.motor);
    motor.ActivaControlDirecto({0, 3, 8, 8});
    bool derrapa = false;
    for (int i = 0; i < 35; ++i) {
      motor.AplicaControles(marcha | Motor::kAvanza | (i < 20 ? 0u : Motor::kIzquierda));
      motor.Actualiza();
      derrapa |= motor.Derrapando();
    }
    EXPECT_EQ(derrapa, marcha == Motor::kExtra);
    mundo->DesregistraBicho(coche, CHOC);
    mundo->AplicaCambios();
  }
}

TEST(GiroProgresivo, BrakesBeforeItTurnsBackAndNeverJumpsOverItsTarget) {
  GiroProgresivo giro;
  giro.Configura(0, 9, 3, 0.1f);
  giro.PonObjetivo(mates::DeGrados(120));
  for (int i = 0; i < 5; ++i) giro.Avanza();
  const Angulo antes = giro.GetAngulo();
  giro.PonObjetivo(mates::DeGrados(-41));
  giro.Avanza();
  EXPECT_GT(giro.GetAngulo(), antes);
  for (int i = 0; i < 30; ++i) giro.Avanza();
  EXPECT_TRUE(giro.Quieto());
  EXPECT_EQ(giro.GetAngulo(), mates::DeGrados(-41));
}

TEST_F(Vehiculos, AnEngineGlidesToItsPitchAndStopsEvenWithoutARateForThat) {
  GestorEstadosVehiculo motor;
  ASSERT_TRUE(
      motor.LeerDefinicion(Lee(R"([ .TIPO CAMION .FLAGS ( SONIDO ) .FLI_LOGICO VVEH .FLI_ST_ARRANCAR CAAR
      .FLI_ST_RALENTI CAPN .FLI_ST_MOVIENDOSE CAMO .FLI_ST_MOVIENDOSERAPIDO CAMO .FLI_ST_MOVIENDOSESRAPIDO CAMO
      .FLI_ST_APAGANDO CAPD .FREQ_MOV 0.9 .FREQ_FINAL_RAL_A_MOV 1.5 .VEL_RAL_A_MOV 0.2 ])")));
  motor.AsignaDueno(Pon("CAR"));
  const auto tras = [&](EstadoVehiculo pedido, int ticks) {
    motor.SetEstado(pedido);
    while (ticks-- > 0) motor.Actualiza();
    return motor.GetEstado();
  };
  EXPECT_EQ(tras(ST_ARRANCANDO, 40), ST_RALENTI);
  tras(ST_MOVIENDOSE, 2);
  EXPECT_FLOAT_EQ(motor.GetFrecuencia(), 1.4f);
  EXPECT_EQ(tras(ST_ARRANCANDO, 1), ST_MOVIENDOSE);
  EXPECT_FLOAT_EQ(motor.GetFrecuencia(), 0.9f);
  EXPECT_EQ(tras(ST_APAGANDO, 40), ST_INACTIVO);
  EXPECT_EQ(tras(ST_MOVIENDOSE, 40), ST_MOVIENDOSE);
  EXPECT_FLOAT_EQ(motor.GetFrecuencia(), 0.9f) << "it starts on the way, and then sounds as it drives";
}

TEST_F(Vehiculos, AHitIsSharedAmongPassengersAndSparesADriverItWouldKill) {
  struct Herible : Comportamiento {
    void ProcesarMensaje(CodigoMensaje, ParametroMensaje p) override {
      if (const Golpe* golpe = p.Como<const Golpe>())
        dueno->vida = golpe->impacto.VidaQueDeja(dueno->vida, 100);
    }
  };
  Bicho& camion = Pon("CAR", ".HABITACULO [ .TIPO SILLA .DATOS ( [ ] [ ] [ ] ) ]");
  camion.vida = 50;
  std::vector<Bicho*> dentro;
  for (const int vida : {15, 100, 100}) {
    Bicho& bicho = *dentro.emplace_back(&Pon("MAN" + std::to_string(dentro.size())));
    bicho.SetComportamiento(std::make_unique<Herible>());
    bicho.vida = vida;
    ASSERT_TRUE(camion.habitaculo->Entra(bicho, EstadoFisico::Andando));
  }
  const auto receptor = ReceptorImpactos::Crea("ENERGIA");
  receptor->LeerDefinicion(Lee("[ .BLINDAJE 20 .FLAGS ( REPARTE_IMPACTO ) ]"));
  receptor->AsignarDueno(camion);
  const auto golpea = [&](int cantidad) {
    Golpe golpe{Impacto(TipoImpacto::Pistola)};
    golpe.impacto.cantidad = cantidad;
    receptor->RecibirImpacto(golpe);
    return std::vector{camion.vida, dentro[0]->vida, dentro[1]->vida};
  };
  EXPECT_EQ(golpea(20), (std::vector{50, 15, 100}));
  EXPECT_EQ(golpea(50), (std::vector{20, 5, 90}));
  EXPECT_EQ(golpea(38), (std::vector{2, 5, 84}));
  EXPECT_EQ(golpea(23), (std::vector{-1, 0, 0}));
}

TEST_F(Vehiculos, ATrackRemembersACrossingFor75Ticks) {
  Bicho& pista =
      Pon("TRACK", R"(.COMPORTAMIENTO ( ComporPista [ .PUNTO_INICIAL ( 0 100 0 ) .PUNTO_FINAL ( 0 0 0 )
      .PUNTOS_DELANTE ( ( 50 50 20 YARD ) ( 60 50 20 NOWHERE ) ) ] ))");
  const auto& datos = *pista.Datos<PistaVehiculos>();
  EXPECT_EQ(datos.puntos[PistaVehiculos::kDelante].size(), 1u);
  Bicho& quien = Pon("CAR", ".BANDO ALIADO");
  pista.Mensaje(CodigoMensaje::ATROPELLADO, quien);
  for (int i = 0; i < 75; ++i) pista.Actualiza();
  EXPECT_TRUE(datos.BuscaPaso(quien));
  pista.Actualiza();
  EXPECT_FALSE(datos.BuscaPaso(quien));

  pista.Mensaje(CodigoMensaje::ATROPELLADO, quien);
  quien.SetAnguloMarcado(mates::DeGrados(180));  // towards the side that has no points
  pista.Mensaje(CodigoMensaje::ATROPELLADO, quien);
  EXPECT_FALSE(datos.BuscaPaso(quien));
}

TEST(ArticulacionVehiculo, ACarsBodyIgnoresItsParentAndATanksFollowsIt) {
  using Papel = ArticulacionVehiculo::Papel;
  ArticulacionVehiculo a;
  a.nodos = {{Papel::CarroceriaCoche}, {Papel::Carroceria}, {Papel::RuedaDirectriz}, {Papel::RuedaCoche}};
  a.entradas.direccion = 0.3f;
  EXPECT_TRUE(a.QuiereParte(2));
  EXPECT_FALSE(a.QuiereParte(3) || a.QuiereParte(0));

  a.entradas.cabeceo = 0.2f;
  PoseParte padre, coche, tanque;
  padre.rotacion = Cuaternion::DeEje({0, 0, 1}, 1);
  const ParteMalla malla;
  a.ColocaParte(0, coche, &padre, malla, &malla);
  a.ColocaParte(1, tanque, &padre, malla, &malla);
  EXPECT_NEAR(coche.rotacion.z, 0, 1e-6);
  EXPECT_NEAR(coche.rotacion.y, std::sin(0.1), 1e-6);
  EXPECT_GT(tanque.rotacion.z, 0.4f);
}
