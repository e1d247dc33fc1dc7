#include "Juego/Partida.h"

#include <gmock/gmock.h>

#include "EntornoPartida.h"
#include "Juego/Bicho.h"

using PartidaTest = EntornoPartida;

namespace {
constexpr const char* kDos =
    ".BICHOS ( [ .TOKEN A .BANDO ALIADO .POS [ .ESC YARD .XYZ ( 100 200 50 ) ] .LISTAS ( EJEC VISI ) ]"
    " [ .TOKEN B .BANDO ALEMAN .POS [ .ESC YARD .XYZ ( 300 200 50 ) ] .COMPORTAMIENTO ( ComporGenerico [ ] )"
    " .LISTAS ( EJEC VISI SELE ) ] )";
}

TEST_F(PartidaTest, StartsTicksAndEnds) {
  ASSERT_TRUE(Arranca(kDos));
  EXPECT_EQ(mundo, &partida->GetMundo());
  for (int i = 0; i < 10; ++i) partida->Actualiza(i % 2 == 0);
  EXPECT_EQ(partida->GetTick(), 5);
  Bicho* a = mundo->BuscaBichoPorToken("a");
  ASSERT_TRUE(a);
  EXPECT_EQ(a->GetPosicion(), (Vector3{100, 200, 10}));
  Partida::Termina();
  EXPECT_FALSE(partida || mundo);
}

TEST_F(PartidaTest, SavesAndLoads) {
  ASSERT_TRUE(Arranca(kDos));
  for (int i = 0; i < 3; ++i) partida->Actualiza(true);
  const uint32_t suma = partida->GetSuma();
  ASSERT_TRUE(partida->Graba("OUTPUT\\ONE.SAV"));
  ASSERT_TRUE(Partida::Carga("OUTPUT\\ONE.SAV"));
  EXPECT_EQ(partida->GetSuma(), suma);
}
