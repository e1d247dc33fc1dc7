// The lift and the balloon of the sample's quarry, played with the mouse, and an aeroplane.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Bicho/Impacto.h"

using Viajes = EntornoInterfaz;

TEST_F(Viajes, TheLiftPassesANodeAndLetsItsRiderOutOnTheTerrace) {
  ASSERT_NO_FATAL_FAILURE(Juega("RAILES"));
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

TEST_F(Viajes, ThePilotOfABalloonIsOfferedToTakeOffAndThenToLand) {
  ASSERT_NO_FATAL_FAILURE(Juega("RAILES"));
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

TEST_F(Viajes, OneFliesItsPlanUntilItIsTooLow) {
  Empieza(Aliado("BREVANE", 420, 270));
  std::ofstream(carpeta / "DATA/MISIONES/IS/ZEROS.MSB") << R"([ .MOVIMIENTOS_AVIONES [ .P [ .VELINI 2
    .LISTA_ORDENES ( [ .TICKS 10 .ROZ_ACE 0 .ROZ_GIRO 0 .ROZ_TREPADA 0 ] [ .TICKS 99 .TREPADA -1 ] ) ] ] ])";
  Bicho* avion = CreaBichoDeTexto(Nombre32("AVION"),
                                  ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporZeroMovil [ .EVENTO_ACTIVACION "
                                  "VUEL .MOVIMIENTOS_AVION P .POSICION_ACTIVACION ( 100 270 300 ) ] )",
                                  Quien("BREVANE"), Quien("BREVANE").GetLugar());
  ASSERT_NE(avion, nullptr);
  for (int i = 0; i < 3; ++i) {  // the second and the third come too late to change anything
    avion->Mensaje(CodigoMensaje::EVENTO_MISION, EventoDe("VUEL"));
    Frames(20);
  }
  EXPECT_EQ(avion->GetPosicion(), (Vector3{216, 270, 90}));  // 29 steps of twice its speed, 20 of them down
}
