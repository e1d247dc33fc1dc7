#include "Base/utils/Configuracion.h"
#include "EntornoMenus.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Perfiles/Perfil.h"
#include "comun/DiscoLleno.h"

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
  Pulsa(tecla::kEnter);  // no: play on
  EXPECT_EQ(pantalla(), TipoPantalla::Juego);
  Pulsa(tecla::kEsc);
  Pulsa(tecla::kArriba);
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

TEST_F(EntornoMenus, ABriefingAloneLeadsBackToTheListAndCountsForNothing) {
  const auto pantalla = [] { return gestorAplicacion->GetTipoPantalla(); };
  ASSERT_TRUE(Arranca());
  Frames(2);
  Pulsa(tecla::kEnter);  // missions
  for (const bool acaba : {false, true}) {
    Pulsa(tecla::kArriba);
    Pulsa(tecla::kDerecha);  // play only the briefing
    Pulsa(tecla::kAbajo);
    Pulsa(tecla::kEnter);
    ASSERT_EQ(pantalla(), TipoPantalla::Briefing);
    gestorAplicacion->PideResultado({PaginaResultado::Exito, ""});
    if (!acaba) Pulsa(tecla::kEsc);
    for (int i = 0; i < 3000 && pantalla() == TipoPantalla::Briefing; ++i) Frames(1);
    EXPECT_EQ(pantalla(), TipoPantalla::Menus);
    EXPECT_EQ(partida, nullptr);
  }
  EXPECT_EQ(perfil->GetProgreso()->BuscaMision({"POZO", "IS"})->mejorTiempo[Dificultad::Facil], std::nullopt);
  Pulsa(tecla::kEnter);  // and now the mission
  Pulsa(tecla::kEsc);
  EXPECT_EQ(pantalla(), TipoPantalla::Juego);
}

// Also those that the player's progress says nothing about, or of which it knows only what was there before.
TEST_F(EntornoMenus, SavedGamesSayWhatTheyAre) {
  ASSERT_TRUE(Arranca({"-Warp", "IS"}));
  Frames(60);
  constexpr int kF5 = 0x74;
  Pulsa(kF5);
  ASSERT_TRUE(perfil->HayRapida());
  sistemaFicheros->EsperaEscritos();
  namespace fs = std::filesystem;
  fs::copy(carpeta / "OUTPUT/QS0000.SAV", carpeta / "OUTPUT/P0000002.SAV");
  std::ofstream(carpeta / "OUTPUT/P0000001.SAV") << "SAVT, or not";
  gestorPerfiles->DescribeSlot(perfil->id, 2, {"The well key", "2020-01-01 12:00", "0:10:00"});
  const std::vector<EntradaMenu> filas = kMenuCargar.filas[0].entradas();
  EXPECT_EQ(filas[0].texto, "Quick save: IS");
  EXPECT_EQ(filas[3].texto, "IS");
  EXPECT_TRUE(filas[0].detalle.ends_with(" played 0:00:02")) << filas[0].detalle;
  EXPECT_EQ(filas[0].detalle, filas[3].detalle);
  EXPECT_TRUE(filas[2].texto.empty());
  EXPECT_TRUE(filas[2].detalle.starts_with("20")) << filas[2].detalle;
}

TEST_F(EntornoMenus, WhoeverChangesASettingLearnsThatItCantBeKept) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  configuracion->SetModoVideo(1);
  sistemaFicheros->EsperaEscritos();
  EXPECT_FALSE(gestorAplicacion->HayAviso());
  const DiscoLleno lleno;
  configuracion->SetModoVideo(2);
  sistemaFicheros->EsperaEscritos();
  EXPECT_TRUE(gestorAplicacion->HayAviso());
}
