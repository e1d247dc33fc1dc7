#include "Cosas/Armas/Montones.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"

// The sample's quarry, played with the mouse.
class Cantera : public EntornoInterfaz {
 protected:
  void SetUp() override {
    EntornoInterfaz::SetUp();
    Juega("RAILES");
  }
};

TEST_F(Cantera, TheLorryDrivesItsRoundAndASavedGameGoesOnTheSame) {
  ASSERT_TRUE(Hasta([] { return Distancia("CAMION", {590, 300, 0}) < 10; }));
  for (const int ticks : {4, 60}) {
    ASSERT_TRUE(partida->Graba("RAILES.SAV"));
    const auto tick = partida->GetTick() + ticks;
    const auto suma = [&] {
      EXPECT_TRUE(Hasta([&] { return partida->GetTick() == tick; }));
      return partida->GetSuma();
    };
    const uint32_t seguida = suma();
    gestorAplicacion->PideCargaPartida("RAILES.SAV");
    Frames(2);
    ASSERT_LT(partida->GetTick(), tick);
    EXPECT_EQ(suma(), seguida);
  }

  Quien("CHOFER").Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("ALTO"));
  const Vector3 parado = Quien("CAMION").GetPosicion();
  Frames(5);
  EXPECT_EQ(Quien("CAMION").GetPosicion(), parado);
  Quien("CHOFER").Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("SIGA"));
  EXPECT_TRUE(Hasta([] { return Distancia("CAMION", {110, 300, 0}) < 10; }));
  EXPECT_TRUE(Hasta([] { return Distancia("CAMION", {590, 300, 0}) < 10; }));
}

TEST_F(Cantera, TheLiftPassesANodeAndLetsItsRiderOutOnTheTerrace) {
  Clic(Pixel("ASCENSOR"));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").GetTransporte() != nullptr; }));
  Frames(3);
  Senala(Pixel(Vector3{660, 260, 0}));
  EXPECT_EQ(CursorActual(), Cursor::Sube);
  Clic(Pixel(Vector3{660, 260, 0}));
  Frames(20);
  Foto("railes_ascensor");
  ASSERT_TRUE(Hasta([] { return Distancia("ASCENSOR", {800, 180, 70}) < 0.1f; }));
  Frames(3);
  EXPECT_EQ(CursorActual(), Cursor::Baja);
  const auto salir = Boton("IT_SALIR_S");
  ASSERT_TRUE(salir);
  Clic(*salir);
  EXPECT_TRUE(Hasta([] { return Distancia("BREVANE", {800, 216, 70}) < 1; }, 20));
}

TEST_F(Cantera, ThePilotOfABalloonIsOfferedToTakeOffAndThenToLand) {
  Clic(Pixel("GLOBO"), kIzquierdo, 2);
  ASSERT_TRUE(Hasta([] { return Boton("IT_DESPEGAR_S").has_value(); }));
  EXPECT_FALSE(Boton("IT_ATERRIZAR_S"));
  Clic(*Boton("IT_DESPEGAR_S"));
  Frames(20);
  Foto("railes_globo");
  ASSERT_TRUE(Hasta([] { return Boton("IT_ATERRIZAR_S").has_value(); }));
  const Vector3 arriba = Quien("GLOBO").GetPosicion();
  for (const float z : {0.0f, arriba.z})
    EXPECT_TRUE(partida->GetVentanas()->Visores().Activo()->EsVisible({arriba.x, arriba.y, z})) << z;
  EnviaImpacto(Quien("GLOBO"), {Impacto(TipoImpacto::Pistola)});
  EXPECT_EQ(Quien("BREVANE").animador->GetAnimacionActual(), ANIM_HERIDO);
  Clic(*Boton("IT_ATERRIZAR_S"));
  EXPECT_TRUE(Hasta([] { return Quien("GLOBO").GetPosicion().z == 0; }));
  EXPECT_EQ(Quien("BREVANE").animador->GetAnimacionActual(), ANIM_QUIETO_DE_PIE) << "he has winced once";
}

// A tank in the yard, with an intruder before it.
class Carristas : public EntornoInterfaz {
 protected:
  void EmpiezaCon(const std::string& conducta) {
    Empieza(Aliado("BREVANE", 420, 270) + R"(MACRO TANQUE TOKEN TANQUE X 200 Y 270 BICHOS (
      [ .TOKEN CARRISTA .BANDO ALEMAN .VIDA 100 .USAHAB [ ] .PUEDE_CONDUCIR ( TANQUE )
        .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM ALECABO.ANI ] )
        .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .TIPOCOLISION PEATON .MOTOR ( MotorPeaton [ ] )
        .VISTA ( VistaTriangular [ ] ) .OIDO ( Oido [ ] ) .LISTAS ( SELE VISI CHOC EJEC )
        .COMPORTAMIENTO ( )" +
            conducta + " ) ] ) ENDMACRO");
  }
  void DisparaAlSoltarlo() {
    const int32_t vida = Quien("BREVANE").vida;
    const auto herido = [vida] { return Quien("BREVANE").vida < vida; };
    EXPECT_FALSE(Hasta(herido, 60));
    Quien("CARRISTA").Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("SALE"));
    EXPECT_TRUE(Hasta(herido));
  }
};

TEST_F(Carristas, AGhostDriverFiresTheGunOnceHeIsReleased) {
  EmpiezaCon("ComporConductorAleman [ .EMPIEZA_FANTASMA 1 .EVENTO_REACCION SALE ]");
  DisparaAlSoltarlo();
}

TEST_F(Carristas, AGhostCoPilotFiresHisOwnOnceHeIsReleased) {
  EmpiezaCon("ComporCopilotoAleman [ .EMPIEZA_FANTASMA 1 .EVENTO_REACCION SALE .ANIMACION ALECABO.ANI ]");
  DisparaAlSoltarlo();
}

TEST_F(Carristas, ADriverTurnsTheGunToAShotUnlessHisOwnCrewFiredIt) {
  EmpiezaCon("ComporConductorAleman [ ]");
  Quien("BREVANE").marcas = 0;
  Frames(5);
  const PosicionMundo lugar{{200, 400, 0}, Quien("TANQUE").GetSector()};
  const auto gira = [&](const char* quien) {
    EmiteRuido(TipoRuido::DISP, lugar, &Quien(quien));
    Frames(10);
    return Quien("TANQUE").Datos<DescriptorVehiculo>()->torreta->GetAngulo() != 0;
  };
  EXPECT_FALSE(gira("TANQUE"));
  EXPECT_TRUE(gira("BREVANE"));
}

using Aviones = EntornoInterfaz;

TEST_F(Aviones, OneFliesItsPlanUntilItIsTooLow) {
  Empieza(Aliado("BREVANE", 420, 270));
  std::ofstream(carpeta / "DATA/MISIONES/IS/ZEROS.MSB") << R"([ .MOVIMIENTOS_AVIONES [ .P [ .VELINI 2
    .LISTA_ORDENES ( [ .TICKS 10 .ROZ_ACE 0 .ROZ_GIRO 0 .ROZ_TREPADA 0 ] [ .TICKS 99 .TREPADA -1 ] ) ] ] ])";
  const Bicho* avion = CreaBichoDeTexto(Nombre32("AVION"),
                                        ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporZeroMovil [ "
                                        ".MOVIMIENTOS_AVION P .POSICION_ACTIVACION ( 100 270 300 ) ] )",
                                        Quien("BREVANE"), Quien("BREVANE").GetLugar());
  ASSERT_NE(avion, nullptr);
  Frames(60);
  EXPECT_EQ(avion->GetPosicion(), (Vector3{216, 270, 90}));  // 29 steps of twice its speed, 20 of them down
}
