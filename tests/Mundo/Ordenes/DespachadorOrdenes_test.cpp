#include "Mundo/Ordenes/DespachadorOrdenes.h"

#include <gtest/gtest.h>

#include "EntornoOrdenes.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Oyente.h"

using V = VerboOrden;

namespace {

void Anade(std::string& bytes, auto valor) {
  bytes.append(reinterpret_cast<const char*>(&valor), sizeof valor);
}

}  // namespace

class DespachadorOrdenesTest : public EntornoOrdenes {
 protected:
  DespachadorOrdenesTest() {
    actor.SetComportamiento(std::make_unique<Oyente>(oidas));
    controlPersonajes = &control;
    control.enRed = true;
  }
  ~DespachadorOrdenesTest() override { controlPersonajes = nullptr; }

  std::string Codifica(const Orden& orden) {
    DespachadorOrdenes despachador;
    despachador.Emite(actor, orden);
    const auto lote = despachador.VaciaCola();
    return {lote.bytes.begin(), lote.bytes.end()};
  }
  static void Ejecuta(const std::string& bytes, uint32_t ordenes) {
    DespachadorOrdenes().Ejecuta({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, ordenes);
  }

  ControlPersonajes control;
  std::vector<Orden> oidas;
  Bicho& actor = Pon("SOLDIER");
};

TEST_F(DespachadorOrdenesTest, WhoPlaysAloneIsObeyedAtOnce) {
  control.enRed = false;
  DespachadorOrdenes despachador;
  despachador.Emite(actor, Llena(V::VETE_A_PUNTO));
  ASSERT_EQ(oidas.size(), 1u);
  EXPECT_EQ(std::get<operandos::Punto>(oidas[0].operandos).punto.sector, arrecife->GetSector(1));
  EXPECT_EQ(despachador.VaciaCola().ordenes, 0u);
}

TEST_F(DespachadorOrdenesTest, InANetworkGameOrdersWaitForTheirTick) {
  DespachadorOrdenes despachador;
  for (V verbo : {V::AGACHATE, V::ACUCHILLA, V::LEVANTATE}) despachador.Emite(actor, Llena(verbo));
  EXPECT_TRUE(oidas.empty());
  const auto lote = despachador.VaciaCola();
  EXPECT_EQ(lote.ordenes, 3u);
  EXPECT_TRUE(despachador.VaciaCola().bytes.empty());

  DespachadorOrdenes().Ejecuta(lote.bytes, lote.ordenes);
  ASSERT_EQ(oidas.size(), 3u);
  EXPECT_EQ(oidas[0].verbo, V::AGACHATE);
  EXPECT_EQ(std::get<operandos::Objetivo>(oidas[1].operandos).bicho, mundo->BuscaBichoPorToken("T1"));
  EXPECT_TRUE(oidas[1].modificador);
  EXPECT_EQ(oidas[1].jugador, 3);
}

// Machines of different builds play together, so every byte counts.
TEST_F(DespachadorOrdenesTest, EveryKindOfOrderHasItsLayout) {
  struct Caso {
    V verbo;
    // P: place, p: the same without a sector, T: entity, C: cable, I: number, B: bit, E: edge 2
    std::string_view operandos;
  };
  const Caso casos[] = {
      {V::AGACHATE, ""},
      {V::VETE_A_PUNTO, "P"},
      {V::ACUCHILLA, "BT"},
      {V::DISPARA_RIFLE_A_DUMMY, "T"},
      {V::AVANZA_SEGUN_PAD, "I"},
      {V::SALTA_VALLA, ""},
      {V::CENTRA_VENTANA_DRAMATICA, "II"},
      {V::CONDUCE_SEGUN_TECLADO, "BBBBBBBB"},
      {V::PEGATE_A_PARED, "PE"},
      {V::TREPA_PARED, "PPI"},
      {V::TREPA_PARED_CON_CABLE, "PPIC"},
      {V::TREPA_PARED_CON_VALLA, "PPIT"},
      {V::ESCALA_MURO, "PP"},
      {V::DUPLICA_Y_SUELTA, "TT"},
      {V::PASA_OBJETO, "TTTIIB"},
      {V::COLOCA_OBJETO, "TTIIB"},
      {V::MUEVETE_POR_PARED, "IP"},
      {V::SAL_DE_FACHADA, "Ip"},
      {V::PREGUNTA_A_BICHO, "I"},
      {V::NARCOTIZA_DESDE_INVENTARIO, "TT"},
      {V::CREA_CARGADOR, "TIIBBII"},
      {V::CARGA_EXPLOSIVO_EN_TRAMPA_CABLE, "TTP"},
      {V::LANZA_EVENTO, "I"},
  };
  for (const auto& [verbo, campos] : casos) {
    SCOPED_TRACE(BuscaVerbo(verbo)->nombre);
    std::string bytes("SOLDIER\0", 8);
    Anade(bytes, static_cast<uint16_t>(verbo));
    Anade(bytes, uint8_t{1});
    Anade(bytes, int32_t{3});
    int lugares = 0, bichos = 0, numeros = 0, bits = 0;
    for (char campo : campos) {
      if (campo == 'P' || campo == 'p')
        for (float f : {static_cast<float>(++lugares), 2.0f, 0.5f}) Anade(bytes, f);
      if (campo == 'P') Anade(bytes, int32_t{1}), Anade(bytes, int32_t{1});
      if (campo == 'T') bytes += "T" + std::to_string(++bichos) + '\0';
      if (campo == 'C') bytes += std::string("ROPE") + '\0';
      if (campo == 'I') Anade(bytes, int32_t{++numeros});
      if (campo == 'B') Anade(bytes, static_cast<uint8_t>(++bits % 2));
      if (campo == 'E') Anade(bytes, int32_t{2});
    }
    EXPECT_EQ(Codifica(Llena(verbo)), bytes);

    oidas.clear();
    Ejecuta(bytes + bytes, 2);
    ASSERT_EQ(oidas.size(), 2u);
    EXPECT_EQ(Codifica(oidas[1]), bytes);
  }

  const std::string fuera = Codifica({V::VETE_A_PUNTO, false, 0, operandos::Punto{}});
  EXPECT_TRUE(fuera.ends_with("\xFF\xFF\xFF\xFF\xAD\xEC\xFF\xFF"));
  Ejecuta(fuera, 1);
  EXPECT_EQ(std::get<operandos::Punto>(oidas.back().operandos).punto.sector, nullptr);
  EXPECT_TRUE(
      Codifica({V::ABRE_INVENTARIO, false, 0, operandos::Objetivo{}}).ends_with(std::string(5, '\0')));
}

TEST_F(DespachadorOrdenesTest, OrdersThatNobodyCanCarryOutAreLeftOut) {
  const std::string buena = Codifica(Llena(V::PEGATE_A_PARED));
  const auto con = [&](size_t desdeElFinal, char byte) {
    std::string otra = buena;
    otra[otra.size() - desdeElFinal] = byte;
    return otra;
  };
  struct Caso {
    const char* que;
    std::string primera;
    size_t oidas;  // of it and a good one behind it
  };
  const Caso casos[] = {
      {"a good one", buena, 2},
      {"an edge beyond the sector's", con(4, 4), 1},
      {"an edge below 0", con(1, '\x80'), 1},
      {"an unknown scenario", con(8, 2), 1},
      {"an unknown sector", con(12, 2), 1},
      {"a place that is no number", con(13, '\x7F').replace(buena.size() - 14, 1, "\xFF"), 1},
      {"an unknown actor", "x" + buena, 1},
      {"an unknown verb", buena.substr(0, 8) + "\xFF\xFF" + buena.substr(10), 0},
      {"no actor at all", std::string(40, 'x'), 0},
  };
  for (const Caso& caso : casos) {
    oidas.clear();
    Ejecuta(caso.primera + buena, 2);
    EXPECT_EQ(oidas.size(), caso.oidas) << caso.que;
  }
  oidas.clear();
  for (size_t n = 0; n < buena.size(); ++n) Ejecuta(buena.substr(0, n), 1);
  Ejecuta(buena, 0xFFFFFFFF);
  EXPECT_EQ(oidas.size(), 1u);
}
