// What missions write out: routes, the invasion map, and the curves of rails.
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/BancoRutas.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/CurvaHermite.h"
#include "Mundo/EntornoMundo.h"

using Rutas = EntornoMundo;

static std::vector<uint8_t> Bytes(auto serializa) {
  FlujoEscritura flujo;
  serializa(flujo);
  return {flujo.Datos().begin(), flujo.Datos().end()};
}

TEST_F(Rutas, ThereAndBackBecomesALoopWithItsDoorsTheOtherWayRound) {
  RutaPredefinida ruta;
  ASSERT_TRUE(ruta.Lee(Lee(R"([ .NOMBRE AB12 .VEL 2 .ESCALAS (
      ( IR_A_PUNTO [ .XYZ ( 5 5 10 ) .ESC YARD .MODO CORRIENDO ] ) ( agacharse ) ( SILBAR [ ] )
      ( IR_A_TRANSFER [ .IDA OUT .VEL 3 ] ) ( ESPERAR [ .TIEMPO 9 ] )
      ( IR_A_PUNTO [ ] ) ( ENCARARSE [ .ANGULO 90 ] ) ) ])")));
  std::vector<size_t> tipos;
  for (const PuntoRuta& punto : ruta.Puntos()) tipos.push_back(punto.paso.index());
  EXPECT_EQ(tipos, (std::vector<size_t>{1, 2, 0, 8, 6, 1, 7, 8, 6}));
  EXPECT_EQ(ruta.tipo, RutaPredefinida::Tipo::Loop);
  EXPECT_EQ(ruta.Id(), 0x41423132u);
  const auto& primero = std::get<rutina::IrAPunto>(ruta.Puntos()[0].paso);
  EXPECT_TRUE(primero.lugar.sector && primero.velocidad == 2 && primero.modo == rutina::Modo::Corriendo);

  DatosPuerta datos;
  Bicho& fuera = Pon("OUT");
  fuera.datosTipo = &datos;
  datos.puertaAsociada = &Pon("IN");
  EXPECT_EQ(std::get<rutina::IrATransfer>(ruta.GetPunto({&ruta, 3})->paso).enUso, &fuera);
  EXPECT_EQ(std::get<rutina::IrATransfer>(ruta.GetPunto({&ruta, 7})->paso).enUso, datos.puertaAsociada);
  EXPECT_FALSE(ruta.Lee(Lee("[ .ESCALAS ( ( SILBAR ) ) ]")));
}

TEST_F(Rutas, WhatIsMisspeltIsReported) {
  RutaPredefinida ruta;
  testing::internal::CaptureStderr();
  EXPECT_TRUE(ruta.Lee(Lee(R"([ .NOMBRE YARD .TIPO LOPE .ESCALAS (
      ( IR_A_PUNTO [ .XYZ ( 5 5 10 ) .ESC YARD .MODO ANDANDO ] ) ( IR_A_PUNTOO [ ] )
      ( IR_A_PUNTO [ .XYZ ( 5 5 10 ) .ESC YORD ] ) ( IR_A_PUNTO [ .XYZ ( 5 5 10 ) .ESC YARD .MODO VOLANDO ] ) ) ])")));
  const std::string partes = testing::internal::GetCapturedStderr();
  EXPECT_EQ(std::ranges::count(partes, '\n'), 5) << partes;
  for (const char* parte :
       {"TIPO LOPE", "there is no scenario YORD", "stop 2 is left out: there is no command IR_A_PUNTOO",
        "stop 3 is left out: its XYZ lies below or beside the ground of the ESC YORD", "MODO VOLANDO"})
    EXPECT_NE(partes.find(parte), std::string::npos) << partes;
}

TEST_F(Rutas, EachKindEndsItsOwnWay) {
  // For each of five advances: the stop, or '-' for none, and the answer.
  const std::pair<const char*, const char*> casos[] = {{"LOOP", "00 10 00 10 04 "},
                                                       {"JUMP", "00 10 01 10 01 "},
                                                       {"EXIT", "00 10 -2 -0 -0 "},
                                                       {"STOPPED", "00 10 -3 -3 -3 "},
                                                       {"TOTAL_STOPPED", "00 10 -0 -0 -0 "}};
  for (const auto& [tipo, esperado] : casos) {
    RutaPredefinida ruta;
    ASSERT_TRUE(ruta.Lee(Lee(std::string("[ .TIPO ") + tipo +
                             " .BUCLE [ .ITERACIONES 2 ] .ESCALAS ( ( BUCEAR ) ( EMERGER ) ) ]")));
    CursorRuta cursor{&ruta};
    std::string visto;
    for (int i = 0; i < 5; ++i) {
      const int avance = static_cast<int>(ruta.Avanza(cursor));
      visto += (ruta.GetPunto(cursor) ? std::to_string(cursor.indice) : "-") + std::to_string(avance) + " ";
    }
    EXPECT_EQ(visto, esperado) << tipo;
  }
}

TEST_F(Rutas, ABankAndItsCursorComeBackFromASavedGame) {
  BancoRutas banco, cargado;
  CursorRuta cursor, cursorCargado;
  ASSERT_TRUE(banco.Lee(&Lee(R"([ .RUTA_POR_DEFECTO noche .RUTAS (
      [ .ESCALAS ( ( POSE_COSTUMBRISTA [ .POSES ( [ .ANIMACION1 ANDAR ] ) ] ) ) ]
      [ .NOMBRE NOCHE .BUCLE [ ] .ESCALAS ( ( LANZAR_TRIGGER [ .TRIGGER ALAR ] ) ) ]
      [ .ESCALAS ( ( BUCEAR ) ) ] ) ])"),
                        cursor));
  EXPECT_EQ(cursor.ruta->nombre, "NOCHE");
  EXPECT_FALSE(banco.SeleccionaPorNombre("noche", cursor));
  ASSERT_TRUE(banco.SiguienteRuta(cursor));
  cursor.ruta->Avanza(cursor);

  const auto bytes = Bytes([&](auto& f) { banco.Serializa(f), banco.SerializaCursor(f, cursor, nullptr); });
  FlujoLectura flujo(bytes);
  cargado.Serializa(flujo);
  cargado.SerializaCursor(flujo, cursorCargado, nullptr);
  ASSERT_FALSE(flujo.Fallo()) << flujo.Motivo();
  EXPECT_EQ(bytes, Bytes([&](auto& f) {
              cargado.Serializa(f), cargado.SerializaCursor(f, cursorCargado, nullptr);
            }));
  EXPECT_EQ(
      std::get<rutina::PoseCostumbrista>(cursorCargado.ruta->GetPunto(cursorCargado)->paso).poses.size(), 1u)
      << "of the two without a name, the one that it was on";
}

TEST_F(Rutas, TheInvasionMapKnowsItsWaysAndWhenTheyWereTaken) {
  DatosAlambrada datos;
  Pon("WIRE").datosTipo = &datos;
  const std::string nodos = R"([ .NODOS ( [ .ID 1 .ESC YARD .POS ( 10 10 10 ) .TOKEN GATE ]
      [ .ID 2 .ESC YARD .POS ( 500 10 10 ) ] [ .ID 3 .ESC YARD .POS ( 900 10 10 ) .TOKEN WELL ] ) )";
  MI_Mapa& mapa = mundo->Caminos().mapaInvasion;
  EXPECT_FALSE(mapa.Lee(Lee(nodos + ".ARISTAS ( [ .ID 1 .NODO_A 1 .NODO_B 9 ] ) ]")));
  ASSERT_TRUE(mapa.Lee(Lee(nodos + R"(.ARISTAS ( [ .ID 7 .NODO_A 1 .NODO_B 2 .ALAMBRADA_VUELTA WIRE ]
      [ .ID 8 .NODO_A 2 .NODO_B 3 .VUELTA 0 .RUTA SENDA ] [ .ID 9 .NODO_A 2 .NODO_B 2 ] ) ])")));
  using enum AristaInvasion::Sentido;
  AristaInvasion &alambre = *mapa.BuscaArista(7), &senda = *mapa.BuscaArista(8);
  EXPECT_EQ(mapa.BuscaNodo(2)->aristas.size(), 2u);
  EXPECT_TRUE(!alambre.Usable(kIda) && alambre.Usable(kVuelta) && senda.Usable(kIda) &&
              !senda.Usable(kVuelta));
  datos.rota = true;
  EXPECT_TRUE(alambre.Usable(kIda));
  EXPECT_EQ(mapa.TokenNodoMasCercano({{480, 10, 10}, patio->GetSector(0)}), "WELL");

  alambre.Tomada();
  mapa.CierraNodo("WELL");
  mundo->Actualiza();
  FlujoLectura flujo(Bytes([&](auto& f) { mapa.Serializa(f); }));
  alambre.recencia = senda.recencia = 0;
  mapa.Serializa(flujo);
  EXPECT_EQ(alambre.recencia, 1023);
  EXPECT_TRUE(senda.Cerrada());
}

TEST(CurvaHermite, ItIsMeasuredAndFollowedOntoTheNext) {
  CurvaHermite recta, arco;
  recta.Define({0, 0}, {10, 0}, {10, 0}, {10, 0});
  arco.Define({10, 0}, {30, 20}, {33, 0}, {0, 33});
  EXPECT_EQ(recta.Muestras(), 10u);
  EXPECT_FLOAT_EQ(recta.Longitud(0.25f), 10);
  EXPECT_NEAR(arco.Longitud(0.01f), 31.4, 0.1);
  EXPECT_EQ(arco.TangenteEnParametro(1), (Punto2{0, 33}));
  EXPECT_NEAR(recta.DistanciaAPunto({5, 3}, 0.1f), 3, 1e-4);
  EXPECT_NEAR(recta.ParametroADistancia(3.5f, 0.1f), 0.4, 1e-4);

  EXPECT_NEAR(recta.AvanzaDistancia(0.2f, 3.3f).t, 0.53, 0.001);
  EXPECT_TRUE(recta.AvanzaDistancia(0.8f, 5).enTope);
  const auto lugar = recta.AvanzaDistancia(0.8f, 5, &arco);
  ASSERT_TRUE(lugar.enSiguiente);
  EXPECT_NEAR(LongitudCuadrada(arco.PuntoEnParametro(lugar.t) - Punto2{8, 0}), 25, 0.02);
}
