#include "EntornoMenus.h"
#include "Juego/Partida/Partida.h"

// From the first menu through a mission and back, with the keys alone, as on a first day and on the next.
TEST_F(EntornoMenus, AMissionIsPlayedSavedLeftAndGoneOnWith) {
  const auto pantalla = [] { return gestorAplicacion->GetTipoPantalla(); };
  ASSERT_TRUE(Arranca());
  Frames(2);
  Pulsa(tecla::kEnter);  // missions
  Pulsa(tecla::kEnter);  // the first one
  Pulsa(tecla::kEsc);    // without its briefing
  Frames(30);
  ASSERT_EQ(pantalla(), TipoPantalla::Juego);
  EXPECT_GT(partida->GetTick(), 25);

  Pulsa(tecla::kEsc);
  EXPECT_EQ(pantalla(), TipoPantalla::MenuEnJuego);
  const int32_t guardado = partida->GetTick();
  Pulsa(tecla::kAbajo);
  Pulsa(tecla::kEnter);  // save
  Pulsa(tecla::kEnter);  // in the first place
  EXPECT_EQ(partida->GetTick(), guardado);
  EXPECT_TRUE(std::filesystem::exists(carpeta / "OUTPUT/P0000000.SAV"));
  EXPECT_EQ(perfil->GetProgreso()->slots[0][0], "The well key");
  Pulsa(tecla::kEsc, 2);
  Frames(40);
  EXPECT_GT(partida->GetTick(), guardado + 30);

  Pulsa(tecla::kEsc);
  Pulsa(tecla::kAbajo, 2);
  Pulsa(tecla::kEnter);  // load
  Pulsa(tecla::kEnter);  // the only one
  EXPECT_EQ(pantalla(), TipoPantalla::Juego);
  EXPECT_LE(partida->GetTick(), guardado + 2);

  Pulsa(tecla::kEsc);
  Pulsa(tecla::kArriba);  // round to the last row: leave
  Pulsa(tecla::kEnter);
  Pulsa(tecla::kEnter);  // no
  EXPECT_EQ(pantalla(), TipoPantalla::MenuEnJuego);
  Pulsa(tecla::kEnter);
  Pulsa(tecla::kIzquierda);
  Pulsa(tecla::kEnter);  // yes
  EXPECT_EQ(pantalla(), TipoPantalla::Menus);
  EXPECT_EQ(partida, nullptr);

  ASSERT_TRUE(Arranca());
  Frames(2);
  Pulsa(tecla::kAbajo);
  Pulsa(tecla::kEnter);
  Pulsa(tecla::kEnter);
  EXPECT_EQ(pantalla(), TipoPantalla::Juego);
  EXPECT_LE(partida->GetTick(), guardado + 2);

  // A game that doesn't read leads back to where it was chosen.
  Pulsa(tecla::kEsc);
  std::ofstream(carpeta / "OUTPUT/P0000000.SAV") << "SAVT, or not";
  Pulsa(tecla::kAbajo, 2);
  Pulsa(tecla::kEnter, 2);
  EXPECT_EQ(pantalla(), TipoPantalla::MenuEnJuego);
  Pulsa(tecla::kEnter);   // told
  Pulsa(tecla::kEsc, 2);  // past the list of games, back to the mission
  EXPECT_EQ(pantalla(), TipoPantalla::Juego);
}
