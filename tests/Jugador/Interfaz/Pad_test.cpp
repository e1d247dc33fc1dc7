// A mission played by the pad alone.
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "EntornoInterfaz.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

class Pad : public EntornoInterfaz {
 protected:
  void Pulsa(int boton) {
    for (const bool abajo : {true, false}) {
      dispositivoRaton->RecibeMando(boton, abajo);
      Frames(2);
    }
  }
  void Apunta(PuntoEntero2 p) {
    for (int i = 0; i < 400; ++i) {
      const PuntoEntero2 aqui = dispositivoRaton->Puntero().value_or(PuntoEntero2{320, 240});
      mando.estado.boton[4] = aqui.y > p.y + 1;
      mando.estado.boton[5] = aqui.y < p.y - 1;
      mando.estado.boton[6] = aqui.x > p.x + 1;
      mando.estado.boton[7] = aqui.x < p.x - 1;
      Frames(1);
      mando.estado.boton = {};
      Frames(1);  // in taps
    }
  }
  static Vector3 Aqui() { return Quien("BREVANE").GetPosicion(); }
};

}  // namespace

TEST_F(Pad, TheStickSteersAndThePointerDoesTheRest) {
  Empieza(Aliado("ESPIA", 340, 300) + Aliado("BREVANE", 300, 270, "( AULlevarMuerto [ ] )", ".REMOLQUE [ ]") +
          Persona("PELELE", 240, 330, R"(.BANDO ALEMAN .LISTAS ( SELE VISI CHOC EJEC )
                .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM GUARDIA.ANI ] )
                .COMPORTAMIENTO ( ComporUsuario [ .EMPIEZA_NO_SELECCIONADO 1 ] ))"));
  EnchufaMando();
  const std::filesystem::path dibujos = carpeta / "DATA/INTERFAZ";
  std::filesystem::rename(dibujos / "TERMINAL.GRL", dibujos / "TERMINALCONSOLA.GRL");
  EXPECT_TRUE(IconosExpresion().GetSpriteActual(IconoExpresion::Admiracion).grafico)
      << "a pad's own pictures";
  ASSERT_EQ(Seleccion(), "BREVANE");
  const Vector3 salida = Aqui();
  Palanca(64, 0, 25);
  const float andado = Distancia("BREVANE", salida);
  EXPECT_GT(andado, 15);
  EXPECT_GT(Aqui().x, salida.x);
  EXPECT_NEAR(Pixel(Aqui()).y, Pixel(salida).y, 2) << "to the right on the screen";
  Palanca(-128, 0, 25);
  EXPECT_GT(salida.x + andado - Aqui().x, andado * 1.3f) << "held all the way, he runs";

  Pulsa(2);
  EXPECT_TRUE(Hasta([] { return Quien("BREVANE").estado & Bicho::kTumbado; }));
  Pulsa(2);
  EXPECT_TRUE(Hasta([] { return !(Quien("BREVANE").estado & Bicho::kTumbado); }));
  Pulsa(10);
  EXPECT_EQ(Seleccion(), "ESPIA");
  Pulsa(9);
  EXPECT_EQ(Seleccion(), "BREVANE");

  // A body is picked up by the pointer, and carried along.
  Quien("PELELE").estado |= Bicho::kMuerto;
  Quien("PELELE").clasesRecogida |= kRecogidaCuerpo;
  Frames(30);
  Apunta(Pixel("PELELE", 10));
  Pulsa(0);
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").estadoFisico == EstadoFisico::LlevandoAlgo; }));
  Frames(40);
  for (const int empuje : {64, -128}) {
    const Vector3 conCarga = Aqui();
    Palanca(empuje, 0, 40);
    EXPECT_GT(Distancia("BREVANE", conCarga), 15) << empuje;
  }
  EXPECT_EQ(Quien("BREVANE").estadoFisico, EstadoFisico::LlevandoAlgo);
  Pulsa(1);
  EXPECT_TRUE(Hasta([] { return !Quien("PELELE").GetRemolcador(); }));
}

TEST_F(Pad, AtATouchOfTheStickNobodyLeapsOffALorry) {
  const std::string conductor = ".USAHAB [ ] .PUEDE_CONDUCIR ( CAMION MONTA )";
  Empieza(Aliado("BREVANE", 300, 270, "( AUUsarVehiculo [ ] )", conductor) +
          Aliado("ESPIA", 320, 300, "( AUUsarVehiculo [ ] )", conductor) +
          "MACRO CAMION TOKEN CAMION X 380 Y 270 ENDMACRO");
  EnchufaMando();
  const Bicho& camion = Quien("CAMION");
  for (const char* token : {"BREVANE", "ESPIA"}) {
    partida->ordenes.Emite(Quien(token),
                           {VerboOrden::MONTA_VEHICULO, false, 0, operandos::Objetivo{&Quien("CAMION")}});
    ASSERT_TRUE(Hasta([&] { return Quien(token).GetTransporte() == &camion; }));
  }
  for (const char* token : {"ESPIA", "BREVANE"}) {
    Interfaz().SeleccionaLista({&Quien(token)});
    Palanca(0, -128, 20);
    EXPECT_EQ(Quien(token).GetTransporte(), &camion) << token;
  }
}

TEST_F(Pad, WhoDrivesByTheStickStillHasThePointer) {
  Empieza(
      Aliado("BREVANE", 300, 270, "( AUUsarVehiculo [ ] )", ".USAHAB [ ] .PUEDE_CONDUCIR ( CAMION MONTA )") +
      "MACRO CAMION TOKEN CAMION X 380 Y 270 ENDMACRO");
  EnchufaMando();
  const operandos::Objetivo camion{&Quien("CAMION")};
  partida->ordenes.Emite(Quien("BREVANE"), {VerboOrden::MONTA_VEHICULO, false, 0, camion});
  ASSERT_TRUE(Hasta([] { return Boton("IT_TECLADOOFF_S").has_value(); }));
  partida->ordenes.Emite(Quien("BREVANE"), {VerboOrden::EMPIEZA_CONTROL_POR_TECLADO, false, 0, camion});
  ASSERT_TRUE(Hasta([] { return Boton("IT_TECLADOON_S").has_value(); }));
  Apunta(Boton("IT_TECLADOON_S").value());
  Pulsa(0);
  EXPECT_TRUE(Hasta([] { return Boton("IT_TECLADOOFF_S").has_value(); }));
}
