#include "Base/utils/Numeros.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <random>
#include <string>

TEST(Numeros, RealsRoundLikeTheCLibrary) {
  std::mt19937_64 azar(1);
  for (int i = 0; i < 20000; ++i) {
    std::string texto = std::to_string(azar() >> azar() % 60);
    if (azar() % 4) texto.insert(azar() % (texto.size() + 1), ".");
    if (azar() % 2) texto.insert(0, "-");
    if (azar() % 8 == 0) texto += "e" + std::to_string(static_cast<int>(azar() % 700) - 350);
    ASSERT_EQ(RealDeTexto(texto), std::strtod(texto.c_str(), nullptr)) << texto;
  }
}
