#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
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

// A tank in the yard, with an intruder before it.
class Carristas : public EntornoInterfaz {
 protected:
  static std::string Carrista(const std::string& token, const std::string& conducta) {
    return "[ .TOKEN " + token + R"( .BANDO ALEMAN .VIDA 100 .USAHAB [ ] .PUEDE_CONDUCIR ( TANQUE )
        .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM ALECABO.ANI ] )
        .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .TIPOCOLISION PEATON .MOTOR ( MotorPeaton [ ] )
        .VISTA ( VistaTriangular [ ] ) .OIDO ( Oido [ ] ) .LISTAS ( SELE VISI CHOC EJEC )
        .COMPORTAMIENTO ( )" +
           conducta + " ) ] ";
  }
  void EmpiezaCon(const std::string& conducta, const std::string& otro = "") {
    Empieza(Aliado("BREVANE", 420, 270) + "MACRO TANQUE TOKEN TANQUE X 200 Y 270 BICHOS ( " +
            Carrista("CARRISTA", conducta) + otro + " ) ENDMACRO");
  }
  void DisparaAlSoltarlo() {
    const int32_t vida = Quien("BREVANE").vida;
    const auto herido = [vida] { return Quien("BREVANE").vida < vida; };
    EXPECT_FALSE(Hasta(herido, 60));
    Quien("CARRISTA").Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("SALE"));
    EXPECT_TRUE(Hasta(herido));
  }
};

TEST_F(Carristas, AGhostDriverFiresTheGunOnceHeIsReleasedAndHisRiderStaysInTillThen) {
  EmpiezaCon("ComporConductorAleman [ .EMPIEZA_FANTASMA 1 .EVENTO_REACCION SALE ]",
             "MACRO SOLDADO TOKEN OTTO X 200 Y 270 ALCANCE 300 ENDMACRO");
  EXPECT_FALSE(Hasta([] { return !Quien("OTTO").GetTransporte(); }, 60));
  DisparaAlSoltarlo();
}

TEST_F(Carristas, AGhostDriversGunnerDoesntLookOutOfTheHatchTillThen) {
  EmpiezaCon("ComporConductorAleman [ .EMPIEZA_FANTASMA 1 .EVENTO_REACCION SALE ]",
             Carrista("OTTO", "ComporCopilotoAleman [ ]"));
  const auto asoma = [] { return Quien("OTTO").categorias & SELE; };
  EXPECT_FALSE(Hasta(asoma, 110));
  Quien("CARRISTA").Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("SALE"));
  EXPECT_TRUE(Hasta(asoma));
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
