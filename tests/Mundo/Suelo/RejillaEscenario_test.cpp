#include "Mundo/Suelo/RejillaEscenario.h"

#include "Mundo/EntornoMundo.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

class RejillaEscenarioTest : public EntornoMundo {
 protected:
  std::vector<std::string> Tokens(const auto& lista) {
    std::vector<std::string> tokens;
    for (const Bicho* bicho : lista) tokens.emplace_back(bicho->token.Vista());
    return tokens;
  }
  static void Mueve(Bicho& bicho, float x, float y) { bicho.PonPosicion({{x, y, 10}, bicho.GetSector()}, 0); }
  using Tokens_ = std::vector<std::string>;
};

}  // namespace

TEST_F(RejillaEscenarioTest, EveryTickFilesThemAnew) {
  RejillaEscenario& rejilla = patio->Rejilla();
  Bicho &a = Pon("A", ".BANDO ALIADO", 64), &b = Pon("B", ".BANDO ALEMAN", 100), &lejos = Pon("FAR");
  Mueve(lejos, -3000, 5000);
  for (Bicho* bicho : {&b, &a, &lejos}) rejilla.InsertaBicho(*bicho);
  const Celda celda = rejilla.GetCuadricula().GetCelda({64, 200});
  EXPECT_EQ(celda, (Celda{1, 3}));
  EXPECT_EQ(Tokens(rejilla.Bichos(celda)), (Tokens_{"A", "B"}));
  EXPECT_TRUE(rejilla.HayAliados() && rejilla.HayAliados(celda));
  rejilla.Olvida(a);
  EXPECT_EQ(Tokens(rejilla.Bichos(celda)), Tokens_{"B"});
  rejilla.Vacia();
  EXPECT_TRUE(rejilla.Bichos(celda).empty());
  EXPECT_FALSE(rejilla.HayAliados());
}

TEST_F(RejillaEscenarioTest, ThingsStayRegisteredUntilTheyAreTakenOut) {
  RejillaEscenario& rejilla = patio->Rejilla();
  Bicho &mina = Pon("MINE", ".VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 4 ] )"), &vacio = Pon("BODILESS");
  Mueve(mina, 128, 192);  // where four cells meet
  Mueve(vacio, 128, 192);
  rejilla.RegistraPorRadio(mina);
  rejilla.RegistraPorRadio(vacio);
  rejilla.RegistraEnCelda(mina);
  const auto cuantas = [&](auto lista) {
    size_t n = 0;
    for (int fila = 0; fila < rejilla.GetCuadricula().Filas(); ++fila)
      for (int columna = 0; columna < rejilla.GetCuadricula().Columnas(); ++columna)
        n += (rejilla.*lista)({columna, fila}).size();
    return n;
  };
  rejilla.Vacia();
  EXPECT_EQ(cuantas(&RejillaEscenario::PorRadio), 4);
  EXPECT_EQ(Tokens(rejilla.PorRadio({1, 2})), Tokens_{"MINE"});
  EXPECT_EQ(cuantas(&RejillaEscenario::EnCelda), 1);
  Mueve(mina, 700, 700);
  rejilla.QuitaPorRadio(mina);
  rejilla.QuitaDeCelda(mina);
  EXPECT_EQ(cuantas(&RejillaEscenario::PorRadio) + cuantas(&RejillaEscenario::EnCelda), 0);
}
