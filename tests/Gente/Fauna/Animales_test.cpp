#include <gmock/gmock.h>

#include "Cuerpo/Motores/MotorPuntos.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Gente/Fauna/ComporBancoPeces.h"
#include "Gente/Fauna/ComporCanelo.h"
#include "Gente/Fauna/ComporCocodrilo.h"
#include "Gente/Fauna/ComporDoberman.h"
#include "Gente/Fauna/ComporMorsa.h"
#include "Gente/Fauna/ComporNino.h"
#include "Gente/Fauna/ComporPajaro.h"
#include "Gente/Fauna/ComporPinguino.h"
#include "Gente/Fauna/ComporTiburon.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Oido.h"

using testing::Contains;
using testing::ElementsAre;

// Beside the yard lies the sea, 1000 by 500, in two sectors that meet at x = 500.
class Animales : public EntornoPersonaje {
 protected:
  static constexpr const char* kSentidos = ".VISTA ( VistaTriangular [ ] ) .OIDO ( Oido [ ] ) ";

  void ConMar() {
    EscritorSEC mar("YARD");
    for (EscritorSEC::Suelo agua : {Losa(0, 0, 500, 500), Losa(500, 0, 1000, 500)}) {
      agua.suelo = TipoSuelo::Submarino;
      mar.Anade(agua);
    }
    Pon("DATA/MISIONES/YARD/YARD.SEC", mar.Bytes());
  }
  static std::string Animal(const std::string& clase, int x, int y, const std::string& claves = "") {
    return Peaton("IT", x, y, kSentidos + (".COMPORTAMIENTO ( " + clase + " [ " + claves + " ] )"));
  }
  static std::string Escala(int x, int y, int z) {
    return "( IR_A_PUNTO [ .ESC YARD .XYZ ( " + std::to_string(x) + " " + std::to_string(y) + " " +
           std::to_string(z) + " ) ] ) ";
  }
  bool ConRuta(const std::string& bichos, const std::string& escalas) {
    return Arranca(".BICHOS ( " + bichos +
                   " ) .INTENDENCIA [ .BANCORUTAS [ .RUTAS ( [ .NOMBRE R .TIPO LOOP .ESCALAS ( " + escalas +
                   " ) ] ) ] ]");
  }
  // It and BREVANE dive, high above the bottom.
  bool Bucean(const std::string& clase) {
    ConMar();
    Pon(kFichero,
        "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC .ZSUPERFICIE 160 ] ) .BICHOS ( " +
            Animal(clase, 200, 250) + Personaje("BREVANE", 320, 250) + " ) ] ]");
    if (!Partida::Arranca({"YARD", "YARD"})) return false;
    for (const char* token : {"IT", "BREVANE"})
      PeatonDe(Quien(token))->Buceo().Sumerge(Quien(token).GetPosicion() + Vector3{0, 0, 140}, 0, 0);
    return true;
  }
  static Buzon& PonIntruso(std::string_view token) {
    Quien(token).marcas |= kMarcaIntruso;
    return PonBuzon(token);
  }
  template <class C>
  static typename C::Estado EstadoDe() {
    return dynamic_cast<C&>(*Quien("IT").GetComportamiento()).GetEstado();
  }
  template <class C>
  static int HastaEstado(typename C::Estado estado) {
    return Hasta([&] { return EstadoDe<C>() == estado; });
  }
  static void Dispara(const char* quien, TipoRuido ruido = TipoRuido::DISP) {
    EmiteRuido(ruido, Quien(quien).GetLugar(), &Quien(quien));
  }
};

TEST_F(Animales, ACompanionDogFollowsComesToAWhistleAndStays) {
  using enum ComporCanelo::Estado;
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Peaton("OTRO", 100, 700) +
                      Animal("ComporCanelo", 400, 400, ".DUENO BREVANE")));
  Hasta([] { return DistanciaA(Quien("IT"), 100, 100) < 80; });
  CompruebaGrabacion(100);
  Quien("IT").Mensaje(CodigoMensaje::SILBIDO, Quien("OTRO"));
  HastaEstado<ComporCanelo>(EsperaSilbador);
  EXPECT_LT(DistanciaA(Quien("IT"), 100, 700), 75);
  EXPECT_EQ(HastaEstado<ComporCanelo>(Sigue), 250);
  const auto manda = [] {
    Ordena(VerboOrden::MANDA_QUE_ESPERE, operandos::Objetivo{&Quien("IT")}, false, "IT");
  };
  manda();
  Corre(400);
  EXPECT_EQ(EstadoDe<ComporCanelo>(), Quieto);
  manda();
  Hasta([] { return DistanciaA(Quien("IT"), 100, 100) < 80; });
}

TEST_F(Animales, ACompanionDogComesAfterItsMastersVehicle) {
  ASSERT_TRUE(Empieza(
      Personaje("BREVANE", 100, 100) + Animal("ComporCanelo", 150, 100, ".DUENO BREVANE") +
      Cosa("CAR", 100, 130, ".TIPOCOLISION VEHICULO .MOTOR ( MotorRuedas [ ] ) .LISTAS ( CHOC ESQU )")));
  Corre(20);
  Quien().SetTransporte(&Quien("CAR"));
  Quien("CAR").MueveA(En(300, 500), 0);
  Hasta([] { return DistanciaA(Quien("IT"), 300, 500) < 80; });
}

TEST_F(Animales, APenguinFleesLooksBackAndWalksHome) {
  using enum ComporPinguino::Estado;
  ASSERT_TRUE(Empieza(Animal("ComporPinguino", 300, 700) + Peaton("OTRO", 380, 700)));
  Quien("OTRO").marcas |= kMarcaIntruso;
  HastaEstado<ComporPinguino>(MiraAtras);
  EXPECT_LT(Quien("IT").GetPosicion().x, 200);
  Quien("OTRO").marcas = 0;
  CompruebaGrabacion(60);
  HastaEstado<ComporPinguino>(Quieto);
  EXPECT_LT(DistanciaA(Quien("IT"), 300, 700), 5);

  EscritorSEC muelle("YARD");
  EscritorSEC::Suelo agua = Losa(0, 0, 200, 1000);
  agua.suelo = TipoSuelo::Agua;
  for (const auto& losa : {agua, Losa(200, 0, 1000, 1000)}) muelle.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", muelle.Bytes());
  ASSERT_TRUE(Empieza(Animal("ComporPinguino", 210, 500) + Peaton("OTRO", 290, 500)));
  Quien("OTRO").marcas |= kMarcaIntruso;
  HastaEstado<ComporPinguino>(MiraAtras);
  EXPECT_GT(DistanciaA(Quien("IT"), 210, 500), 100) << "on a quay without a shore it flees by land";
}

TEST_F(Animales, AWalrusBitesAndGoesHomeWhenItsPreyIsGone) {
  using enum ComporMorsa::Estado;
  ASSERT_TRUE(Empieza(Animal("ComporMorsa", 200, 700) + Personaje("BREVANE", 320, 700)));
  HastaEstado<ComporMorsa>(Ataque);
  EXPECT_GT(Quien("IT").GetPosicion().x, 280);
  Corre(100);
  EXPECT_GT(DistanciaA(Quien("IT"), 320, 700), 16);  // it doesn't walk on into the one it bites
  CompruebaGrabacion(5);
  Quien().marcas = 0;
  HastaEstado<ComporMorsa>(Reposo);
  EXPECT_LT(DistanciaA(Quien("IT"), 200, 700), 5);
}

TEST_F(Animales, AWalrusBitesADiver) {
  ASSERT_TRUE(Bucean("ComporMorsa"));
  HastaEstado<ComporMorsa>(ComporMorsa::Estado::Ataque);
}

TEST_F(Animales, AWalrusGoesHomeWhenItCannotReachItsPrey) {
  using enum ComporMorsa::Estado;
  ASSERT_TRUE(Empieza(Animal("ComporMorsa", 200, 700) + Personaje("BREVANE", 450, 700)));
  HastaEstado<ComporMorsa>(Persecucion);
  Corre(20);
  Quien().PonPosicion(En(500, 500), 0);  // on the wall
  HastaEstado<ComporMorsa>(Reposo);
  EXPECT_LT(DistanciaA(Quien("IT"), 200, 700), 5);
}

TEST_F(Animales, ACrocodileStalksClosesInAndKills) {
  using enum ComporCocodrilo::Estado;
  ASSERT_TRUE(Empieza(Animal("ComporCocodrilo", 100, 700) + Personaje("BREVANE", 320, 700)));
  HastaEstado<ComporCocodrilo>(Acecho);
  CompruebaGrabacion(3);
  HastaEstado<ComporCocodrilo>(Acometida);
  Hasta([] { return Quien().vida < Quien().vidaMaxima; });
}

TEST_F(Animales, ACrocodileThatIsShotGoesForWhoHasShot) {
  ASSERT_TRUE(Empieza(Animal("ComporCocodrilo", 400, 700) + Personaje("BREVANE", 100, 700)));
  Corre(5);
  EnviaImpacto(Quien("IT"), {Impacto(TipoImpacto::Pistola), &Quien(), nullptr, Quien().GetLugar()});
  Hasta([] { return Quien().vida < Quien().vidaMaxima; });
}

TEST_F(Animales, ACrocodileBitesADiver) {
  ASSERT_TRUE(Bucean("ComporCocodrilo"));
  HastaEstado<ComporCocodrilo>(ComporCocodrilo::Estado::Mordisco);
}

TEST_F(Animales, ACrocodileSwimsAwayFromAMountAndComesBack) {
  using enum ComporCocodrilo::Estado;
  ASSERT_TRUE(Empieza(Animal("ComporCocodrilo", 500, 700) + Peaton("HORSE", 620, 700)));
  Quien("HORSE").tipo = TipoBicho::ANIMAL;
  Quien("HORSE").marcas |= kMarcaCaballo;
  HastaEstado<ComporCocodrilo>(Apartandose);
  CompruebaGrabacion(3);
  HastaEstado<ComporCocodrilo>(Espera);
  EXPECT_NEAR(DistanciaA(Quien("IT"), 500, 700), 250, 10);
  EXPECT_EQ(HastaEstado<ComporCocodrilo>(Patrulla), 21);
}

TEST_F(Animales, AGuardDogBarksNowAndThenAtWhomItCannotReach) {
  ASSERT_TRUE(Empieza(Animal("ComporDoberman", 100, 700) + Peaton("ROOF", 250, 700) +
                      Peaton("OYE", 120, 800, kSentidos)));
  Quien("OYE").SetOidoActivo(true);
  Quien("ROOF").marcas |= kMarcaLlevaIntruso;
  HastaEstado<ComporDoberman>(ComporDoberman::Estado::LadraEnemigo);
  CompruebaGrabacion(15);
  int ladridos = 0;
  for (int i = 0; i < 100; ++i) {
    Corre(1);
    ladridos += static_cast<int>(Quien("OYE").oido->Oidos().size());
  }
  EXPECT_EQ(ladridos, 10);
}

TEST_F(Animales, AGuardDogEatsNoMeatThatIsInABackpackAgain) {
  ASSERT_TRUE(
      Empieza(Animal("ComporDoberman", 100, 700) +
              Peaton("DUENO", 420, 700, ".MICUADRICULA [ .DIMCUADX 4 .DIMCUADY 3 .GFXCUAD X ]") +
              Cosa("CARNE", 400, 700,
                   ".LISTAS ( SELE VISI EJEC ) .BICHOENCUAD [ .DIMBICHOX 1 .DIMBICHOY 1 .GFX X ] "
                   ".COMPORTAMIENTO ( ComporComidaPerro [ .NUMBOCADOS 2 .TIEMPOPUDRIRSE 100000 ] )")));
  HastaEstado<ComporDoberman>(ComporDoberman::Estado::VaAComida);
  ASSERT_TRUE(Quien("DUENO").RecogeObjeto(Quien("CARNE")));
  Quien("CARNE").Retira();
  for (int i = 0; i < 200; ++i) {
    Corre(1);
    ASSERT_NE(EstadoDe<ComporDoberman>(), ComporDoberman::Estado::Come);
  }
}

TEST_F(Animales, AChildDucksAtAShotAndGivesTheSquadAway) {
  using enum ComporNino::Estado;
  ASSERT_TRUE(Empieza(
      Animal("ComporNino", 200, 700, ".MISIONERO CURA .POS_CONFINAMIENTO [ .ESC YARD .XYZ ( 200 700 0 ) ]") +
      Peaton("CURA", 100, 620) + Peaton("GUARDIA", 100, 100, ".BANDO ALEMAN") +
      Peaton("OTRO", 280, 700, ".BANDO ALIADO")));
  Quien("IT").Mensaje(CodigoMensaje::QUEDATE);
  Quien("GUARDIA").marcas |= kMarcaSoldado;
  Corre(3);
  Dispara("CURA");
  HastaEstado<ComporNino>(Asustado);
  EXPECT_THAT(HastaEstado<ComporNino>(Levantandose), testing::AllOf(testing::Ge(120), testing::Le(130)));
  CompruebaGrabacion(30);

  const Buzon& guardia = PonBuzon("GUARDIA");
  PonIntruso("OTRO");
  HastaEstado<ComporNino>(VaASoldado);
  Quien("IT").Mensaje(CodigoMensaje::QUEDATE);  // held back, it sees him again
  HastaEstado<ComporNino>(Delata);
  Corre(1);
  EXPECT_THAT(guardia.codigos, Contains(CodigoMensaje::PIDE_CHARLA));
}

TEST_F(Animales, ADyingManLeavesHisDogOnce) {
  ASSERT_TRUE(
      Empieza(Animal("ComporMoribundo", 200, 200) + Peaton("CANELO", 100, 100) + Peaton("OTRO", 50, 50)));
  const Buzon& perro = PonBuzon("CANELO");
  for (int i = 0; i < 2; ++i) Quien("IT").Mensaje(CodigoMensaje::INTERACTUAR, Quien("OTRO"));
  EXPECT_THAT(perro.codigos, ElementsAre(CodigoMensaje::NUEVO_DUENO));
  EXPECT_FALSE(Quien("IT").mascaraInterfaz & kRasgoInteractuable);
}

TEST_F(Animales, ABirdPerchesForItsWaitUnlessItIsFrightened) {
  using enum ComporPajaro::Estado;
  ASSERT_TRUE(ConRuta(
      Cosa("IT", 50, 50,
           kSentidos +
               std::string(
                   ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporPajaro [ .RUTA R .TIPO_PAJARO GORRION ] )")) +
          Peaton("OTRO", 300, 300),
      Escala(100, 100, 80) + Escala(300, 100, 10) + "( ESPERAR [ .TIEMPO 60 ] ) " + Escala(300, 400, 80) +
          Escala(300, 400, 80)));
  HastaEstado<ComporPajaro>(Posado);
  EXPECT_EQ(Quien("IT").GetPosicion(), (Vector3{300, 100, 10}));
  EXPECT_EQ(HastaEstado<ComporPajaro>(Volando), 61);
  CompruebaGrabacion(40);
  HastaEstado<ComporPajaro>(Posado);
  Dispara("OTRO");
  EXPECT_LE(HastaEstado<ComporPajaro>(Volando), 2);
}

TEST_F(Animales, ASharkCruisesAcrossSectorsBitesASoldierAndDiesOfAnyHit) {
  using enum ComporTiburon::Estado;
  ConMar();
  ASSERT_TRUE(
      ConRuta(Cosa("IT", 300, 100,
                   kSentidos + std::string(".TIPOCOLISION PEATON .MOTOR ( MotorTiburon [ ] ) .LISTAS ( VISI "
                                           "CHOC EJEC ) .COMPORTAMIENTO ( ComporTiburon [ .RUTA R ] )")) +
                  Peaton("OTRO", 760, 220, ".BANDO ALEMAN"),
              Escala(700, 120, 20) + Escala(300, 140, 20)));
  Hasta([] { return DistanciaA(Quien("IT"), 700, 120) < 5; });
  CompruebaGrabacion(30);
  const Buzon& presa = PonBuzon("OTRO");
  Quien("OTRO").marcas |= kMarcaSoldado;
  HastaEstado<ComporTiburon>(TrasMordisco);
  EXPECT_THAT(presa.codigos, Contains(CodigoMensaje::IMPACTO).Times(1));
  EnviaImpacto(Quien("IT"), {Impacto(TipoImpacto::Leve)});
  Corre(40);
  EnviaImpacto(Quien("IT"), {Impacto(TipoImpacto::Leve)});
  EXPECT_EQ(EstadoDe<ComporTiburon>(), Muerto) << "it dies once";
  EXPECT_FLOAT_EQ(Quien("IT").GetPosicion().z, 38);
}

TEST_F(Animales, ASharkCirclesADiverAtTheSurface) {
  ConMar();
  const std::string bichos =
      Cosa("IT", 150, 250,
           kSentidos + std::string(".TIPOCOLISION PEATON .MOTOR ( MotorTiburon [ ] ) .LISTAS ( VISI CHOC "
                                   "EJEC ) .COMPORTAMIENTO ( ComporTiburon [ ] )")) +
      Peaton("OTRO", 250, 250, ".BANDO ALIADO");
  Pon(kFichero, "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC .ZSUPERFICIE 60 ] ) .BICHOS ( " +
                    bichos + " ) ] ]");
  ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
  PonIntruso("OTRO");
  Corre(150);
  EXPECT_EQ(EstadoDe<ComporTiburon>(), ComporTiburon::Estado::Acecho);
  EXPECT_NEAR(Quien("IT").GetPosicion().z, 60, 5);
  EXPECT_NEAR(DistanciaA(Quien("IT"), 250, 250), 120, 15);
}

TEST_F(Animales, FishFleeButComeToFood) {
  ConMar();
  ASSERT_TRUE(
      Empieza(Cosa("IT", 400, 250,
                   kSentidos + std::string(".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporBancoPeces [ ] )")) +
              Peaton("OTRO", 330, 250)));
  Corre(20);
  EXPECT_EQ(DistanciaA(Quien("IT"), 400, 250), 0);
  Quien("OTRO").marcas |= kMarcaIntruso;
  Hasta([] { return Quien("IT").GetPosicion().x > 520; });
  CompruebaGrabacion(10);
  const Buzon& buzo = PonBuzon("OTRO");
  Quien("IT").Mensaje(CodigoMensaje::COMIDA_PECES, Quien("OTRO"));
  Hasta([&] { return buzo.codigos.size() == 2; });
  EXPECT_THAT(buzo.codigos, ElementsAre(CodigoMensaje::PECES_COMEN, CodigoMensaje::PECES_SATISFECHOS));
  EXPECT_LT(DistanciaA(Quien("IT"), 330, 250), 60);
}

TEST_F(Animales, FishWithoutABodySeeWhoComesNearAndStayInTheWater) {
  ConMar();
  ASSERT_TRUE(Empieza("[ .TOKEN IT .POS [ .ESC YARD .XYZ ( 400 250 0 ) ] " + std::string(kSentidos) +
                      ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporBancoPeces [ ] ) ] " +
                      Peaton("OTRO", 330, 250)));
  En(600, 250).sector->suelo = TipoSuelo::Tierra;
  Quien("OTRO").marcas |= kMarcaIntruso;
  Hasta([] { return DistanciaA(Quien("IT"), 400, 250) > 50; });
  for (int i = 0; i < 200; ++i) {
    Corre(1);
    ASSERT_TRUE(Quien("IT").GetSector()->EsMojado());
  }
}

TEST_F(Animales, PiranhasBiteEveryTenTicks) {
  ConMar();
  ASSERT_TRUE(Empieza(
      Cosa("IT", 400, 250,
           kSentidos +
               std::string(".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporBancoPeces [ .TIPOPECES PIRANYAS ] )")) +
      Peaton("OTRO", 330, 250, ".BANDO ALIADO")));
  const Buzon& presa = PonIntruso("OTRO");
  Hasta([&] { return presa.codigos.size() == 1; });
  EXPECT_EQ(Hasta([&] { return presa.codigos.size() == 2; }), 10);
}

TEST_F(Animales, TheDogIsCarriedAndPutDownAndAFluteIsPutAwayBeforeAWalk) {
  ASSERT_TRUE(Empieza(Peaton("BREVANE", 100, 100,
                             ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) "
                             "( AULlevarCanelo [ ] ) ( AUTocarFlauta [ ] ) ) ] )") +
                      Personaje("CANELO", 200, 100) + Peaton("OTRO", 300, 300, kSentidos)));
  Quien("CANELO").Mensaje(CodigoMensaje::NUEVO_DUENO, Quien());
  Ordena(VerboOrden::COGE_A_CANELO, operandos::Objetivo{&Quien("CANELO")});
  HastaQueAcabe();
  ASSERT_EQ(Quien("CANELO").GetPortador(), &Quien());
  VeA(200, 300);
  HastaQueAcabe();
  CompruebaGrabacion(3);
  Ordena(VerboOrden::SUELTA_A_CANELO);
  HastaQueAcabe();
  EXPECT_EQ(Quien("CANELO").GetPortador(), nullptr);
  EXPECT_LT(DistanciaA(Quien("CANELO"), 200, 300), 40);

  Quien("OTRO").SetOidoActivo(true);
  Ordena(VerboOrden::TOCAR_FLAUTA);
  Corre(30);
  EXPECT_EQ(Quien("OTRO").oido->Oidos().size(), 1u);
  VeA(200, 350);
  Hasta([] { return DistanciaA(Quien(), 200, 350) < 2; });
  EXPECT_TRUE(Quien("OTRO").oido->Oidos().empty());
}

TEST_F(Animales, AMountWalksToAPointAndBacksToOneBehindIt) {
  ASSERT_TRUE(
      Empieza(Cosa("IT", 200, 700,
                   ".TIPOCOLISION VEHICULO .MOTOR ( MotorAnimal [ .MANIOBRABILIDAD 2 ] ) .LISTAS ( EJEC )")));
  for (const auto& [x, y, sentido] : {std::array<float, 3>{500, 780, 1}, {300, 740, -1}}) {
    Quien("IT").motor->IrConVelocidad(En(x, y), 20);
    EXPECT_EQ(Quien("IT").motor->GetFactorVelocidad(), 7 * sentido);
    CompruebaGrabacion(5);
    Hasta([] { return Quien("IT").motor->GetEstado() != EstadoMotor::EnMarcha; });
    EXPECT_EQ(Quien("IT").motor->GetEstado(), EstadoMotor::Hecho);
    EXPECT_LT(DistanciaA(Quien("IT"), x, y), 13);  // it goes straight once it is within two degrees
  }
}

TEST_F(Animales, ALiftStartsSlowlyAndIsUnseenPastAHiddenNode) {
  ASSERT_TRUE(Empieza(
      Cosa("IT", 200, 700, R"(.LISTAS ( EJEC ) .MOTOR ( MotorPuntos [ .ESC YARD .PUNTOS_INTERESCENARIO (
      [ .ESC YARD .XYZ ( 100 100 0 ) ] [ .ESC YARD .XYZ ( 100 100 300 ) .VISIBLE_HASTA_SIGUIENTE_NODO_ASCENDENTE 0 ]
      [ .ESC YARD .XYZ ( 100 100 500 ) .ANG 90 ] ) ] ))")));
  Quien("IT").motor->SubeAPiso(3);
  EXPECT_EQ(Quien("IT").motor->GetEstado(), EstadoMotor::Fallo);
  Quien("IT").motor->SubeAPiso(2);
  Corre(1);
  EXPECT_FLOAT_EQ(Quien("IT").GetPosicion().z, 0.21f);
  Quien("IT").motor->SubeAPiso(1);
  CompruebaGrabacion(20);
  Hasta([] { return !Quien("IT").EsVisible(); });
  Hasta([] { return !Quien("IT").motor->EnMovimientoLibre(); });
  EXPECT_EQ(Quien("IT").GetPosicion(), (Vector3{100, 100, 500}));
  EXPECT_TRUE(Quien("IT").EsVisible());
}
