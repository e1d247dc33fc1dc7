// What becomes of those who sit in vehicles that are shot at, and of the vehicles when they die.
#include "Base/utils/Distancia.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Vehiculos/EntornoTripulantes.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"

namespace {

using Tripulantes = EntornoTripulantes;
struct EnLago : EntornoTripulantes {
  EnLago() : EntornoTripulantes("LAGO") {}
};

TEST_F(Tripulantes, ArmourKeepsBlastsAndBulletsFromThoseInsideATank) {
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

  // But not from one who stands beside it.
  mundo->Armas().CreaExplosion(Junto(Quien("CONDUCTOR"), {30, 0}), TipoExplosion::Granada, nullptr);
  Corre(20);
  EXPECT_LT(Quien("CONDUCTOR").vida, vida);
}

TEST_F(Tripulantes, AVehicleStopsWhenItsDriverDiesAtTheWheel) {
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

TEST_F(Tripulantes, ALorryDrivesRoundAnotherAlsoInALoadedGame) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "CAMION"));
  ASSERT_TRUE(Quien("CAMION").motor->SituaEn(En(460, 500), 0, true));
  Ordena(VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{En(740, 500)});  // behind AVERIADO
  Corre(10);
  CompruebaGrabacion(150);
  EXPECT_LT(DistanciaA(Quien("CAMION"), 740, 500), 10);
}

TEST_F(Tripulantes, ABlastHitsAGhostOnlyIfItIsSeen) {
  for (const char* token : {"CAMION", "AVERIADO"}) Quien(token).fantasma = true;
  Quien("AVERIADO").SetVisible(false);
  for (const char* token : {"CAMION", "AVERIADO"})
    mundo->Armas().CreaExplosion(Junto(Quien(token), {20, 0}), TipoExplosion::Bomba, nullptr);
  Corre(20);
  EXPECT_TRUE(Muerto("CAMION"));
  EXPECT_FALSE(Muerto("AVERIADO"));
}

TEST_F(Tripulantes, ATankThatIsShotWhileItDrivesStopsAndThenBlowsUp) {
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
