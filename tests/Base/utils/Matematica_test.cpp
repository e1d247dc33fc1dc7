#include "Base/utils/Matematica.h"

#include <gtest/gtest.h>

using namespace mates;

TEST(Matematica, AgreesWithTheCLibrary) {
  for (double r = -20; r < 20; r += 0.0137) {
    EXPECT_NEAR(Seno(r), std::sin(r), 1e-15) << r;
    EXPECT_NEAR(Coseno(r), std::cos(r), 1e-15) << r;
    const double x = std::cos(r) * 7, y = std::sin(r) * 7;
    EXPECT_NEAR(ArcoTangente2(y, x), std::atan2(y, x), 2e-15) << r;
  }
}

TEST(Matematica, BinaryAngles) {
  EXPECT_EQ(DeGrados(90), 0x40000000u);
  EXPECT_EQ(DeGrados(-90), 0xC0000000u);
  EXPECT_EQ(DeGrados(720), 0u);
  EXPECT_EQ(DeGrados(1), 11930464u);
  EXPECT_EQ(AnguloDe(-1, 0), 0x80000000u);
  EXPECT_EQ(SenoDe(0x40000000u), 1.0);
  EXPECT_EQ(CosenoDe(0x80000000u), -1.0);
}

TEST(Matematica, WithoutDirectionOrRange) {
  EXPECT_EQ(Unitario({0, 0}), (Punto2{0, 0}));
  EXPECT_EQ(ArcoTangente2(0, 0), 0);
  EXPECT_EQ(AEntero(1e30), 2147483647);
  EXPECT_EQ(AEntero(NAN), 0);
}

TEST(Matematica, RoundsDownAndUp) {
  for (const double x :
       {-3.0, -2.5, -0.0001, 0.0, 0.25, 2.0, 7.9999, 1e9 + 0.5, 2147483647.0, -2147483648.0}) {
    EXPECT_EQ(Suelo(x), std::floor(x)) << x;
    EXPECT_EQ(Techo(x), std::ceil(x)) << x;
  }
  EXPECT_EQ(Suelo(-1e30), std::numeric_limits<int32_t>::min());
  EXPECT_EQ(Techo(1e30), std::numeric_limits<int32_t>::max());
}
