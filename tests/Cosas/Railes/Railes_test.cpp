#include "Cosas/Railes/ComporConductorPatrullera.h"
#include "Cosas/Railes/EntornoRailes.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/PatrullajeRail.h"
#include "Cosas/Railes/RedRailes.h"

using Railes = EntornoRailes;

TEST_F(Railes, AVehicleGetsWhereTheRailsJoinAndBacksOnlyIfItMay) {
  const struct {
    int32_t desde;
    bool adelante;
    int32_t hasta;
    bool marchaAtras, hayRuta, acabaAdelante, retrocede;
    float salida = 0.5f;
  } kCasos[] = {
      {1, true, 2, false, true, false, false},      {1, false, 2, false, false, false, false},
      {1, false, 2, true, true, true, true},        {1, true, 4, true, false, false, false},
      {2, true, 3, false, false, false, false},     {2, true, 3, true, true, false, true},
      {5, true, 5, false, true, true, false, 0.8f},
  };
  Bicho& coche = Activo("CAR", ".MOTOR ( MotorRailes [ ] )");
  MotorRailes& motor = *MotorRailesDe(&coche);
  SeguidorRuta seguidor;
  seguidor.AsignaVehiculo(&coche);
  for (const auto& caso : kCasos) {
    SCOPED_TRACE(&caso - kCasos);
    motor.ColocaEnArista({Arista(caso.desde), caso.salida, caso.adelante});
    ASSERT_EQ(seguidor.IrAArista(Arista(caso.hasta), 0.5f, 10, caso.marchaAtras), caso.hayRuta);
    if (!caso.hayRuta) continue;
    bool retrocede = false;
    for (int i = 0; i < 100 && !seguidor.HaAcabado(); ++i) {
      const Vector3 antes = coche.GetPosicion();
      motor.Actualiza();
      seguidor.Actualiza();
      EXPECT_LE(LongitudCuadrada(coche.GetPosicion() - antes), 100.1f);
      retrocede |= motor.GetVelocidad() < 0;
    }
    EXPECT_EQ(seguidor.GetEstado(), SeguidorRuta::Estado::Llegado);
    EXPECT_EQ(EnPlanta(coche.GetPosicion()), Arista(caso.hasta)->curva.PuntoEnParametro(0.5f));
    EXPECT_EQ(motor.GetPosicionRail().adelante, caso.acabaAdelante);
    EXPECT_EQ(retrocede, caso.retrocede);
  }
}

TEST_F(Railes, AVehicleBesideASidingStartsOnTheLine) {
  Bicho& coche = Activo("CAR", ".MOTOR ( MotorRailes [ ] )");
  coche.PonPosicion({{405, 300, 10}, patio->GetSector(0)}, 0);
  for (const bool maniobras : {false, true}) {
    Arista(4)->maniobras = maniobras;
    Arista(4)->grupo = maniobras ? 0 : -1;
    MotorRailesDe(&coche)->ColocaEnRailCercano({{405, 300, 10}, patio->GetSector(0)}, 0);
    EXPECT_EQ(MotorRailesDe(&coche)->GetPosicionRail().arista == Arista(4), !maniobras);
  }
}

TEST_F(Railes, AScriptWaitsForTwoEventsInARowAndAnEmptyLoopDoesntHang) {
  Bicho& coche = Activo("CAR", ".MOTOR ( MotorRailes [ ] )");
  PonEnRailes(coche);
  PatrullajeRail patrullaje;
  patrullaje.seguidor.AsignaVehiculo(&coche);
  patrullaje.Lee(&Lee(R"([ .RECPATRULLA_RAIL [ .RUTA_DEFECTO wait .RUTAS (
    [ .NOMBRE SPIN .LOOP 1 .ESCALAS ( ( LANZA_EVENTO [ .FLI_EVENTO SPIN ] ) ( SIGUE_ARISTA [ .ID_ARISTA 9 ] ) ) ]
    [ .NOMBRE WAIT .ESCALAS ( ( ESPERA_EVENTO [ .FLI_EVENTO AAAA ] ) ( espera_evento [ .FLI_EVENTO BBBB ] )
                              ( SIGUE_ARISTA [ .ID_ARISTA 1 .LAMBDA 0 .VEL VEL_TURBO ] ) ) ] ) ] ])"));
  patrullaje.Reanuda();
  for (const char* evento : {"BBBB", "AAAA", "BBBB"}) {
    EXPECT_EQ(coche.motor->GetFactorVelocidad(), 0);
    patrullaje.NotificaMensaje(CodigoMensaje::EVENTO_MISION, EventoDe(evento));
    patrullaje.Actualiza();
  }
  EXPECT_EQ(coche.motor->GetFactorVelocidad(), 3);
  patrullaje.EjecutaGuion("spin");
  patrullaje.Actualiza();
}

TEST_F(Railes, AScriptChosenDuringAPauseKeepsItsFirstWait) {
  Bicho& coche = Activo("CAR", ".MOTOR ( MotorRailes [ ] )");
  PonEnRailes(coche);
  PatrullajeRail patrullaje;
  patrullaje.seguidor.AsignaVehiculo(&coche);
  patrullaje.Lee(&Lee(R"([ .RECPATRULLA_RAIL [ .RUTAS ( [ .NOMBRE LATE .ESCALAS (
    ( ESPERA [ .TIEMPO 50 ] ) ( SIGUE_ARISTA [ .ID_ARISTA 1 .LAMBDA 0 ] ) ) ] ) ] ])"));
  patrullaje.EjecutaGuion("LATE");
  patrullaje.Reanuda();
  patrullaje.Actualiza();
  EXPECT_EQ(coche.motor->GetFactorVelocidad(), 0);
  patrullaje.Pausa();  // one that is interrupted is over
  patrullaje.Reanuda();
  EXPECT_EQ(coche.motor->GetFactorVelocidad(), 1);
}

TEST_F(Railes, ADriverTakesHisFirstRouteAndThenTheOneThatAnEventNames) {
  Bicho& coche = Activo("CAR", ".MOTOR ( MotorRailes [ ] )");
  Bicho& chofer =
      Activo("DRIVER", R"(.VIDA 10 .COMPORTAMIENTO ( ComporConductorRailes [ .EVENTOS_RUTA ( BACK )
    .RUTAS [ .RUTAS ( [ .ESCENARIO YARD .ES_SENTIDO_INICIAL_DEFECTO 1 .NODOS_RECORRIDO (
                          [ .ID_ARISTA 1 .T 0.5 ] [ .ID_ARISTA 9 ] [ .ID_ARISTA 2 .T 0.5 ] ) ]
                      [ .NOMBRE BACK .ESCENARIO YARD .NODOS_RECORRIDO ( [ ] [ .ID_ARISTA 1 ] ) ] ) ] ] ))");
  chofer.Mensaje(CodigoMensaje::PASAJERO_INICIAL, coche);
  Ticks(40);
  coche.motor->Pausa();
  EXPECT_FALSE(coche.motor->EnMovimientoLibre()) << "it can be boarded, and runs nobody over";
  coche.motor->Reanuda();
  Ticks(40);
  EXPECT_NEAR(coche.GetPosicion().x, 550, 0.1);
  chofer.Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("BACK"));
  Ticks(110);
  EXPECT_NEAR(coche.GetPosicion().x, 100, 0.1);
}

TEST_F(Railes, APilotSearchesWhereHeIsToldAndRestsThereRatherThanBack) {
  Bicho& barco = Activo("BOAT", ".MOTOR ( MotorRailes [ ] )");
  Bicho& piloto = Activo("PILOT", ".COMPORTAMIENTO ( ComporConductorPatrullera [ ] )");
  piloto.SetTransporte(&barco);
  piloto.IniciaEnMundo();
  const PosicionMundo alerta{{610, 520, 10}, patio->GetSector(0)};
  piloto.Mensaje(CodigoMensaje::ALERTA_EN_PUNTO, alerta);
  Ticks(80);
  EXPECT_NEAR(barco.GetPosicion().x, 610, 4);
  const auto& conducta = static_cast<const ComporConductorPatrullera&>(*piloto.GetComportamiento());
  EXPECT_EQ(conducta.GetEstado(), ComporConductorPatrullera::Estado::Oteando);
  Ticks(73);
  EXPECT_EQ(conducta.GetEstado(), ComporConductorPatrullera::Estado::Reposando);
  EXPECT_NEAR(barco.GetPosicion().x, 610, 4);
}
