// What becomes of those who sit in vehicles that are shot at, and of the vehicles when they die.
#include "Base/utils/Distancia.h"
#include "Base/utils/GestorNotacion.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mision/Intendencia/Operaciones.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"

namespace {

class TripulantesTest : public EntornoArmas {
 protected:
  explicit TripulantesTest(const char* mision = "COCHES") : EntornoArmas(mision) {}

  static void Sube(std::string_view quien, std::string_view vehiculo) {
    ASSERT_TRUE(Quien(quien).usaHabitaculo->EntrarEn(Quien(vehiculo), true));
    Corre(40);
    Ordena(VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&Quien(vehiculo)}, false, quien);
    Corre(2);
  }
  static void Mata(std::string_view quien) {
    EnviaImpacto(Quien(quien), {.impacto = Impacto(TipoImpacto::Mortal)});
  }
  static PosicionMundo Junto(const Bicho& bicho, Punto2 aparte) {
    const Punto2 p = EnPlanta(bicho.GetPosicion()) + aparte;
    Sector* sector = mundo->GetEscenario(bicho.GetEscenario())->GetSectorEnPunto(p);
    return {sector->EnSuelo(p), sector};
  }
  static EstadoVehiculo Motor(std::string_view token) {
    return dynamic_cast<ComporVehiculo&>(*Quien(token).GetComportamiento()).Estados().GetEstado();
  }
};

struct EnRailes : TripulantesTest {
  EnRailes() : TripulantesTest("RAILES") {}
};
struct EnLago : TripulantesTest {
  EnLago() : TripulantesTest("LAGO") {}
};

TEST_F(TripulantesTest, ArmourKeepsBlastsAndBulletsFromThoseInsideATank) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "TANQUE"));
  Bicho& dentro = Quien();
  const int32_t vida = dentro.vida;
  ASSERT_GT(vida, 0);
  mundo->Armas().CreaExplosion(Junto(Quien("TANQUE"), {60, 0}), TipoExplosion::Granada, nullptr);
  Corre(20);
  EXPECT_EQ(dentro.vida, vida);
  LanzaProyectil(Quien("GUARDIA"), dentro.GetLugar().sector ? dentro.GetLugar() : Quien("TANQUE").GetLugar(),
                 Impacto(TipoImpacto::Rifle));
  Corre(5);
  EXPECT_EQ(dentro.vida, vida);

  // But not from who stands beside it.
  mundo->Armas().CreaExplosion(Junto(Quien("CONDUCTOR"), {30, 0}), TipoExplosion::Granada, nullptr);
  Corre(20);
  EXPECT_LT(Quien("CONDUCTOR").vida, vida);
}

TEST_F(TripulantesTest, AVehicleStopsWhenItsDriverDiesAtTheWheel) {
  for (const bool conTeclas : {false, true}) {
    const char* quien = conTeclas ? "CONDUCTOR" : "BREVANE";
    ASSERT_NO_FATAL_FAILURE(Sube(quien, "CAMION"));
    if (conTeclas) {
      Ordena(VerboOrden::EMPIEZA_CONTROL_POR_TECLADO, operandos::Objetivo{&Quien("CAMION")}, false, quien);
      Corre(2);
    } else {
      Ordena(VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{Junto(Quien("CAMION"), {250, 0})}, false, quien);
    }
    const Vector3 salida = Quien("CAMION").GetPosicion();
    Hasta([&] {
      if (conTeclas)
        Ordena(VerboOrden::CONDUCE_SEGUN_TECLADO, operandos::Teclas{.arriba = true}, false, quien);
      return Distancia(salida, Quien("CAMION").GetPosicion()) > 15;
    });
    Mata(quien);
    const Vector3 alli = Quien("CAMION").GetPosicion();
    Corre(100);
    EXPECT_LT(Distancia(alli, Quien("CAMION").GetPosicion()), 20) << quien;
    const auto* mandos = Quien("CAMION").Datos<DatosConducible>();
    EXPECT_FALSE(mandos && mandos->conTeclado);
  }
}

TEST_F(TripulantesTest, ALorryDrivesRoundAnotherAlsoInALoadedGame) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "CAMION"));
  ASSERT_TRUE(Quien("CAMION").motor->SituaEn(En(460, 500), 0, true));
  Ordena(VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{En(740, 500)});  // behind AVERIADO
  Corre(10);
  CompruebaGrabacion(150);
  EXPECT_LT(DistanciaA(Quien("CAMION"), 740, 500), 10);
}

TEST_F(TripulantesTest, ABlastHitsAGhostOnlyIfItIsSeen) {
  for (const char* token : {"CAMION", "AVERIADO"}) Quien(token).fantasma = true;
  Quien("AVERIADO").SetVisible(false);
  for (const char* token : {"CAMION", "AVERIADO"})
    mundo->Armas().CreaExplosion(Junto(Quien(token), {20, 0}), TipoExplosion::Bomba, nullptr);
  Corre(20);
  EXPECT_TRUE(Muerto("CAMION"));
  EXPECT_FALSE(Muerto("AVERIADO"));
}

TEST_F(TripulantesTest, ATankThatIsShotWhileItDrivesStopsAndThenBlowsUp) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "TANQUE"));
  Bicho& tanque = Quien("TANQUE");
  Ordena(VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{Junto(tanque, {250, 0})});
  Hasta(
      [&] { return tanque.motor->GetEstado() == EstadoMotor::EnMarcha && tanque.motor->GetVelocidad() > 1; });
  const std::string entero = tanque.animador->GetRepresentacion().nombre;
  while (!Muerto("TANQUE"))
    EnviaImpacto(tanque,
                 {.impacto = Impacto(TipoImpacto::Explosion, static_cast<int32_t>(TipoExplosion::Bomba)),
                  .lugar = tanque.GetLugar()});
  Hasta([&] { return tanque.animador->GetRepresentacion().nombre != entero; });
  EXPECT_NE(tanque.motor->GetEstado(), EstadoMotor::EnMarcha);
}

TEST_F(EnRailes, AnEngineOnRailsShutsDownWhenItsDriverIsShot) {
  Corre(60);
  ASSERT_EQ(Motor("CAMION"), ST_MOVIENDOSE);
  Mata("CHOFER");
  Corre(100);
  EXPECT_EQ(Motor("CAMION"), ST_INACTIVO);
  EXPECT_TRUE(Muerto("CHOFER"));
}

TEST_F(EnRailes, NobodyGetsOutOfABalloonInTheAirAndOneThatIsShotDownComesDown) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "GLOBO"));
  Ordena(VerboOrden::DESPEGA);
  Hasta([] { return Quien("GLOBO").GetPosicion().z > 300; });
  Ordena(VerboOrden::SAL_DE_VEHICULO);
  Corre(5);
  EXPECT_EQ(Quien().GetTransporte(), &Quien("GLOBO"));
  EnviaImpacto(Quien("GLOBO"),
               {.impacto = Impacto(TipoImpacto::Explosion, static_cast<int32_t>(TipoExplosion::Bomba))});
  Corre(200);
  EXPECT_TRUE(Muerto("BREVANE"));
  EXPECT_LT(Quien().GetPosicion().z, 60);
  EXPECT_FALSE(Quien("GLOBO").EsVisible());
  EXPECT_LT(Quien("GLOBO").GetPosicion().z, 60);
}

TEST_F(EnRailes, APassengerWhosePilotIsShotInTheAirComesDownAndGetsOut) {
  Bicho* const otro = CreaBichoDeTexto(
      "OTRO",
      ".BANDO ALIADO .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .TIPOCOLISION PEATON .MOTOR ( "
      "MotorPeaton [ ] ) .USAHAB [ ] .PUEDE_CONDUCIR ( MONTA ) .LISTAS ( SELE VISI CHOC EJEC ) "
      ".COMPORTAMIENTO ( ComporUsuario [ "
      ".ACCIONES ( ( AUGoTo [ ] ) ( AUUsarVehiculo [ ] ) ) ] )",
      Quien(), En(700, 180));
  ASSERT_TRUE(otro);
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "GLOBO"));
  ASSERT_NO_FATAL_FAILURE(Sube("OTRO", "GLOBO"));
  Ordena(VerboOrden::DESPEGA);
  Hasta([] { return Quien("GLOBO").Datos<DatosGlobo>()->fase == DatosGlobo::kFlotando; });
  const PosicionMundo terraza = Junto(Quien("GLOBO"), {410, 0});
  terraza.sector->opciones |= Sector::kCubierto;  // nothing lands there
  Ordena(VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{terraza});
  Corre(5);
  Hasta([] { return Quien("GLOBO").Datos<DatosGlobo>()->fase == DatosGlobo::kFlotando; });
  ASSERT_FALSE(PuedeAterrizar(Quien()));
  Mata("BREVANE");
  Hasta([] { return Quien("GLOBO").Datos<DatosGlobo>()->fase == DatosGlobo::kEnTierra; });
  Ordena(VerboOrden::SAL_DE_VEHICULO, {}, false, "OTRO");
  Corre(20);
  EXPECT_FALSE(otro->GetTransporte());
  EXPECT_LT(otro->GetPosicion().x, 760);
}

TEST_F(EnRailes, WhoIsShotInALiftOnItsWayIsPutOutWhereItStops) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "ASCENSOR"));
  Ordena(VerboOrden::SUBE_ASCENSOR);
  Corre(15);
  Mata("BREVANE");
  Corre(2);
  CompruebaGrabacion(100);
  EXPECT_FALSE(Quien().GetTransporte());
  EXPECT_EQ(Quien().categorias & (SELE | CHOC), SELE)
      << "a body that can be searched, and is in nobody's way";
  EXPECT_EQ(Quien("ASCENSOR").habitaculo->NumPasajeros(), 0);
}

TEST_F(EnRailes, ARuleTakesWhoRidesInALiftAlsoFromBetweenItsStops) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "ASCENSOR"));
  Ordena(VerboOrden::SUBE_ASCENSOR);
  Corre(20);
  ASSERT_GT(Quien().GetPosicion().z, 1);
  OperTeletransporta teletransporta;
  Oper& manda = teletransporta;
  ASSERT_TRUE(manda.Lee(gestorNotacion->LeeTexto("[ .BICHO BREVANE .POS ( 680 300 0 ) ]")->Raiz()));
  manda.Ejecuta();
  EXPECT_EQ(Quien("ASCENSOR").habitaculo->NumPasajeros(), 0);
  VeA(700, 150);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 700, 150), 5);
}

TEST_F(EnLago, FireReachesAGunnerAtHisGunAndASunkenBoatIsInNobodysWay) {
  EnviaImpacto(Quien("LANCHA"),
               {.impacto = Impacto(TipoImpacto::Explosion, static_cast<int32_t>(TipoExplosion::Granada))});
  Bicho& tirador = Quien("TIRADOR");
  ASSERT_TRUE(tirador.GetTransporte());
  CreaBichoDeTexto("LLAMAS",
                   ".VOLCOLISION ( Cilindro [ .RADIO 35 .ALTURA 20 ] ) .TIPOCOLISION ATRAVESABLE"
                   " .LISTAS ( EJEC CHOC VISI ) .COMPORTAMIENTO ( ComporExplosionMolotov [ ] )",
                   Quien(), tirador.GetLugar());
  Hasta([&] { return tirador.vida <= 0; });
  Corre(300);
  EXPECT_FALSE(Quien("LANCHA").categorias & (CHOC | ESQU));
}

struct ConElefante : EntornoPersonaje {};

TEST_F(ConElefante, PeopleWalkRoundItAndALoadedRideIsTheSavedOne) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 288, 300) +
                      Peaton("MAN", 100, 800, ".BANDO ALIADO .USAHAB [ ] .PUEDE_CONDUCIR ( CAMION )") +
                      Cosa("CRATE", 60, 300, ".TIPOCOLISION CONSTRUCCION .LISTAS ( CHOC ESQU )") +
                      "[ .TOKEN ELEPHANT .POS [ .ESC YARD .XYZ ( 260 300 0 ) ] .VOLCOLISION ( Cilindro [ "
                      ".RADIO 20 .ALTURA 70 ] ) "
                      ".TIPOCOLISION VEHICULO .MOTOR ( MotorRuedas [ ] ) .HABITACULO [ .TIPO CAMION .DATOS ( "
                      "[ .FLAGS ( COND ) ] ) ] "
                      ".COMPORTAMIENTO ( ComporElefante [ .VEL [ .NORMAL 3 ] .TIPO_RECEPCION_IMPACTO ENERGIA "
                      ".GESTOR_PASAJEROS [ .TIPO CAMION ] "
                      ".GESTOR_ANIMACIONES [ .TIPO ELEFANTE ] ] ) .LISTAS ( SELE VISI CHOC EJEC ) ]"));
  VeA(60, 440);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 60, 440), 5);
  ASSERT_TRUE(Quien("MAN").usaHabitaculo->EntrarEn(Quien("ELEPHANT"), true));
  Corre(2);
  CompruebaGrabacion(5);
}

struct ConCamion : EntornoSoldados {};

TEST_F(ConCamion, WhosePassengersSitInTheMiddleKeepsThemThere) {
  constexpr std::string_view kPasajeros = ".GESTOR_PASAJEROS [ ";
  std::string macro = Lee("DATA/MACROS/CAMION.MAC");
  Pon("DATA/MACROS/CAMION.MAC",
      macro.insert(macro.find(kPasajeros) + kPasajeros.size(), ".PASAJEROS_EN_EL_CENTRO 1 "));
  ASSERT_TRUE(Empieza("MACRO CAMION TOKEN LORRY ESC YARD X 300 Y 300 ENDMACRO " +
                      Peaton("MAN", 100, 800, ".BANDO ALIADO .USAHAB [ ] .PUEDE_CONDUCIR ( CAMION )")));
  ASSERT_TRUE(Quien("MAN").usaHabitaculo->EntrarEn(Quien("LORRY"), true));
  Corre(40);
  ASSERT_TRUE(Quien("MAN").GetTransporte());
  EXPECT_LT(DistanciaA(Quien("MAN"), 300, 300), 1);
}

}  // namespace
