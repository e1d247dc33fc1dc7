#include "Mision/Intendencia/FlagsMision.h"

#include "Mision/Intendencia/ModoDemo.h"
#include "Mundo/EntornoMundo.h"

using IntendenciaTest = EntornoMundo;

TEST_F(IntendenciaTest, OfTwoFlagsWithOneNameTheLaterCounts) {
  FlagsMision flags;
  flags.Lee(Lee("( OPEN CLOSED OPEN )"));
  EXPECT_EQ(flags.Indice("OPEN"), 2);
  EXPECT_EQ(flags.Indice("open"), -1);
  flags.Pon("OPEN", true);
  flags.Pon("NOWHERE", true);
  EXPECT_TRUE(flags.Valor(2));
  for (int i : {-1, 0, 1, 3}) EXPECT_FALSE(flags.Valor(i)) << i;
}

TEST_F(IntendenciaTest, ADemonstrationRunsForItsTicks) {
  ModoDemo demo;
  demo.Lee(Lee("[ .HAYMODODEMO 1 .TIEMPODEMO 3 .EVENTOALINICIO DEMO ]"));
  demo.Cuenta();
  EXPECT_FALSE(demo.HaTerminado()) << "it hasn't begun";
  EXPECT_EQ(demo.Arranca(), EventoDe("DEMO"));
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(demo.Corre());
    demo.Cuenta();
  }
  EXPECT_TRUE(demo.HaTerminado() && !demo.Corre());
  demo.Lee(Lee("[ .HAYMODODEMO 0 .TIEMPODEMO 3 ]"));
  EXPECT_FALSE(demo.Hay() || demo.HaTerminado());
}
