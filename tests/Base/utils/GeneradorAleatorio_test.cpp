#include "Base/utils/GeneradorAleatorio.h"

#include <gtest/gtest.h>

TEST(GeneradorAleatorio, ItsNameDecidesItsDraws) {
  const struct {
    std::string_view nombre;
    int primero;
  } casos[] = {{"", 13289}, {"A", 4429}, {std::string_view("A\0B", 3), 4429}};
  for (const auto& caso : casos) EXPECT_EQ(GeneradorAleatorio(caso.nombre).Siguiente(), caso.primero);
  EXPECT_NE(GeneradorAleatorio("GUARDIA").Siguiente(), GeneradorAleatorio("guardia").Siguiente());

  // 0xE9 enters as -23.
  constexpr uint32_t semilla = (0x12345678u << 7) * static_cast<uint32_t>(-23) ^ 0xBACABEFA;
  EXPECT_EQ(GeneradorAleatorio("\xE9").Siguiente(),
            static_cast<int>((semilla * 214013 + 2531011) >> 16 & 0x7FFF));
}

TEST(GeneradorAleatorio, GoesOnAfterLoading) {
  GeneradorAleatorio azar("PATIO"), sinSembrar;
  azar.Siguiente();
  FlujoEscritura escritura;
  azar.Serializa(escritura);
  sinSembrar.Serializa(escritura);
  ASSERT_EQ(escritura.Datos().size(), 10u);

  FlujoLectura lectura({escritura.Datos().begin(), escritura.Datos().end()});
  GeneradorAleatorio cargado, otro("X");
  cargado.Serializa(lectura);
  otro.Serializa(lectura);
  EXPECT_TRUE(cargado.Sembrado());
  EXPECT_FALSE(otro.Sembrado());
  EXPECT_EQ(cargado.Siguiente(), azar.Siguiente());
}
