// What becomes of those who ride in a balloon or a lift when somebody is shot, or a rule moves them.
#include "Base/utils/GestorNotacion.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cosas/Vehiculos/EntornoTripulantes.h"
#include "Mision/Intendencia/Operaciones.h"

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

TEST_F(EnRailes, ABalloonThatLosesTheGroundUnderItGoesUpAgain) {
  ASSERT_NO_FATAL_FAILURE(Sube("BREVANE", "GLOBO"));
  const auto flota = [] { return Quien("GLOBO").Datos<DatosGlobo>()->fase == DatosGlobo::kFlotando; };
  Ordena(VerboOrden::DESPEGA);
  Hasta(flota);
  Ordena(VerboOrden::ATERRIZA);
  Hasta([] { return Quien("GLOBO").GetPosicion().z < 300; });
  Quien("GLOBO").GetSector()->opciones &= ~Sector::kTransitable;
  Hasta(flota);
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
