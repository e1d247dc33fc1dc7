// Hiding, sitting, and the cages of bamboo.
#include "Cosas/Armas/Montones.h"
#include "Cosas/Decorado/EntornoEnseres.h"
#include "Cosas/Escondites/Jaulas.h"
#include "Mundo/Bicho/Marcas.h"

using enum VerboOrden;
using Escondites = EntornoEnseres;

TEST_F(Escondites, TwoInABarrelShareItsHitsAndOneComesOutWhereHeIsTold) {
  ASSERT_TRUE(Empieza(
      Agente("BREVANE", 100, 100) + Agente("ESPIA", 100, 200) + Agente("RATERO", 100, 300) +
      Enser("TONEL", 200, 100, "ComporEscondite [ .CUANTOS_CABEN 2 ]", ".PUNTOMANEJO [ .TIPO ESCONDITE ]")));
  const uint16_t conjuntos = Quien().categorias;
  Sobre(ESCONDETE, "TONEL");
  Hasta([] { return Quien().escondite != nullptr; });
  EXPECT_EQ(Quien().categorias, EJEC);
  EXPECT_FALSE(Quien().EsVisible());
  for (const char* otro : {"ESPIA", "RATERO"}) Quien("TONEL").Mensaje(M::ESCONDE_EN, Quien(otro));
  EXPECT_TRUE(Quien("ESPIA").escondite && !Quien("RATERO").escondite);
  CompruebaGrabacion(40);

  const int32_t vida = Quien().vida;
  Golpe golpe{Impacto(TipoImpacto::Pistola)};
  golpe.impacto.modoEnergia = ModoEnergia::Cantidad;
  golpe.impacto.cantidad = 14;
  EnviaImpacto(Quien("TONEL"), golpe);
  Corre(40);
  EXPECT_EQ(Quien().vida, vida - 7);

  Ordena(SAL_DEL_ESCONDITE_CON_ANGULO, operandos::Entero{0x40000000});
  EXPECT_LT(DistanciaA(Quien(), 200, 108.1f), 0.01f);
  EXPECT_EQ(Quien().categorias, conjuntos);
  EXPECT_TRUE(Quien().EsVisible());
}

TEST_F(Escondites, ASeatedGuardStaysSeatedUntilHeSeesAnIntruder) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300) + "MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " +
                      Soldado("OTTO", 300, 300, 0) + ") ENDMACRO"));
  CompruebaGrabacion(30);
  EXPECT_EQ(Animacion(), "SENTADO");
  EXPECT_TRUE(Quien("OTTO").categorias & SELE);
  Quien().MueveA(En(400, 300), 0);
  Hasta([] { return !Quien("OTTO").GetTransporte(); });
  EXPECT_EQ(Quien("OTTO").estadoFisico, EstadoFisico::Andando);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 300, 300), 1);
}

TEST_F(Escondites, TheCageOnTheBottomShowsItsPrisonerAndLetsHimGo) {
  ASSERT_TRUE(Empieza(Enser("CAGE", 100, 100, "ComporJaulaBambuAcuatica [ .POSSALIDA ( 120 100 0 ) ]",
                            ".CONTENEDOR 1 .BICHOS ( " + Peaton("MAN", 0, 0) + " )")));
  CompruebaGrabacion(3);
  EXPECT_EQ(Quien("MAN").GetPortador(), &Quien("CAGE"));
  EXPECT_TRUE(Quien("MAN").EsVisible());
  EXPECT_LT(DistanciaA(Quien("MAN"), 120, 100), 0.01f);
  Quien("CAGE").Mensaje(M::LIBERA_PRISIONERO);
  Corre(2);
  EXPECT_FALSE(Quien("MAN").GetPortador());
  EXPECT_LT(DistanciaA(Quien("MAN"), 120, 100), 0.01f);
}

TEST_F(Escondites, WhoIsDugIntoSoftGroundIsNoIntruderUntilHeMoves) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 100)));
  En(150, 100).sector->opciones |= Sector::kEnterrable;
  Ordena(ENTIERRATE, operandos::Punto{En(150, 100)});
  Hasta([] { return !(Quien().marcas & kMarcaIntruso); });
  EXPECT_LT(DistanciaA(Quien(), 150, 100), 3);
  Ordena(VETE_A_PUNTO, operandos::Punto{En(200, 100)});
  Corre(2);
  EXPECT_TRUE(Quien().marcas & kMarcaIntruso);
}

TEST_F(Escondites, ACageFallsEverFaster) {
  ASSERT_TRUE(
      Empieza("[ .TOKEN CAGE .POS [ .ESC YARD .XYZ ( 100 100 50 ) ] .FLOTANDO 1 .LISTAS ( EJEC ) "
              ".COMPORTAMIENTO ( ComporCarcelBambu [ ] ) ]"));
  Quien("CAGE").Mensaje(M::IMPACTO_NOTIFICADO);
  Corre(3);
  EXPECT_NEAR(Quien("CAGE").GetPosicion().z, 50 - 0.035f - 0.105f - 0.21f, 0.001f);
  CompruebaGrabacion(30);
  EXPECT_EQ(static_cast<ComporCarcelBambu*>(Quien("CAGE").GetComportamiento())->GetEstado(),
            ComporCarcelBambu::Estado::Parada)
      << "there is no water to sink into";
}

TEST_F(Escondites, ACageSinksThroughTheDepthsFromTheirSurface) {
  ASSERT_TRUE(Partida::Arranca({"PRESA", "IS"}));
  Corre(1);
  PosicionMundo lugar = En(470, 500);
  lugar.punto.z = 30;
  Bicho* const jaula = CreaBichoDeTexto("CAGE", ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporCarcelBambu [ ] )",
                                        Quien("RATERO"), lugar);
  ASSERT_TRUE(jaula);
  jaula->Mensaje(M::IMPACTO_NOTIFICADO);
  Hasta([&] { return jaula->GetEscenario() == 1; });
  const auto& conducta = static_cast<const ComporCarcelBambu&>(*jaula->GetComportamiento());
  EXPECT_GT(Hasta([&] { return conducta.GetEstado() == ComporCarcelBambu::Estado::Parada; }), 100);
}

TEST_F(Escondites, ACageSetsItsPrisonersFreeBesideEachOtherButNoneOnARock) {
  for (const bool conRoca : {false, true}) {
    EscritorSEC lecho("YARD");
    EscritorSEC::Suelo roca = Losa(110, 0, 300, 300);
    if (conRoca) roca.suelo = TipoSuelo::Nieve;
    for (const auto& losa : {Losa(0, 0, 110, 300), roca}) lecho.Anade(losa);
    Pon("DATA/MISIONES/YARD/YARD.SEC", lecho.Bytes());
    ASSERT_TRUE(Empieza(
        "[ .TOKEN CAGE .POS [ .ESC YARD .XYZ ( 50 50 5 ) ] .LISTAS ( EJEC ) .CONTENEDOR 1 .BICHOS ( " +
        Peaton("P1", 0, 0) + Peaton("P2", 0, 0) +
        " ) .COMPORTAMIENTO ( ComporCarcelBambu [ .POS_SAL [ .XYZ ( 100 100 0 ) ] ] ) ]"));
    Quien("CAGE").Mensaje(M::IMPACTO_NOTIFICADO);
    const auto& jaula = static_cast<ComporCarcelBambu&>(*Quien("CAGE").GetComportamiento());
    Hasta([&] { return jaula.GetEstado() == ComporCarcelBambu::Estado::Parada; });
    Quien("CAGE").Mensaje(M::ACTUA_SOBRE);
    EXPECT_LT(DistanciaA(Quien("P1"), conRoca ? 100 : 117, 100), 1);
    EXPECT_LT(DistanciaA(Quien("P2"), 100, 128), 1);
  }
}
