#include "Mundo/Ordenes/Orden.h"

#include <gmock/gmock.h>

#include "EntornoOrdenes.h"

using OrdenTest = EntornoOrdenes;
using V = VerboOrden;

TEST_F(OrdenTest, ANewOrderReplacesItsLike) {
  Bicho *a = mundo->BuscaBichoPorToken("T1"), *b = mundo->BuscaBichoPorToken("T2");
  Sector *suelo = patio->GetSector(0), *otro = arrecife->GetSector(0);
  const auto en = [&](float x, Sector* s) { return PosicionMundo{{x, 0, 0}, s}; };
  const auto a_ = [](V verbo, Operandos op = {}) { return Orden{verbo, false, 0, op}; };
  using namespace operandos;

  struct Caso {
    Orden anterior, nueva;
    bool sustituye;
  };
  const Caso casos[] = {
      {a_(V::VETE_A_PUNTO, Punto{en(0, suelo)}), a_(V::VETE_A_PUNTO, Punto{en(5, suelo)}), true},
      {a_(V::VETE_A_PUNTO, Punto{en(0, suelo)}), a_(V::VETE_A_PUNTO, Punto{en(6, suelo)}), false},
      {a_(V::VETE_A_PUNTO, Punto{en(0, suelo)}), a_(V::VETE_A_PUNTO, Punto{en(0, otro)}), false},
      {a_(V::VETE_A_PUNTO, Punto{en(0, nullptr)}), a_(V::VETE_A_PUNTO, Punto{en(0, nullptr)}), false},
      {a_(V::PEGATE_A_PARED, Borde{en(0, suelo), nullptr}), a_(V::VETE_A_PUNTO, Punto{en(0, suelo)}), false},
      {a_(V::COGE_BICHO, Objetivo{a}), a_(V::ACUCHILLA, Objetivo{a}), true},
      {a_(V::COGE_BICHO, Objetivo{b}), a_(V::ACUCHILLA, Objetivo{a}), false},
      {a_(V::NARCOTIZA_DESDE_INVENTARIO, DosBichosInventario{{a, b}}), a_(V::COGE_BICHO, Objetivo{a}), true},
      {a_(V::AGACHATE), a_(V::LADRA_DISTRAE), false},
      {a_(V::LADRA_DISTRAE), a_(V::LADRA_DISTRAE), true},
      {a_(V::DISPARA_PISTOLA_A_BICHO, Objetivo{a}), a_(V::DISPARA_PISTOLA_A_BICHO, Objetivo{a}), false},
      {a_(V::DISPARA_PISTOLA_A_BICHO, Objetivo{a}), a_(V::ENFUNDA_ARMA), true},
      {a_(V::GOLPEA_PARED, Borde{en(0, suelo), suelo->GetBorde(1)}),
       a_(V::PEGATE_A_PARED, Borde{en(1, suelo), suelo->GetBorde(1)}), true},
      {a_(V::GOLPEA_PARED, Borde{en(0, suelo), suelo->GetBorde(1)}),
       a_(V::PEGATE_A_PARED, Borde{en(1, suelo), suelo->GetBorde(2)}), false},
      {a_(V::ESCALA_MURO, DosPuntos{en(0, suelo), en(9, suelo)}),
       a_(V::ESCALA_MURO, DosPuntos{en(0, suelo), en(9, suelo)}), true},
      {a_(V::ESCALA_MURO, DosPuntos{en(0, suelo), en(9, suelo)}),
       a_(V::ESCALA_MURO, DosPuntos{en(0, suelo), en(9, otro)}), false},
      {a_(V::AGACHATE), a_(static_cast<V>(kNumVerbos)), false},
  };
  for (const Caso& caso : casos)
    EXPECT_EQ(OrdenSustituyeAnterior(caso.anterior, caso.nueva), caso.sustituye)
        << BuscaVerbo(caso.anterior.verbo)->nombre << " then " << &caso - casos;
}

TEST_F(OrdenTest, ASavedGameGivesBackEveryOrder) {
  for (int32_t verbo = 0; verbo < kNumVerbos; ++verbo) {
    SCOPED_TRACE(BuscaVerbo(static_cast<V>(verbo))->nombre);
    Orden orden = Llena(static_cast<V>(verbo)), cargada;
    FlujoEscritura antes, despues;
    Serializa(antes, orden);
    FlujoLectura lectura({antes.Datos().begin(), antes.Datos().end()});
    Serializa(lectura, cargada);
    ASSERT_FALSE(antes.Fallo() || lectura.Fallo()) << antes.Motivo() << lectura.Motivo();
    EXPECT_EQ(lectura.Restan(), 0u);
    EXPECT_EQ(cargada.verbo, orden.verbo);
    Serializa(despues, cargada);
    EXPECT_TRUE(std::ranges::equal(antes.Datos(), despues.Datos()));
  }
}

TEST_F(OrdenTest, OperandsBelongToTheirVerb) {
  Orden mala{V::VETE_A_PUNTO, false, 0, {}};
  FlujoEscritura escritura;
  Serializa(escritura, mala);
  EXPECT_THAT(escritura.Motivo(), testing::HasSubstr("another verb"));

  FlujoLectura lectura({kNumVerbos & 0xFF, kNumVerbos >> 8, 0, 0, 0});
  Serializa(lectura, mala);
  EXPECT_THAT(lectura.Motivo(), testing::HasSubstr("verb that doesn't exist"));
}
