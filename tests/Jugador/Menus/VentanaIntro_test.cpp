#include "Base/Plataforma/Reloj.h"
#include "EntornoMenus.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "comun/HazVideo.h"

TEST_F(EntornoMenus, TheFilmGreetsOnceAndAKeyOrItsEndLeadsToTheMenu) {
  const auto disco = carpeta / "CD";
  std::filesystem::create_directories(disco / "DATA/VIDEOS");
  std::filesystem::copy(carpeta / "DATA2.PCK", disco);
  HazVideo((disco / "DATA/VIDEOS/INTRO.AVI").string(), true);
  setenv("BREVANTOS_DIRCD", disco.c_str(), 1);
  const auto seVe = [] {
    const uint16_t pixel = *ventanaPrincipal->dispositivo.Trasera().Fila(479);
    return pixel == 0xF800 || pixel == 0x001F;
  };

  ASSERT_TRUE(Arranca());
  Frames(2);
  EXPECT_TRUE(seVe());
  EXPECT_FALSE(StreamSonando(1));  // the menus' music waits for it
  Pulsa(tecla::kEnter);            // which chooses nothing in the menu below
  EXPECT_FALSE(seVe());
  EXPECT_TRUE(StreamSonando(1));
  Pulsa(tecla::kEnter, 2);
  Frames(5);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Briefing);
  gestorAplicacion->PideMenus();
  Frames(3);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Menus);
  EXPECT_FALSE(seVe());

  ASSERT_TRUE(Arranca());
  Frames(2);
  EXPECT_TRUE(seVe());
  for (const int64_t hasta = plataforma::Cuenta() + 10 * plataforma::kFrecuencia;
       seVe() && plataforma::Cuenta() < hasta;)
    Frames(1);
  EXPECT_FALSE(seVe());

  ASSERT_TRUE(Arranca());
  Frames(5);
  EXPECT_LE(dispositivoRaton->FramesInactivo(), 1) << "whoever watches it isn't away";
  for (int i = 0; i < 2; ++i) Clic({100, 392});  // where the menu below ends the program
  EXPECT_FALSE(seVe());
  EXPECT_TRUE(Frames(3));
  unsetenv("BREVANTOS_DIRCD");
}
