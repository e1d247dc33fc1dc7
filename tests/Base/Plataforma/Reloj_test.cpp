#include "Base/Plataforma/Reloj.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace plataforma;

TEST(Reloj, WaitsToAnAbsoluteSchedule) {
  const int64_t principio = Cuenta();
  int64_t menosTarde = kFrecuencia;
  for (int i = 1; i <= 20; ++i) {
    const int64_t cuando = principio + i * kFrecuencia / 100;
    EsperaHasta(cuando);
    EXPECT_GE(Cuenta(), cuando);
    menosTarde = std::min(menosTarde, Cuenta() - cuando);
  }
  EXPECT_LT(menosTarde, kFrecuencia / 20) << "a busy machine is late for some, but not for all";
}

TEST(Reloj, MovedByHandItNeverWaits) {
  static int64_t ahora;
  ahora = 5'000'000'000'000;
  PonReloj([] { return ahora; });
  EsperaHasta(ahora + 3600 * kFrecuencia);
  EXPECT_EQ(Cuenta(), ahora);
  EXPECT_EQ(Milisegundos(), static_cast<uint32_t>(5'000'000'000));
  PonReloj(nullptr);
  EXPECT_NE(Cuenta(), ahora);
}
