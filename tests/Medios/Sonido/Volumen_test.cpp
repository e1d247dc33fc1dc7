#include "Medios/Sonido/Volumen.h"

#include <gtest/gtest.h>

TEST(Volumen, HalfAsLoudIsTenDecibelsLess) {
  const struct {
    float volumen;
    int decibelios;
  } casos[] = {{-1, -10000},   {0, -10000},   {0.009f, -10000}, {0.01f, -6643},
               {0.25f, -2000}, {0.5f, -1000}, {1, 0},           {7, 0}};
  for (const auto& c : casos) EXPECT_EQ(VolumenADecibelios(c.volumen), c.decibelios) << c.volumen;
}

TEST(Volumen, PanTakesFromTheOtherSide) {
  for (const auto& [pan, decibelios] :
       {std::pair{0.0f, 0}, {0.5f, 1000}, {-0.5f, -1000}, {1, 10000}, {-3, -10000}})
    EXPECT_EQ(PanADecibelios(pan), decibelios) << pan;
}
