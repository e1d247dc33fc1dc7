#include "Base/Plataforma/Reloj.h"

#include <gtest/gtest.h>

using namespace plataforma;

TEST(Reloj, WaitsToAnAbsoluteSchedule) {
  const int64_t principio = Cuenta();
  for (int i = 1; i <= 20; ++i) {
    EsperaHasta(principio + i * kFrecuencia / 100);
    EXPECT_GE(Cuenta(), principio + i * kFrecuencia / 100);
  }
  EXPECT_LT(Cuenta() - principio, 10 * kFrecuencia);  // a busy machine may take its time, but not for ever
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
