#include "Cosas/Vehiculos/DatosInteriorVehiculo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/PuntoManejo.h"

using Tripulacion = EntornoPersonaje;

TEST_F(Tripulacion, ACrewmanClimbsInDrivesFiresClimbsOutAndDiesWithIt) {
  using enum VerboOrden;
  EscritorSEC dentro("INSIDE");
  dentro.Anade(Losa(0, 0, 200, 200));
  Pon("DATA/MISIONES/YARD/INSIDE.SEC", dentro.Bytes());
  const auto puesto = [](const std::string& clase, int x) {
    return "[ .TOKEN " + clase + " .POS [ .ESC INSIDE .XYZ ( " + std::to_string(x) +
           " 120 0 ) ] .LISTAS ( EJEC ) .COMPORTAMIENTO ( " + clase +
           " [ .VEHICULO_DUENO TANK .VEHICULO_QUE_CONDUCE TANK ] ) ] ";
  };
  Pon(kFichero,
      "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] [ .NOMBRE INSIDE .SECTORES INSIDE.SEC ] "
      ") .BICHOS ( " +
          Cosa(
              "TANK", 200, 700,
              ".VIDA 10 .MOTOR ( MotorOrugas [ ] ) .PUNTOMANEJO [ .TIPO APROXIMACION ] .LISTAS ( CHOC EJEC ) "
              ".COMPORTAMIENTO ( ComporInteriorVehiculo [ .POS_DESTINO [ .ESC INSIDE .XYZ ( 50 50 0 ) ] "
              ".MAX_PASAJEROS 1 .TORRETA [ .GIROVEL 5 .GIROACEL 1 ] .GESTOR_ANIMACIONES [ .TIPO TANQUE_97 ] "
              ".GESTOR_ESTADOS_VEHICULO [ .TIPO CANION_ESTATICO .FLI_LOGICO VVEH .FLI_ST_EXTRA_GIRATORRETA "
              "TORR "
              ".FLI_ST_EXTRA_INCLINACANION CAIN ] ] )") +
          puesto("ComporAsientoConductor", 40) + puesto("ComporAsientoArtillero", 100) +
          puesto("ComporEscotilla", 160) +
          Peaton(
              "BREVANE", 120, 700,
              ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUUsarInteriorVehiculo [ ] ) "
              "( AUUsarAsientoConductor [ ] ) ( AUUsarAsientoArtillero [ ] ) ( AUUsarEscotilla [ ] ) ) ] )") +
          ") ] ]");
  ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
  Quien("TANK").puntoManejo->puntos = {{{0, 40, 0}, 0}};
  const auto usa = [](VerboOrden verbo, std::string_view token) {
    Ordena(verbo, operandos::Objetivo{&Quien(token)});
    Corre(100);
  };
  const auto datos = [] { return Quien("TANK").Datos<DatosInteriorVehiculo>(); };
  Corre(1);

  usa(MONTA_INTERIOR_VEHICULO, "TANK");
  ASSERT_EQ(Quien().GetEscenario(), 1);
  EXPECT_EQ(Quien("TANK").GetBando(), Bando::Aliado);
  EXPECT_EQ(Quien("TANK").clasesUso, 0u);

  usa(SIENTATE_EN_CONDUCTOR, "ComporAsientoConductor");
  Ordena(CONDUCE_A_PUNTO, operandos::Punto{En(320, 740)});
  Corre(5);
  CompruebaGrabacion(100);
  EXPECT_LT(DistanciaA(Quien("TANK"), 320, 740), 6);

  usa(SIENTATE_EN_ARTILLERO, "ComporAsientoArtillero");
  EXPECT_EQ(datos()->estados.GetEstado(), ST_INACTIVO);
  Ordena(VEHICULO_DISPARA_POSICION, operandos::Punto{En(320, 300)});
  Corre(50);
  EXPECT_NEAR(EnGrados(Quien("TANK").GetAngulo() + datos()->torreta.GetAngulo()), -90, 3);

  usa(SAL_POR_ESCOTILLA, "ComporEscotilla");
  EXPECT_EQ(Quien().GetEscenario(), 0);
  EXPECT_TRUE(Quien().categorias & CHOC);
  EXPECT_EQ(Quien("TANK").GetBando(), Bando::Neutral);

  usa(MONTA_INTERIOR_VEHICULO, "TANK");
  EnviaImpacto(Quien("TANK"), {Impacto(TipoImpacto::Mortal)});
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
  EXPECT_EQ(Quien().GetEscenario(), 0) << "where he can be brought round";
}
