#include "Cosas/Railes/ComporConductorPatrullera.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/PatrullajeRail.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cosas/Transportes/PlanVuelo.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/EntornoMundo.h"

// 1 and 2 make a straight line, 2 stored backwards; 3 forks from their node, and 4 leaves it at a right
// angle. 5 and 6 are the halves of a round.
class Railes : public EntornoMundo {
 protected:
  void SetUp() override {
    EntornoMundo::SetUp();
    mundo->Caminos().railes->Lee(Lee(R"(( [ .ESCENARIO YARD
      .NODOS ( [ .ID 1 .POS ( 100 500 10 ) ] [ .ID 2 .POS ( 400 500 10 ) ] [ .ID 3 .POS ( 700 500 10 ) ]
               [ .ID 4 .POS ( 700 700 10 ) ] [ .ID 5 .POS ( 400 200 10 ) ]
               [ .ID 6 .POS ( 100 800 10 ) ] [ .ID 7 .POS ( 300 800 10 ) ] )
      .ARISTAS ( [ .ID 1 .TIPO normal .NODO0 1 .NODO1 2 .R1 ( 300 0 ) .R4 ( 300 0 ) ]
                 [ .ID 2 .TIPO NORMAL .NODO0 3 .NODO1 2 .R1 ( -300 0 ) .R4 ( -300 0 ) ]
                 [ .ID 3 .TIPO NORMAL .NODO0 2 .NODO1 4 .R1 ( 300 0 ) .R4 ( 300 0 ) ]
                 [ .ID 4 .TIPO NORMAL .NODO0 2 .NODO1 5 .R1 ( 0 -300 ) .R4 ( 0 -300 ) ]
                 [ .ID 5 .TIPO NORMAL .NODO0 6 .NODO1 7 .R1 ( 0 300 ) .R4 ( 0 -300 ) ]
                 [ .ID 6 .TIPO NORMAL .NODO0 7 .NODO1 6 .R1 ( 0 -300 ) .R4 ( 0 300 ) ] ) ] ))"));
  }
  static AristaRail* Arista(int32_t id) { return AristaDeEscenario(0, id); }
  Bicho& Activo(std::string_view token, const std::string& resto) {
    Bicho& bicho = Pon(token, resto);
    bicho.PonPosicion({{500, 500, 10}, patio->GetSector(0)}, 0);
    mundo->RegistraBicho(bicho, EJEC);
    mundo->AplicaCambios();
    return bicho;
  }
  static void Ticks(int cuantos) {
    while (cuantos-- > 0) mundo->Actualiza();
  }
};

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

TEST_F(Railes, AFastTrainStopsAtItsEndWithItsWagonBehindIt) {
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

TEST_F(Railes, ABalloonRisesTravelsAndLands) {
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

TEST_F(Railes, AFlightPlanEasesIntoAnOrderAndKeepsTheFrictionsItDoesntName) {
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
