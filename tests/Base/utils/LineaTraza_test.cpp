#include "Base/utils/LineaTraza.h"

#include <gtest/gtest.h>

#include "Base/utils/ComprobadorSecuenciaTeclas.h"

TEST(LineaTraza, ShowsTheStartOfATextForAWhile) {
  LineaTraza linea;
  EXPECT_EQ(linea.Texto(), "");
  linea.Pon(std::string(300, 'x'));
  for (int i = 0; i < 74; ++i) linea.Actualiza();
  EXPECT_EQ(linea.Texto(), std::string(255, 'x'));
  linea.Actualiza();
  EXPECT_EQ(linea.Texto(), "");
  linea.Pon("A");
  linea.Limpia();
  EXPECT_EQ(linea.Texto(), "");
}

TEST(ComprobadorSecuenciaTeclas, CompletesOnTheWholeWordOnly) {
  const struct {
    std::string_view palabra, tecleado, completa;  // + where the word is complete
  } casos[] = {{"ABC", "ABCABC", "..+..+"},
               {"ABC", "ABAABC", ".....+"},
               {"ABC", "AxBC", "...."},
               {"A", "AAb", "++."},
               {"", "ab", ".."},
               {"AB", std::string_view("AB\0AB", 5), ".+..+"}};
  for (const auto& caso : casos) {
    ComprobadorSecuenciaTeclas comprobador(caso.palabra);
    std::string completa;
    for (char c : caso.tecleado) completa += comprobador.Tecla(c) ? '+' : '.';
    EXPECT_EQ(completa, caso.completa) << caso.palabra;
  }
}
