#include "Base/utils/SumaXor8.h"

#include <gtest/gtest.h>

#include <array>

TEST(SumaXor8, WholeGroupsAndTheRest) {
  const std::array<uint8_t, 9> bytes = {1, 2, 3, 4, 5, 6, 7, 8, 9};
  SumaXor8 entera, aTrozos;
  entera.Anade(bytes);
  EXPECT_EQ(entera, (SumaXor8{0x04030208, 0x08070605}));
  aTrozos.Anade(std::span(bytes).first(8));
  aTrozos.Anade(std::span(bytes).subspan(8));
  EXPECT_EQ(aTrozos, entera);
}
