// Trains, balloons and aeroplanes by themselves.
#include "Cosas/Railes/EntornoRailes.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cosas/Transportes/PlanVuelo.h"
#include "Mundo/Bicho/Motor.h"

using Transportes = EntornoRailes;

TEST_F(Transportes, AFastTrainStopsAtItsEndWithItsWagonBehindIt) {
  Bicho& vagon = Activo("WAGON", ".COMPORTAMIENTO ( ComporVagonTren [ ] )");
  Bicho& maquina = Activo("ENGINE", R"(.MOTOR ( MotorMaquinaTren [ ] ) .COMPORTAMIENTO ( ComporMaquinaTren [
    .FLI_SALIDA_TREN TREN .POS_A ( 300 500 10 ) .POS_B ( 550 500 10 ) .VEL 100 .VAGONES ( WAGON ) .OFFSETS ( -90 ) ] ))");
  maquina.IniciaEnMundo();
  maquina.Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("TREN"));
  Ticks(8);
  EXPECT_EQ(maquina.GetPosicion().x, 600);
  EXPECT_EQ(vagon.GetPosicion().x, 510);
  EXPECT_EQ(maquina.motor->GetFactorVelocidad(), 0);
}

TEST_F(Transportes, ABalloonRisesTravelsAndLands) {
  Bicho& globo = Activo("BALLOON", R"(.MOTOR ( MotorGlobo [ ] ) .HABITACULO [ .TIPO GLOBO .DATOS ( [ ] ) ]
    .COMPORTAMIENTO ( ComporGloboAerostatico
      [ .NOMBRE_AN2_GLOBO B.AN2 .VEL [ ] .TIPO_RECEPCION_IMPACTO ENERGIA .GESTOR_PASAJEROS [ ] ] ))");
  const DatosGlobo& datos = *globo.Datos<DatosGlobo>();
  const auto cumple = [&](CodigoMensaje orden, ParametroMensaje parametro = {}) {
    globo.Mensaje(orden, parametro);
    for (int i = 0; i < 400 && datos.resultado == DatosGlobo::Resultado::EnCurso; ++i) Ticks(1);
    return datos.resultado == DatosGlobo::Resultado::Hecho;
  };
  const PosicionMundo meta{{700, 600, 10}, patio->GetSector(0)};
  EXPECT_FALSE(cumple(CodigoMensaje::VE_A_PUNTO, meta));
  EXPECT_TRUE(cumple(CodigoMensaje::DESPEGA));
  EXPECT_EQ(globo.GetPosicion().z, 500);
  EXPECT_TRUE(cumple(CodigoMensaje::VE_A_PUNTO, meta));
  EXPECT_TRUE(cumple(CodigoMensaje::ATERRIZA));
  EXPECT_EQ(globo.GetPosicion(), meta.punto);
}

TEST_F(Transportes, AFlightPlanEasesIntoAnOrderAndKeepsTheFrictionsItDoesntName) {
  const PlanVuelo plan = PlanVuelo::Lee(Lee(R"([ .MOVIMIENTOS_AVIONES [ .P [ .VELINI 8 .TRAN_ACEL_GIRO 10
    .LISTA_ORDENES ( [ .TICKS 1 .ROZ_ACE 0.5 .ROZ_GIRO 0 .LANZAR_WAV ABC ] [ .TICKS 20 .GIRO 5 ] ) ] ] ])"),
                                        "P");
  ASSERT_EQ(plan.ordenes.size(), 2u);
  EXPECT_EQ(plan.ordenes[0].sonido, TipoSonido::Ninguno);
  RitmosVuelo ritmos;
  for (const size_t orden : {0u, 1u}) ritmos.Entra(plan, orden);
  for (int32_t tick = 0; tick < 10; ++tick) ritmos.Avanza(&plan.ordenes[1], tick);
  EXPECT_FLOAT_EQ(ritmos.valores[kEjeGiro], 27.5f);  // 0.5 + 1 + ... + 5
  EXPECT_FLOAT_EQ(ritmos.valores[kEjeAvance], 3);
}
