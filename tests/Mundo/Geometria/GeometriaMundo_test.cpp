#include "Mundo/Geometria/GeometriaMundo.h"

#include <gmock/gmock.h>

#include "Base/utils/FlujoMemoria.h"
#include "Jugador/Partida/EntornoPartida.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Geometria/RequisitosSector.h"
#include "Mundo/Geometria/ZonasMapa.h"
#include "Mundo/Mundo.h"

class GeometriaMundoTest : public EntornoPartida {
 protected:
  static constexpr std::string_view kMundo = R"(
      .BICHOS ( [ .TOKEN CRATE .POS [ .ESC YARD .XYZ ( 200 200 50 ) ] .LISTAS ( ESQU )
                  .VOLCOLISION ( Cilindro [ .ALTURA 50 .RADIO 20 ] ) ]
                [ .TOKEN GUARD .POS [ .ESC YARD .XYZ ( 300 200 50 ) ] ] )
      .BANCOPOSICIONES ( [ ] [ .NOMBRE ALFA .POS [ .ESC YARD .XYZ ( 5 6 70 ) ] .ZONA_TARGET ( ALL YARD ) ] [ ] ))";
  static Bicho& Quien(std::string_view token) { return *mundo->BuscaBichoPorToken(token); }
  static Sector& Suelo() { return *mundo->GetEscenario(0)->GetSector(0); }
};

TEST_F(GeometriaMundoTest, WhatBelongsToTheGroundIsSavedAndGoesWithItsEntity) {
  ASSERT_TRUE(Arranca(kMundo));
  {
    GeometriaMundo& g = mundo->Geometria();
    ASSERT_TRUE(g.posiciones.BuscaPosicion("SINNOMBRE_ 1") && g.posiciones.BuscaPosicion("alfa_ 1"));
    PosicionNombrada& alfa = *g.posiciones.BuscaPosicion("ALFA");
    EXPECT_EQ(alfa.lugar.punto.z, 10);
    EXPECT_TRUE(Quien("CRATE").OcupaPosicion(alfa));
    EXPECT_FALSE(Quien("GUARD").OcupaPosicion(alfa));
    EXPECT_TRUE(g.transfers.Anade(Quien("CRATE")));
    EXPECT_FALSE(g.transfers.Anade(Quien("GUARD")));
    EXPECT_TRUE(g.escalas.Anade(Quien("CRATE"), Suelo().bordes[0], Suelo().bordes[1]));
    EXPECT_FALSE(g.escalas.Anade(Quien("GUARD"), Suelo().bordes[2], Suelo().bordes[1]));
    EXPECT_TRUE(g.bichosPorSector.Anade(Suelo(), Quien("CRATE")));
  }
  ASSERT_TRUE(partida->Graba("OUTPUT\\G.SAV"));
  ASSERT_TRUE(Partida::Carga("OUTPUT\\G.SAV"));

  GeometriaMundo& g = mundo->Geometria();
  Bicho* caja = &Quien("CRATE");
  PosicionNombrada* alfa = caja->GetPosicionAsignada();
  ASSERT_TRUE(alfa && alfa->Reservada() && alfa->ZonaTarget());
  EXPECT_TRUE(Suelo().GetObstaculoEnPunto({210, 200})) << "before the first tick";
  EXPECT_EQ(Suelo().transfer, caja);
  EXPECT_EQ(Suelo().bordes[1].escala, caja);
  EXPECT_THAT(g.bichosPorSector.Lista(Suelo()), testing::ElementsAre(caja));

  mundo->EliminaBicho(*caja);
  mundo->Actualiza();
  EXPECT_FALSE(Suelo().transfer || Suelo().Es(Sector::kHayObstaculos) || alfa->Ocupante());
  EXPECT_FALSE(Suelo().bordes[1].opciones & BordeSector::kConEscala);
  EXPECT_TRUE(g.bichosPorSector.Lista(Suelo()).empty());
}

TEST_F(GeometriaMundoTest, AWindowOrDoorIsFreeWhenAllWhoArePostedThereHaveGone) {
  const struct {
    std::string clase, otro;
  } kCasos[] = {{"ComporVentana", "PASO"}, {"ComporPuerta", "PASO"}, {"ComporPuerta", "TRAS"}};
  for (const auto& caso : kCasos) {
    SCOPED_TRACE(caso.clase + " and " + caso.otro);
    const auto lado = [&caso](const std::string& token, const std::string& x) {
      return "[ .TOKEN " + token + " .POS [ .ESC YARD .XYZ ( " + x +
             " 200 50 ) ] .LISTAS ( SELE ) .COMPORTAMIENTO ( " + caso.clase +
             " [ .POS [ .ESC YARD .XYZ ( 240 200 50 ) ] ] ) ] ";
    };
    ASSERT_TRUE(
        Arranca(".BICHOS ( [ .TOKEN OTTO .POS [ .ESC YARD .XYZ ( 5 5 50 ) ] ] "
                "[ .TOKEN KURT .POS [ .ESC YARD .XYZ ( 9 9 50 ) ] ] " +
                lado("PASO", "200") + lado("TRAS", "210") +
                ") .BANCOPOSICIONES ( [ .NOMBRE A .POS [ .ESC YARD .XYZ ( 180 200 50 ) ] .TRANSFER PASO ] "
                "[ .NOMBRE B .POS [ .ESC YARD .XYZ ( 180 220 50 ) ] .TRANSFER " +
                caso.otro + " ] )"));
    Quien("PASO").Mensaje(CodigoMensaje::TRANSFER_HERMANO, Quien("TRAS"));
    Quien("TRAS").Mensaje(CodigoMensaje::TRANSFER_HERMANO, Quien("PASO"));
    const auto libre = [] {
      mundo->AplicaCambios();
      return (Quien("PASO").categorias & SELE) != 0;
    };
    ASSERT_TRUE(libre());
    Quien("OTTO").AsignaPosicion(*mundo->Geometria().posiciones.BuscaPosicion("A"));
    Quien("KURT").AsignaPosicion(*mundo->Geometria().posiciones.BuscaPosicion("B"));
    EXPECT_FALSE(libre());
    Quien("OTTO").LiberaPosicion();
    EXPECT_FALSE(libre());
    Quien("KURT").LiberaPosicion();
    EXPECT_TRUE(libre());
  }
}

TEST_F(GeometriaMundoTest, APositionOffTheGroundFailsTheMission) {
  EXPECT_FALSE(Arranca(".BANCOPOSICIONES ( [ .POS [ .ESC YARD .XYZ ( -5 6 70 ) ] ] )"));
}

TEST_F(GeometriaMundoTest, RegionsHoldTheSectorsOfTheirZones) {
  ASSERT_TRUE(Arranca(kMundo));
  ZonasMapa zonas;
  const auto lee = [&](const char* texto) {
    return zonas.Lee(notacion.LeeTexto(texto)->Raiz().GetHijo("ZONAS"));
  };
  ASSERT_TRUE(
      lee("[ .ZONAS ( [ .NOMBRE NONE ] [ .NOMBRE HERE .LISTA_MAPZON ( [ .ESC YARD .ZON ALL ] ) ] ) ]"));
  EXPECT_EQ(zonas.EnesimaZonaDeSector(&Suelo(), 1), zonas.IndicePorNombre("here"));
  EXPECT_EQ(zonas.EnesimaZonaDeSector(&Suelo(), 2), -1);
  MarcasZonas marcas;
  marcas.Anade(1, TipoMarcaZona::Huida);
  EXPECT_TRUE(marcas.BichoEnZonaDeTipo(zonas, &Quien("GUARD"), TipoMarcaZona::Huida));
  EXPECT_FALSE(lee("[ .ZONAS ( [ .NOMBRE HERE .LISTA_MAPZON ( [ .ESC YARD .ZON ATTIC ] ) ] ) ]"));
  EXPECT_EQ(zonas.IndicePorNombre("HERE"), -1);
}

TEST(RequisitosSectorTest, AClassAddsOnlyWhatWasNotAskedFor) {
  RequisitosSector requisitos;
  requisitos.Pon(Sector::kAlambrada, RequisitosSector::kCon);
  requisitos.Pon(Sector::kSoloCanijos, RequisitosSector::kIndiferente);
  AnadeRequisitosPorMovilidad(Movilidad::Aliado, requisitos);
  EXPECT_TRUE(requisitos.Cumple(Sector::kAlambrada | Sector::kSoloCanijos));
  EXPECT_FALSE(requisitos.Cumple(0));
  EXPECT_FALSE(requisitos.Cumple(Sector::kAlambrada | Sector::kSoloAgachado));
}
