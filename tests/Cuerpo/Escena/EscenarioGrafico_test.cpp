/*
 * Tests how mission notation turns into the looks of scenarios: cameras, outlines, zones, river
 * lines, light and the mapping of places. The fixture first sets up a small world and a picture
 * file with three cameras. Lee then loads both scenarios into a new manager, and the checks look
 * at scenario 0, which gets the keys under test, or at scenario 1, which must be unaffected by
 * them. Lasting changes go through Serializa into a second manager. The last two tests need no
 * world and read their objects straight from notation.
 */
#include "Cuerpo/Escena/EscenarioGrafico.h"

#include <gmock/gmock.h>

#include "../../../sample/herramientas/EscritorCAM.h"
#include "../../../sample/herramientas/EscritorIBM.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Mundo.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

namespace {

// A world of the scenarios TOWN and CELLAR, whose looks tests write as mission data.
class Escenarios : public Entorno {
 protected:
  static constexpr const char* kVisto = ".TIPO 2D .FICHERO YARD.CAM ";

  Escenarios() {
    ::mundo = &mundo;
    // Three strips side by side, each 100 wide: water in zone RIVER, a shore in no zone, and land
    // in zone SQUARE. The tests pick them by points such as (50, 50) and (250, 50).
    EscritorSEC::Suelo rio = Losa(0, 0, 100, 100, 5), orilla = Losa(100, 0, 200, 100, 5),
                       tierra = Losa(200, 0, 300, 100, 7);
    rio.suelo = TipoSuelo::Agua;
    orilla.suelo = TipoSuelo::Orilla;
    rio.zonas = {0};
    tierra.zonas = {1};
    for (const char* nombre : {"TOWN", "CELLAR"})
      mundo.AnadeEscenario(HazEscenario(nombre, {rio, orilla, tierra}, {"RIVER", "SQUARE"})).nombre = nombre;
    EscritorCAM camaras(2);
    // The third camera has the same turn as the first, so it adds no direction of its own.
    for (const float giro : {0.0f, 180.0f, 0.0f}) camaras.camaras.push_back({{}, giro, 40, 0, 0, {}, {}, {}});
    Pon("YARD.CAM", camaras.Bytes());
  }
  ~Escenarios() override { ::mundo = nullptr; }

  // Each call replaces the manager, so pointers and references from an earlier call must not be
  // used after it. The tree is kept in a member because the source holds only a pointer to its
  // root.
  EscenarioGrafico& Lee(const std::string& claves, GestorEscenarios::Fuente fuente = {}) {
    arbol = notacion.LeeTexto("( [ .NOMBRE TOWN " + claves +
                              " ] [ .NOMBRE CELLAR .TIPO 2d .FICHERO YARD.CAM ] )");
    fuente.listas = {&arbol->Raiz()};
    gestor = std::make_unique<GestorEscenarios>();
    EXPECT_TRUE(gestor->Carga(fuente));
    return *gestor->GetEscenarioGrafico(0);
  }

  Mundo mundo;
  std::unique_ptr<ArbolNotacion> arbol;
  std::unique_ptr<GestorEscenarios> gestor;
};

TEST_F(Escenarios, KnowTheirCamerasAndPlaces) {
  EscenarioGrafico& e = Lee(std::string(kVisto) + R"(
      .CAMARASINC ( ( 45 30 ) ( 90 50 ) ) .INCLINACION 20 .CAMARAS ( 1 2 3 )
      .CONTORNOS ( [ .VISTA 1 .POLY ( ( 0 0 ) ( 9 0 ) ( 9 9 ) ) ]
                   [ .VISTA 1 .POLY ( ( 0 0 ) ( 0 90 ) x ( 90 90 ) ) ] )
      .ZONAS_CAMARA_AUTOMATICA ( [ .ZONA NOWHERE ] [ .ZONA SQUARE .TIPO travelling .GIRO 10 ] )
      .ZSUPERFICIESOBRESECTOR 3 .DESTINOBUCEO cellar
      .RIVER_LINES ( [ .POINTS ( ( 0 0 0 ) ( 100 0 0 ) ( 100 50 0 ) ) ] ))");
  EXPECT_EQ(e.VistaMasCercana(20), 0);
  EXPECT_EQ(e.VistaMasCercana(91), 1) << "the extra camera, which looks like the first, doesn't count";
  // 90 is as far from the view at 0 as from the one at 180, and the first of them wins.
  EXPECT_EQ(e.VistaMasCercana(90), 0);
  ASSERT_EQ(e.camaras.size(), 2u);
  // The pairs of .CAMARASINC hold: neither .INCLINACION 20 nor the three entries of .CAMARAS, both
  // further on in the text, replace them.
  EXPECT_EQ(e.camaras[1].inclinacion, 50);
  // Of two outlines for the same view the later one counts, and its entry x, which is no point, is
  // passed over.
  EXPECT_THAT(e.ContornoDeVista(1), testing::ElementsAre(Punto2{0, 0}, Punto2{0, 90}, Punto2{90, 90}));
  EXPECT_TRUE(e.ContornoDeVista(0).empty());

  const Escenario& suelo = *mundo.GetEscenario(0);
  const Sector &agua = *suelo.GetSectorEnPunto({50, 50}), &plaza = *suelo.GetSectorEnPunto({250, 50});
  ASSERT_TRUE(e.BuscaZonaCamaraAutomatica(plaza));
  EXPECT_TRUE(e.BuscaZonaCamaraAutomatica(plaza)->travelling);
  EXPECT_FALSE(e.BuscaZonaCamaraAutomatica(agua));
  // The sector lies at 7 and .ZSUPERFICIESOBRESECTOR adds 3.
  EXPECT_EQ(e.AlturaSuelo(&plaza, {250, 50}), 10);
  EXPECT_EQ(e.AlturaSuelo(nullptr, {250, 50}), 1e8f);
  EXPECT_EQ(e.destinoBuceo, 1);
  EXPECT_EQ(e.destinoSalidaBuceo, -1);

  // Beside a stretch of river only the ground distance counts: from (40, 30, 7) to (40, 0, 0) it
  // is 30, whatever the height. Off the end, (-3, 0, 4) gives the full length, the root of 9 + 16.
  EXPECT_EQ(e.DistanciaARio({40, 30, 7}).distancia, 30);
  EXPECT_EQ(e.DistanciaARio({40, 30, 7}).punto, (Vector3{40, 0, 0}));
  EXPECT_EQ(e.DistanciaARio({-3, 0, 4}).distancia, 5) << "off the end the height counts";
  EXPECT_EQ(gestor->GetEscenarioGrafico(1)->DistanciaARio({}).distancia, std::numeric_limits<float>::max());
}

TEST_F(Escenarios, AMissionGivesThemItsMood) {
  const auto especial =
      notacion.LeeTexto("( [ .NOMBRE TOWN .NOCTURNO 1 .COLORVISTAALIADOLEJOS ( 255 0 0 ) ] )");
  GestorEscenarios::Fuente fuente;
  fuente.especiales = &especial->Raiz();
  const std::string claves =
      std::string(kVisto) + ".COLOR_FONDO ( 0 0 255 ) .VIRADO_SEPIA 1 .COLORVISTAALIADOLEJOS ( 0 0 0 )";
  EscenarioGrafico* e = &Lee(claves, fuente);
  // .NOCTURNO and .VIRADO_SEPIA only allow a mode. It is taken up when the source asks for it, as
  // the loads below do.
  EXPECT_EQ(e->modoLuz, ModoLuz::Normal) << "the mission is played by day";
  EXPECT_EQ(e->fondo->colorFondo, 0x1F);
  // The mission's own red comes before the black in the scenario's keys; pure red is 0xF800 in 16
  // bits.
  EXPECT_EQ(e->coloresVista[4], 0xF800);
  EXPECT_FALSE(e->coloresVista[0]);

  fuente.modo = ModoLuz::Noche;
  e = &Lee(claves, fuente);
  EXPECT_EQ(e->modoLuz, ModoLuz::Noche);
  // CELLAR has no .NOCTURNO, so it stays in normal light even when the mission is played at night.
  EXPECT_EQ(gestor->GetEscenarioGrafico(1)->modoLuz, ModoLuz::Normal);
  const Rgb noche = gestor->Colores().modo.Aplica({200, 200, 200}, 1);
  EXPECT_GT(noche.b, noche.r);
  fuente.noche = {100, 110, 140};
  Lee(claves, fuente);
  // White takes on the night colour itself. Both sides are cut to 16 bits, so differences too
  // small to be shown don't matter.
  EXPECT_EQ(Color565(gestor->Colores().modo.Aplica({255, 255, 255}, 1)), Color565(100, 110, 140))
      << "a night of its own";
  fuente.modo = ModoLuz::Sepia;
  EXPECT_EQ(Lee(claves, fuente).modoLuz, ModoLuz::Sepia);
  for (const TransformacionColor* t : {&gestor->Colores().modo, &gestor->Colores().modoOscura})
    for (int gris = 1; gris < 256; ++gris) {
      const auto canal = [&](int g) {
        return t->Aplica({static_cast<uint8_t>(g), static_cast<uint8_t>(g), static_cast<uint8_t>(g)}, 1).r;
      };
      EXPECT_LE(std::abs(canal(gris) - canal(gris - 1)), 5) << "no jump at " << gris;
    }
}

TEST_F(Escenarios, WhatFollowsAWrongKeyIsLeftOut) {
  EscenarioGrafico* e =
      &Lee(std::string(kVisto) +
           ".SPEEDAGUA ( [ .VISTA 0 ] ) .DESTINOBUCEO CELLAR .CORRESPONDENCIA [ .TIPO SINCRONA ]");
  EXPECT_TRUE(e->fondo);
  // The wrong .SPEEDAGUA costs the scenario its .DESTINOBUCEO, but not its backdrop or
  // .CORRESPONDENCIA.
  EXPECT_EQ(e->destinoBuceo, -1);
  EXPECT_TRUE(e->correspondencia.Tiene());
  e = &Lee(std::string(kVisto) + ".ZONAS_SOMBRA_ALTERNATIVA ( NOWHERE ) .CAMARAS ( 1 2 ) .ANGULOSOMBRA 5");
  // What is lost depends on the order in which keys are read, not on their place in the text:
  // .CAMARAS stands after the wrong key and is kept, while .ANGULOSOMBRA 5 is lost and 160
  // remains.
  EXPECT_EQ(e->camaras.size(), 2u);
  EXPECT_EQ(e->anguloSombra, 160);

  // The limits are the last thing that can go wrong.
  EscritorIBM malla;
  malla.grupos = {{"MURO", {{{{{0, 0, 0}}, {{1, 0, 0}}, {{0, 1, 0}}}, 0}}}};
  Pon("ROOM.IBM", malla.Bytes());
  e = &Lee(
      ".TIPO 3D .FICHERO ROOM.IBM .CONTROLADOR_LIMITES_3D [ ] .CAMARAS ( 1 2 ) .DESTINOBUCEO CELLAR "
      ".DESACTIVA_BLOQUES ( MURO )");
  EXPECT_EQ(e->camaras.size(), 2u);
  EXPECT_EQ(e->destinoBuceo, 1);
  // MURO is the only group, so it has bit 0. It is still visible because .DESACTIVA_BLOQUES is
  // left out after the wrong limits.
  EXPECT_EQ(e->fondo->GetMalla()->visibles & 1, 1u);

  // A backdrop that can't be loaded leaves a null pointer. The load as a whole still succeeds,
  // which Lee checks each time.
  EXPECT_FALSE(Lee(".TIPO 4D .FICHERO YARD.CAM").fondo);
  EXPECT_FALSE(Lee(".TIPO 2D .FICHERO NONE.CAM").fondo);
  EXPECT_TRUE(gestor->GetEscenarioGrafico(1)->fondo) << "the others are there all the same";
}

TEST_F(Escenarios, ChangesAreSaved) {
  EscenarioGrafico* e = &Lee(kVisto);
  e->fondo->marcas.AnadePisada({1, 2, 3}, 0, 0, 50);
  Sector& rio = *mundo.GetEscenario(0)->GetSectorEnPunto({50, 50});
  rio.SetCorriente(3, 1u << 31);
  FlujoEscritura guarda;
  gestor->Serializa(guarda);
  // Cleared so that the value checked at the end can only come from the saved bytes.
  rio.corriente = 0;
  Lee(kVisto);
  FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
  gestor->Serializa(lee);
  EXPECT_FALSE(lee.Fallo()) << lee.Motivo();
  EXPECT_EQ(lee.Restan(), 0u);
  // The low six bits hold the direction in 64ths of a turn, and the speed stands above them. Half
  // a turn, 2^31, becomes 32, so the value is 3 * 64 + 32 = 224.
  EXPECT_EQ(rio.corriente, 3 << 6 | 32);
}

TEST(CorrespondenciaEscenario, MapsRoomsIntoTheTown) {
  GestorNotacion notacion;
  const auto lee = [&](const std::string& claves) {
    return CorrespondenciaEscenario::Lee(notacion.LeeTexto("[ " + claves + " ]")->Raiz());
  };
  EXPECT_FALSE(lee("").Tiene());
  EXPECT_EQ(lee(".CORRESPONDENCIA [ .TIPO SINCRONA ]").MapeaPunto({1, 2, 3}), (Vector3{1, 2, 3}));
  EXPECT_EQ(lee(".CORRESPONDENCIA [ .TIPO PUNTUAL .PUNTO ( 4 5 6 ) ]").MapeaPunto({1, 2, 3}),
            (Vector3{4, 5, 6}));
  // Twice as large, a quarter turn to the left.
  const auto casa = lee(R"(.CORRESPONDENCIA [ .PUNTO_0_INTERIOR ( 10 10 0 ) .PUNTO_1_INTERIOR ( 20 30 0 )
      .PUNTO_EXTERIOR ( 100 200 5 ) .VECTOR_DIRECCION ( 0 1 0 ) .VECTOR_DIMENSION ( 20 40 9 ) ])");
  // The room is 10 by 20 and the house 20 by 40, hence the factor 2. The point lies (5, 0) from
  // the first corner, which grows to (10, 0), turns to (0, 10) and is added to (100, 200).
  const Vector3 p = casa.MapeaPunto({15, 10, 3});
  EXPECT_NEAR(p.x, 100, 0.01);
  EXPECT_NEAR(p.y, 210, 0.01);
  EXPECT_EQ(p.z, 5) << "a house without height";
  // The middle of the room is (5, 10) from its corner. Doubled it is (10, 20), turned (-20, 10),
  // so x is 100 - 20.
  EXPECT_NEAR(casa.PuntoCentral({}).x, 80, 0.01);
}

TEST(ZonaVistaAdicional, ShowsWhatLiesOnItsSide) {
  GestorNotacion notacion;
  const auto lee = [&](const std::string& claves) {
    return ZonaVistaAdicional::Lee(notacion.LeeTexto("[ " + claves + " ]")->Raiz());
  };
  const ProyeccionVista arriba(0, 1u << 30);
  // The range runs through zero, from 300 up to 360 and on to 40, so its first number may be
  // greater than its second.
  const ZonaVistaAdicional giros = lee(".ANGULOS_VISIBLE ( 300 40 )");
  EXPECT_TRUE(giros.SeVeDesde(mates::DeGrados(350)));
  EXPECT_TRUE(giros.SeVeDesde(mates::DeGrados(20)));
  EXPECT_FALSE(giros.SeVeDesde(mates::DeGrados(180)));

  const std::string recta = ".RECTA_SEPARADORA ( ( 0 0 ) ( 0 10 ) ) ";
  EXPECT_TRUE(lee(recta).SeVe({-5, 5, 0}, arriba, 0)) << "a line alone decides nothing";
  // With a height range the line takes effect: points on the side of positive x are seen, if their
  // height is also between 0 and 20.
  const ZonaVistaAdicional lado = lee(recta + ".RANGO_ZETAS ( 0 20 )");
  EXPECT_TRUE(lado.SeVe({5, 5, 10}, arriba, 0));
  EXPECT_FALSE(lado.SeVe({-5, 5, 10}, arriba, 0));
  EXPECT_FALSE(lado.SeVe({5, 5, 30}, arriba, 0));

  const ZonaVistaAdicional ventana = lee(R"(.ZONA_SELECCION_DETERMINA_VISIBILIDAD 1
      .ZONASELECCION ( [ .VISTA 2 .POLY ( ( 0 0 ) ( 10 0 ) ( 10 -10 ) ( 0 -10 ) ) ] [ .VISTA 9 .POLY ( ( 0 0 ) ) ] ))");
  // Seen from above, y is turned over in the picture: (5, 5) falls on (5, -5), inside the outline.
  // View 1 has no outline, so there the point outside it is seen too.
  EXPECT_TRUE(ventana.SeVe({5, 5, 0}, arriba, 2));
  EXPECT_FALSE(ventana.SeVe({15, 5, 0}, arriba, 2));
  EXPECT_TRUE(ventana.SeVe({15, 5, 0}, arriba, 1));
}

}  // namespace
