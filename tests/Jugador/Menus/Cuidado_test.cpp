// What a quick hand must not do, and what the player has to be told before something is lost.
#include "EntornoMenus.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Partida/Partida.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "comun/DiscoLleno.h"

namespace {

class Cuidado : public EntornoMenus {
 protected:
  static TipoPantalla Actual() { return gestorAplicacion->GetTipoPantalla(); }
  static constexpr PuntoEntero2 Grande(int fila) { return {100, 136 + 32 * fila}; }
  void Juega() {
    ASSERT_TRUE(Arranca());
    Frames(2);
    perfil->mision = {"POZO", "IS"};
    campana::ArrancaMision();
    Frames(5);
    Pulsa(tecla::kEsc);  // the briefing
    ASSERT_EQ(Actual(), TipoPantalla::Juego);
  }
  void Cierra() {
    plataforma::Inyecta({plataforma::Suceso::Cierre});
    Frames(2);
  }
};

}  // namespace

TEST_F(Cuidado, ADoubleClickReachesNothingThatItsFirstHalfHasOpened) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  for (const char* nombre : {"Ana", "Ben", "Carla"}) gestorPerfiles->CreaPerfil(nombre);
  Clic(Grande(4));
  for (int i = 0; i < 2; ++i) Clic({200, 272});  // delete, where the question has its answer
  EXPECT_EQ(gestorPerfiles->Perfiles().size(), 4u);
  programa.reset();

  Juega();
  configuracion->SetModoVideo(1);  // the menu's picture is of another size
  Pulsa(tecla::kEsc, 2);
  const Vector3 antes = mundo->BuscaBichoPorToken("BREVANE")->GetPosicion();
  Pulsa(tecla::kEsc);
  for (int i = 0; i < 2; ++i) Clic(Grande(0));  // play on
  ASSERT_EQ(Actual(), TipoPantalla::Juego);
  Frames(40);
  EXPECT_EQ(mundo->BuscaBichoPorToken("BREVANE")->GetPosicion(), antes);
}

TEST_F(Cuidado, OnAFullDiskTheMenuAndTheWinSayWhatCouldNotBeKept) {
  Juega();
  const DiscoLleno lleno;
  Pulsa(tecla::kEsc);
  Clic(Grande(3));  // quick save
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego) << "the key has only closed what it says";
  Pulsa(tecla::kEsc);
  ASSERT_EQ(Actual(), TipoPantalla::Juego);
  EXPECT_FALSE(gestorAplicacion->HayAviso());
  mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
  Frames(14);
  ASSERT_EQ(Actual(), TipoPantalla::Resultado);
  sistemaFicheros->EsperaEscritos();
  EXPECT_TRUE(gestorAplicacion->HayAviso());
}

TEST_F(Cuidado, OnAPageThatCameUpInPlayOneClickLosesNothing) {
  Juega();
  campana::GrabaRapida({});
  Frames(2);
  sistemaFicheros->EsperaEscritos();
  for (const auto& [hacia, pasos] : {std::pair{tecla::kAbajo, 1}, {tecla::kAbajo, 2}, {tecla::kArriba, 1}}) {
    SCOPED_TRACE(pasos);  // begins again, loads, leaves
    mundo->Reglas().finMision.PideFin(Desenlace::FaltanObjetivos);
    Frames(14 + 25);
    ASSERT_EQ(Actual(), TipoPantalla::Resultado);
    const uint32_t tick = partida->GetTick();
    Pulsa(hacia, pasos);
    Pulsa(tecla::kEnter);
    EXPECT_EQ(Actual(), TipoPantalla::Resultado) << "it asks";
    Pulsa(tecla::kEnter);
    EXPECT_EQ(Actual(), TipoPantalla::Juego);
    EXPECT_GE(partida->GetTick(), tick);
  }
}

TEST_F(Cuidado, ClosingTheWindowInAMissionAsksOnce) {
  Juega();
  Cierra();
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego);
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
  // So it does on a page from which one can play on.
  mundo->Reglas().finMision.PideFin(Desenlace::FaltanObjetivos);
  Frames(14);
  ASSERT_EQ(Actual(), TipoPantalla::Resultado);
  Cierra();
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego);
  Pulsa(tecla::kEsc);
  // While the game is being saved that has to wait.
  constexpr int kF5 = 0x74;
  plataforma::Inyecta({plataforma::Suceso::Tecla, kF5});
  BombeaMensajes();
  dispositivoRaton->Sondea();
  plataforma::Inyecta({plataforma::Suceso::Cierre});
  gestorAplicacion->Actualiza();
  EXPECT_TRUE(perfil->HayRapida());
  Frames(2);
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego);
  plataforma::Inyecta({plataforma::Suceso::Cierre});
  EXPECT_TRUE(Frames(1));
  EXPECT_FALSE(Frames(1));
}
