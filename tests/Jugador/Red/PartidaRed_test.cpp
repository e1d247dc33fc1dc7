// Two whole programs, each in a process of its own, play together over the loopback.
#include <sys/socket.h>
#include <sys/wait.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <thread>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Jugador/Red/PartidaRed.h"
#include "Jugador/Visores/Velados.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Trucos.h"
#include "Programa/Jugada.h"

namespace {

std::atomic<bool> discoLleno;  // which takes its time to say so

}  // namespace

// In place of the system's.
extern "C" int fsync(int fichero) {
  if (!discoLleno) return fdatasync(fichero);
  usleep(500'000);
  errno = ENOSPC;
  return -1;
}

namespace {

using Estado = PartidaRed::EstadoJuego;
constexpr int kF1 = 0x70, kF2 = 0x71, kF3 = 0x72;

// From Parte on a test runs twice: as the host, and in a child process as the guest.
class DosMaquinas : public EntornoInterfaz {
 protected:
  enum Mision { kMuelle, kEquipo, kDuelo };

  void Parte() {
    setenv("BREVANTOS_PUERTO", std::to_string(20000 + getpid() % 10000).c_str(), 1);
    const std::filesystem::path suya = carpeta.string() + "-guest";
    using enum std::filesystem::copy_options;
    std::filesystem::remove_all(suya);
    std::filesystem::copy(carpeta, suya, recursive | copy_symlinks);
    int par[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, par), 0);
    std::fflush(nullptr);
    invitado = fork();
    anfitrion = invitado != 0;
    otro = par[anfitrion];
    close(par[!anfitrion]);
    if (anfitrion) return;
    carpeta = suya;
    setenv("BREVANTOS_DIRINS", carpeta.c_str(), 1);
  }

  void TearDown() override {
    programa.reset();
    if (!anfitrion) {
      std::filesystem::remove_all(carpeta);
      std::fflush(nullptr);
      _exit(HasFailure());
    }
    close(otro);
    int final = -1;
    waitpid(invitado, &final, 0);
    EXPECT_EQ(final, 0) << "the guest has failed";
    unsetenv("BREVANTOS_PUERTO");
  }

  // Frames until then, for as long as a busy machine may take.
  bool Espera(const auto& condicion) {
    using namespace std::chrono;
    for (const auto fin = steady_clock::now() + 60s; !condicion(); usleep(500))
      if (!Frames(1) || steady_clock::now() > fin) return condicion();
    return true;
  }
  bool EsperaTick(uint32_t tick) {
    return Espera([&] { return !HayPartidaRed() || partidaRed->TicksEjecutados() == tick; }) &&
           HayPartidaRed();
  }
  bool EsperaPantalla(TipoPantalla tipo) {
    return Espera([&] { return gestorAplicacion->GetTipoPantalla() == tipo; });
  }

  // Waits for the other process, and answers what it says at this point.
  uint32_t DelOtro(uint32_t mio = 0) {
    uint32_t suyo = ~mio;
    EXPECT_EQ(send(otro, &mio, sizeof mio, MSG_NOSIGNAL), 4);
    EXPECT_EQ(recv(otro, &suyo, sizeof suyo, MSG_WAITALL), 4);
    return suyo;
  }
  bool EstaElOtro() const {  // he waits in DelOtro
    char algo;
    return recv(otro, &algo, 1, MSG_PEEK | MSG_DONTWAIT) == 1;
  }
  void ComparaEn(uint32_t tick) {
    ASSERT_TRUE(EsperaTick(tick));
    const uint32_t suma = partida->GetSuma();
    EXPECT_EQ(DelOtro(suma), suma) << "at tick " << tick;
    EXPECT_FALSE(partidaRed->Desincronizado());
  }

  void Pulsa(std::initializer_list<int> teclas) {
    for (const int codigo : teclas) Tecla(codigo);
  }
  void Escribe(std::string_view texto) {
    for (const char letra : texto) plataforma::Inyecta({Suceso::Caracter, letra});
  }
  void Retrata(const std::string& nombre) {
    Superficie s(640, 480);
    gestorAplicacion->dibujar = true;
    gestorAplicacion->Pinta(AreaDibujo(s));
    gestorAplicacion->dibujar = false;
    png::Escribe(
        s, std::filesystem::temp_directory_path() / (nombre + (anfitrion ? "-host.png" : "-guest.png")));
  }

  // The host by the menus, the guest by the command line.
  void AbreSala(Mision mision) {
    Parte();
    Reune(mision);
  }
  void Reune(Mision mision) {
    using namespace tecla;
    ASSERT_TRUE(anfitrion ? Arranca({"-NoDraw"})
                          : Arranca({"-NoDraw", "-playername", "Player", "-ip", "127.0.0.1"}));
    if (anfitrion) {
      gestorPerfiles->Renombra(perfil->id, "Ana");
      gestorPerfiles->SetDificultad(Dificultad::Normal);
      Pulsa({kAbajo, kAbajo, kEnter, kEnter, kEnter});  // together, in the local network, as the host
      for (int i = 0; i < mision; ++i) Tecla(kAbajo);
      Tecla(kEnter);
    }
    DelOtro();
    if (!anfitrion) {
      ASSERT_TRUE(Espera([] { return !partidaRed->Red().Sesiones().empty(); }));
      Tecla(kEnter);  // it has the focus
    }
    ASSERT_TRUE(Espera([] { return partidaRed->Sala() && partidaRed->Sala()->Jugadores().size() == 2; }));
  }
  static SalaRed& Sala() { return *partidaRed->Sala(); }
  void Comienza() {
    if (anfitrion) Sala().EmpiezaPartida(SalaRed::kNueva);
    ASSERT_TRUE(Espera([] { return HayPartidaRed(); }));
  }

  // They begin, save the game, and meet again for this mission, to go on with it or for another one.
  void GuardaYVuelve(Mision mision) {
    DelOtro();
    ASSERT_NO_FATAL_FAILURE(Comienza());
    ASSERT_TRUE(EsperaTick(5));
    if (anfitrion) campana::GrabaRapida();
    ASSERT_TRUE(Espera([] { return perfil->GetProgreso()->textoRed1 != "-"; }));
    DelOtro();
    programa.reset();
    Reune(mision);
  }

  static void Manda(std::string_view token, float x, float y) {
    const PosicionMundo lugar{{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
    partida->ordenes.Emite(Quien(token), {VerboOrden::VETE_A_PUNTO, true, 0, operandos::Punto{lugar}});
  }

  bool anfitrion = true;
  pid_t invitado = 0;
  int otro = -1;
};

}  // namespace

TEST_F(DosMaquinas, PlayTheSameMissionThroughPauseSaveLoadFailureAndLeaving) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  Pulsa({anfitrion ? tecla::kTab : tecla::kAbajo, tecla::kEnter});
  partidaRed->AbreChat();
  Escribe(anfitrion ? "You take the spy, I go ahead" : "All right");
  Tecla(tecla::kEnter);
  ASSERT_TRUE(Espera([] {
    return Sala().Duenos()[0] == 2 && Sala().Duenos()[2] == 1 && partidaRed->Chat().Lineas().size() == 2;
  }));
  Retrata("red-sala");
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(Comienza());
  EXPECT_EQ(DificultadActual(), Dificultad::Normal);
  EXPECT_EQ(controlPersonajes->GetDueno("CANTORA"), 1) << "those whom nobody takes are the host's";

  // Each is obeyed by his own man only, and not before the buffer's three ticks.
  ASSERT_TRUE(EsperaTick(5));
  EXPECT_EQ(Seleccion(), anfitrion ? "BREVANE" : "ESPIA");
  const Vector3 antes = Quien("BREVANE").GetPosicion();
  if (anfitrion) Manda("BREVANE", 250, 260);
  if (!anfitrion) Manda("ESPIA", 260, 200), Manda("BREVANE", 100, 100);
  ASSERT_TRUE(EsperaTick(8));
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), antes);
  anfitrion ? gestorAplicacion->PideMenuEnJuego() : Interfaz().AbreInventario();
  ASSERT_NO_FATAL_FAILURE(ComparaEn(50));
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(),
            anfitrion ? TipoPantalla::MenuEnJuegoRed : TipoPantalla::InventarioRed);
  EXPECT_LT(Distancia("BREVANE", {250, 260, 0}), 20);
  Retrata("red-menu");
  Tecla(tecla::kEsc);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::JuegoRed));

  // Both pause, and later one of them goes on.
  if (!anfitrion) Tecla(kF3);
  ASSERT_TRUE(Espera([] { return partidaRed->GetEstadoJuego() == Estado::JUEGO_PAUSADO; }));
  if (anfitrion) Tecla(kF3);
  const uint32_t pausa = partidaRed->TicksEjecutados();
  EXPECT_EQ(DelOtro(pausa), pausa);
  Tecla(kF1);  // there is time to read
  EXPECT_TRUE(EsperaPantalla(TipoPantalla::Ayuda));
  Tecla(tecla::kEsc);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::JuegoRed));
  Tecla(kF2);
  Escribe("Wait for the guard");
  Frames(1);
  Retrata("red-pausa");
  Tecla(tecla::kEsc);
  DelOtro();
  std::this_thread::sleep_for(std::chrono::seconds(1));
  EXPECT_EQ(partidaRed->TicksEjecutados(), pausa);
  if (anfitrion) Tecla(kF3);

  ASSERT_TRUE(EsperaTick(pausa + 10));
  if (!anfitrion) campana::GrabaRapida();
  ASSERT_TRUE(EsperaTick(pausa + 20));
  EXPECT_TRUE(Sala().quickSaveComun);
  if (anfitrion) Manda("BREVANE", 150, 220);
  ASSERT_TRUE(EsperaTick(pausa + 40));
  if (!anfitrion) partidaRed->Pide(PartidaRed::kCargar);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(10));
  EXPECT_EQ(partida->GetTick(), static_cast<int32_t>(pausa + 13 + 10));
  EXPECT_LT(Distancia("BREVANE", {250, 260, 0}), 20);

  // Both see it when one machine's world goes another way.
  if (anfitrion) Quien("ESPIA").PonPosicion(Quien("ESPIA").GetLugar(), 12345);
  ASSERT_TRUE(EsperaTick(20));
  EXPECT_TRUE(partidaRed->Desincronizado());

  // After a defeat each can take all back to the saved game, at its own level, or to the beginning.
  const auto fracasan = [this] {
    mundo->Reglas().finMision.PideFin(Desenlace::Alarma);
    ASSERT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
    Frames(25);
    DelOtro();  // or the game could begin again while this one still counts those frames
  };
  ASSERT_NO_FATAL_FAILURE(fracasan());
  gestorPerfiles->ImponeDificultad(Dificultad::Facil);
  if (!anfitrion) Pulsa({tecla::kAbajo, tecla::kEnter});
  ASSERT_NO_FATAL_FAILURE(ComparaEn(10));
  EXPECT_EQ(partida->GetTick(), static_cast<int32_t>(pausa + 13 + 10));
  EXPECT_EQ(DificultadActual(), Dificultad::Normal);
  Retrata("red-cargada");
  ASSERT_NO_FATAL_FAILURE(fracasan());
  if (!anfitrion) Tecla(tecla::kEnter);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(5));
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), antes);

  // A game that one machine can't write leaves all of them the one before.
  ASSERT_TRUE(EsperaTick(20));
  const std::filesystem::path fichero = carpeta / Perfil::FicheroRapidaRed(perfil->id).replace(6, 1, "/");
  ASSERT_TRUE(std::filesystem::exists(fichero));
  if (!anfitrion) std::filesystem::create_directories(fichero.string() + ".NEW/full");
  if (anfitrion) campana::GrabaRapida();
  ASSERT_TRUE(EsperaTick(30));
  sistemaFicheros->EsperaEscritos();
  ASSERT_TRUE(Espera([this] { return anfitrion ? EstaElOtro() : Sala().quickSaveComun; }));
  DelOtro();
  if (anfitrion) partidaRed->Pide(PartidaRed::kCargar);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(10));
  EXPECT_EQ(partida->GetTick(), static_cast<int32_t>(pausa + 13 + 10));

  // Whoever is left is told who has gone, whatever else that one wanted just then. That one wanted to save
  // and quit, and first reads that it is too late to save. A game from the command line ends its program once
  // that is read.
  mundo->Reglas().finMision.PideFin(Desenlace::Fracasada);
  if (anfitrion) partidaRed->Abandona(true, true);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Menus));
  EXPECT_TRUE(Frames(10));
  if (!anfitrion) Tecla(tecla::kEnter);
  EXPECT_EQ(Frames(3), anfitrion);
}

TEST_F(DosMaquinas, ABriefingEndsForAllAndAGuestWhoQuitsEndsTheGame) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kMuelle));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  EXPECT_EQ(controlPersonajes->PuedoControlar("RATERO"), !anfitrion) << "nobody is left without anybody";
  // Nobody could end a pause here, so there is none.
  ASSERT_TRUE(EsperaTick(20));
  if (anfitrion) partidaRed->Pide(PartidaRed::kPausar);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(240));  // past a point where they wait for each other
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::BriefingRed);
  if (!anfitrion) plataforma::Inyecta({Suceso::Cierre});  // as Esc does, and he is asked about leaving
  ASSERT_NO_FATAL_FAILURE(ComparaEn(250));
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(),
            anfitrion ? TipoPantalla::JuegoRed : TipoPantalla::MenuEnJuegoRed);

  // What can't be won any more isn't saved, whoever asks for it.
  mundo->Reglas().finMision.PideFin(Desenlace::Fracasada);
  if (anfitrion) partidaRed->Pide(PartidaRed::kSalvar);
  ASSERT_TRUE(EsperaTick(260));
  EXPECT_FALSE(Sala().quickSaveComun);
  if (!anfitrion) return;
  ASSERT_TRUE(Espera([] { return partidaRed->Red().Sesion()->Perdida(); }));
  EXPECT_EQ(partidaRed->MotivoFin(), "The game is over, since this player has left: Player");
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Menus));
  EXPECT_FALSE(partida || controlPersonajes->enRed);
}

TEST_F(DosMaquinas, WhoHasReadASetbacksPageLeavesWhileTheOtherStillReads) {
  using namespace std::chrono;
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(10));
  mundo->Reglas().finMision.PideFin(Desenlace::FaltanObjetivos);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
  DelOtro();
  if (anfitrion) {
    ASSERT_TRUE(Espera([] { return gestorAplicacion->HayAviso(); }));
    EXPECT_EQ(partidaRed->MotivoFin(), "The game is over, since this player has left: Player");
    EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Resultado);
    return;
  }
  Frames(25);
  Tecla(tecla::kEsc);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::JuegoRed));
  EXPECT_TRUE(Espera([] { return !partidaRed->PorQueNoGuarda().empty(); })) << "it would wait for the other";
  const auto antes = steady_clock::now();
  partidaRed->Pide(PartidaRed::kAbandonar);
  EXPECT_TRUE(EsperaPantalla(TipoPantalla::Menus));
  EXPECT_LT(steady_clock::now() - antes, 15s);
}

TEST_F(DosMaquinas, WithOtherRulesBothAreToldSoAndNobodyCanBeginAgain) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  if (!anfitrion) parametrosGlobales->esquivarPeatones ^= true;
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(Comienza());
  EXPECT_TRUE(Espera([] { return partidaRed->MotivoFin() == "The players' game data differ."; }));
  if (anfitrion) partidaRed->Pide(PartidaRed::kRestart);
  EXPECT_TRUE(EsperaPantalla(TipoPantalla::Menus));
}

TEST_F(DosMaquinas, WinAMissionInWhichEachCommandsHisOwn) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kMuelle));
  if (!anfitrion) Sala().EnviaAliadoEscogido(7);  // Wick
  ASSERT_TRUE(Espera([] { return Sala().Duenos()[7] == 2; }));
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(Comienza());
  EXPECT_EQ(controlPersonajes->PuedoControlar("BREVANE"), anfitrion);
  EXPECT_EQ(controlPersonajes->PuedoControlar("RATERO"), !anfitrion);
  ASSERT_TRUE(EsperaTick(5));
  if (!anfitrion) Tecla(tecla::kEsc);  // without the briefing
  ASSERT_TRUE(EsperaTick(15));
  Jugada jugada("MUELLE-apagon", [this] { ASSERT_TRUE(EsperaTick(partidaRed->TicksEjecutados() + 1)); });
  ASSERT_NO_FATAL_FAILURE(jugada.Juega());
  ASSERT_NO_FATAL_FAILURE(ComparaEn(partidaRed->TicksEjecutados()));
  EXPECT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
  EXPECT_EQ(perfil->GetProgreso()->total[Dificultad::Normal] > 0, anfitrion);
  EXPECT_EQ(perfil->GetProgreso()->totalAnterior[Dificultad::Normal], 0) << "it was recorded twice";
  DelOtro();  // nobody leaves before the other has been told
}

TEST_F(DosMaquinas, WhoComesBackToASavedGameFindsHisOwnPeople) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  Sala().EnviaAliadoEscogido(anfitrion ? 0 : 2);
  const auto suyos = [] { return Sala().Duenos()[0] == 1 && Sala().Duenos()[2] == 2; };
  ASSERT_TRUE(Espera(suyos));
  ASSERT_NO_FATAL_FAILURE(GuardaYVuelve(kEquipo));
  EXPECT_TRUE(Espera(suyos));
  DelOtro();
  if (anfitrion) Sala().EmpiezaPartida(SalaRed::kGuardada);
  ASSERT_TRUE(Espera([] { return HayPartidaRed(); }));
  EXPECT_EQ(controlPersonajes->PuedoControlar("ESPIA"), anfitrion);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(10));
  EXPECT_EQ(Seleccion(), anfitrion ? "ESPIA" : "BREVANE");
}

TEST_F(DosMaquinas, WhoComesBackToASavedDuelFindsHisOwnSide) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kDuelo));
  Sala().EnviaDatosJugador(anfitrion);  // not as a new lobby has them
  const auto suyos = [] { return Sala().Jugadores()[0].datos == 1 && Sala().Jugadores()[1].datos == 0; };
  ASSERT_TRUE(Espera(suyos));
  ASSERT_NO_FATAL_FAILURE(GuardaYVuelve(kDuelo));
  EXPECT_TRUE(Espera(suyos));
  DelOtro();
}

TEST_F(DosMaquinas, WhoClosesThePausedGameCanSaveItForAll) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  if (anfitrion) Interfaz().AbreInventario();
  ASSERT_TRUE(EsperaTick(15));
  if (!anfitrion) partidaRed->Pide(PartidaRed::kPausar);
  ASSERT_TRUE(Espera([] { return partidaRed->EnPausa(); }));
  DelOtro();
  if (anfitrion) {
    ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::InventarioRed);
    Tecla(tecla::kEsc);  // the backpack can't be shut now
    ASSERT_TRUE(EsperaPantalla(TipoPantalla::MenuEnJuegoRed));
    plataforma::Inyecta({Suceso::Cierre});
    Frames(2);
    Pulsa({tecla::kIzquierda, tecla::kIzquierda, tecla::kEnter});
    while (Frames(1)) {
    }
  }
  ASSERT_TRUE(anfitrion || EsperaPantalla(TipoPantalla::Menus));
  programa.reset();

  ASSERT_NO_FATAL_FAILURE(Reune(kEquipo));
  EXPECT_TRUE(Espera([] { return Sala().quickSaveComun; }));
  DelOtro();
}

TEST_F(DosMaquinas, WhoGoesOnAloneKeepsTheirGameUnlessHeSavesTwice) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(GuardaYVuelve(kEquipo));
  DelOtro();
  if (!anfitrion) return;
  ASSERT_TRUE(Espera([] { return Sala().Jugadores().size() == 1 && Sala().quickSaveComun; }));
  const std::string antes = perfil->GetProgreso()->textoRed1;
  Sala().EmpiezaPartida(SalaRed::kGuardada);
  ASSERT_TRUE(Espera([] { return HayPartidaRed(); }));
  ASSERT_TRUE(EsperaTick(5));
  campana::GrabaRapida();
  ASSERT_TRUE(EsperaTick(15));
  sistemaFicheros->EsperaEscritos();
  Frames(1);
  EXPECT_EQ(perfil->GetProgreso()->textoRed1, antes);
  campana::GrabaRapida();
  EXPECT_TRUE(Espera([&] { return perfil->GetProgreso()->textoRed1 != antes; }));
}

TEST_F(DosMaquinas, AQuickSaveTakesAnotherMissionsPlaceOnlyWhenAskedTwice) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kDuelo));
  ASSERT_TRUE(Espera([] { return Sala().PuedeEmpezar(); }));
  ASSERT_NO_FATAL_FAILURE(GuardaYVuelve(kEquipo));
  const std::string antes = perfil->GetProgreso()->textoRed1;
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(10));
  if (anfitrion) campana::GrabaRapida();
  ASSERT_TRUE(EsperaTick(20));
  sistemaFicheros->EsperaEscritos();
  Frames(1);
  EXPECT_EQ(perfil->GetProgreso()->textoRed1, antes);
  if (anfitrion) campana::GrabaRapida();
  EXPECT_TRUE(Espera([&] { return perfil->GetProgreso()->textoRed1 != antes; }));
  DelOtro();

  // They aren't warned of their own one when a load overtakes the next.
  const uint32_t tick = std::max(partidaRed->TicksEjecutados(), DelOtro(partidaRed->TicksEjecutados())) + 30;
  ASSERT_TRUE(EsperaTick(anfitrion ? tick : tick - 1));
  if (anfitrion) {
    partidaRed->Pide(PartidaRed::kSalvar);
    ASSERT_TRUE(EsperaTick(tick + 1));
  }
  DelOtro();
  if (!anfitrion) partidaRed->Pide(PartidaRed::kCargar);
  ASSERT_TRUE(EsperaTick(5));
  EXPECT_EQ(partidaRed->QueSePierde(), "");
  DelOtro();
}

// Or the players would be left with different saved games when one of them can't be written.
TEST_F(DosMaquinas, WhoSavesAndLeavesWaitsForTheSlowestDisk) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(GuardaYVuelve(kEquipo));
  ASSERT_TRUE(Espera([] { return Sala().quickSaveComun; }));
  const std::string antes = perfil->GetProgreso()->textoRed1;
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  discoLleno = !anfitrion;
  if (anfitrion) partidaRed->Abandona(true, false);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Menus));
  discoLleno = false;
  sistemaFicheros->EsperaEscritos();
  EXPECT_EQ(perfil->GetProgreso()->textoRed1, antes);
  DelOtro();
}

TEST_F(DosMaquinas, WhatIsAskedForBesideASaveIsDoneAfterIt) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  if (anfitrion) {
    partidaRed->Pide(PartidaRed::kSalvar);
    partidaRed->Pide(PartidaRed::kPausar);
  }
  EXPECT_TRUE(Espera([] { return partidaRed->EnPausa() || partidaRed->TicksEjecutados() > 60; }));
  EXPECT_TRUE(partidaRed->EnPausa());
  EXPECT_TRUE(Sala().quickSaveComun);
  DelOtro();
}

TEST_F(DosMaquinas, WhoSavesInAPauseAndThenLeavesHasSaved) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  const std::string antes = perfil->GetProgreso()->textoRed1;
  if (anfitrion) {
    partidaRed->Pide(PartidaRed::kPausar);
    ASSERT_TRUE(Espera([] { return partidaRed->EnPausa(); }));
    partidaRed->Pide(PartidaRed::kSalvar);
    Frames(5);
    partidaRed->Abandona(false, false);
  }
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Menus));
  sistemaFicheros->EsperaEscritos();
  EXPECT_NE(perfil->GetProgreso()->textoRed1, antes);
  DelOtro();
}

TEST_F(DosMaquinas, WhoBeginsAWonMissionAgainTakesTheOtherWithHim) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kEquipo));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(30));
  mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
  Frames(30);
  Tecla(kF2);
  EXPECT_TRUE(partidaRed->Chat().Abierto());
  Tecla(tecla::kEsc);
  DelOtro();
  if (anfitrion) Pulsa({tecla::kEnter, tecla::kIzquierda, tecla::kEnter});  // he is asked first
  ASSERT_NO_FATAL_FAILURE(ComparaEn(10));
}

TEST_F(DosMaquinas, ADuelIsWonByOneAndLostByTheOther) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kDuelo));
  configuracion->caras3D = anfitrion;  // other settings are no other data
  ASSERT_TRUE(Espera([] { return Sala().PuedeEmpezar(); })) << "the second one joins the other side";
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  EXPECT_EQ(Seleccion(), anfitrion ? "BREVANE" : "ESPIA");
  if (!anfitrion) Manda("ESPIA", 480, 200);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(40));
  EXPECT_LT(Distancia("ESPIA", {480, 200, 0}), 20);
  EXPECT_NE(partidaRed->MotivoFin(), "The players' game data differ.");
  EXPECT_FALSE(EstaVelado(Quien("BREVANE"))) << "her player sees whoever she sees";
  AnunciaDrama(Quien("ESPIA"), {Quien("ESPIA").GetLugar()}, 20);
  Frames(2);
  EXPECT_EQ(partida->GetVentanas()->Visores().GetDrama() != nullptr, !anfitrion) << "it would give her away";

  // A stranger doesn't win it by the developer's keys.
  if (!anfitrion) partidaRed->ConmutaInvisible();
  ASSERT_NO_FATAL_FAILURE(ComparaEn(50));
  EXPECT_FALSE(trucos.invisible);
  gestorAplicacion->teclasDesarrollo = anfitrion;
  DelOtro();
  if (!anfitrion) partidaRed->ConmutaInvisible();
  ASSERT_NO_FATAL_FAILURE(ComparaEn(60));
  EXPECT_TRUE(trucos.invisible) << "his own keys work as well";

  // When a saved duel goes on, the players may have changed sides.
  FlujoEscritura guardada;
  Interfaz().Serializa(guardada);
  controlPersonajes->EmpiezaVersus(anfitrion, 0);
  FlujoLectura lectura({guardada.Datos().begin(), guardada.Datos().end()});
  Interfaz().Serializa(lectura);
  EXPECT_TRUE(Interfaz().GetOfrecidos().empty());
  for (const char* quien : {"BREVANE", "ESPIA"}) Quien(quien).escondite = &Quien(quien);
  FlujoLectura escondidos({guardada.Datos().begin(), guardada.Datos().end()});
  Interfaz().Serializa(escondidos);
  EXPECT_EQ(Interfaz().GetOfrecidos().size(), 1u) << "nothing else would offer one who hides in something";
  controlPersonajes->EmpiezaVersus(!anfitrion, 0);
  mundo->Reglas().BichoFueraDeJuego(Quien("BREVANE"));
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
  EXPECT_EQ(mundo->Reglas().finMision.Mostrado(),
            anfitrion ? Desenlace::DueloPerdido : Desenlace::DueloGanado);
  Quien("BREVANE").estado &= ~Bicho::kVisto;
  EXPECT_FALSE(EstaVelado(Quien("BREVANE"))) << "there is nothing to hide any more";

  // The loser can't undo that alone.
  DelOtro();
  if (anfitrion) partidaRed->PideRecomienzo(PartidaRed::kRestart);
  const char* const pregunta = anfitrion
                                   ? "The other side is asked whether it agrees."
                                   : "Ana wants to begin the mission again. Choose it too, if you agree.";
  ASSERT_TRUE(Espera([&] { return gestorAplicacion->SeLee(pregunta); }));
  EXPECT_TRUE(mundo->Reglas().finMision.Mostrado());
  DelOtro();
  if (!anfitrion) partidaRed->PideRecomienzo(PartidaRed::kRestart);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(5));
  EXPECT_FALSE(mundo->Reglas().finMision.Mostrado());
  EXPECT_FALSE(gestorAplicacion->SeLee(pregunta));
}

TEST_F(DosMaquinas, ADuelStaysDecidedUntilBothSidesWantTheSame) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kDuelo));
  ASSERT_TRUE(Espera([] { return Sala().PuedeEmpezar(); }));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_TRUE(EsperaTick(5));
  if (anfitrion) campana::GrabaRapida();
  ASSERT_NO_FATAL_FAILURE(ComparaEn(20));
  if (anfitrion) partidaRed->Pide(PartidaRed::kCargar);  // which no longer counts once it is decided
  ASSERT_NO_FATAL_FAILURE(ComparaEn(40));
  mundo->Reglas().BichoFueraDeJuego(Quien("BREVANE"));
  ASSERT_TRUE(EsperaPantalla(TipoPantalla::Resultado));
  EXPECT_NE(campana::PorQueNoGraba(), "");
  DelOtro();

  const auto lee = [this](const char* pregunta) {
    return Espera([pregunta] { return gestorAplicacion->SeLee(pregunta); });
  };
  if (!anfitrion) partidaRed->PideRecomienzo(PartidaRed::kCargar);
  EXPECT_TRUE(!anfitrion || lee("Player wants to load the saved game. Choose it too, if you agree."));
  DelOtro();
  if (anfitrion) partidaRed->PideRecomienzo(PartidaRed::kRestart);
  EXPECT_TRUE(anfitrion || lee("Ana wants to begin the mission again. Choose it too, if you agree."));
  Frames(20);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Resultado);
  DelOtro();
  if (anfitrion) partidaRed->PideRecomienzo(PartidaRed::kCargar);
  ASSERT_NO_FATAL_FAILURE(ComparaEn(5));
  EXPECT_FALSE(mundo->Reglas().finMision.Mostrado());
}

TEST_F(DosMaquinas, ADuelBeginsAgainForASlowMachineToo) {
  ASSERT_NO_FATAL_FAILURE(AbreSala(kDuelo));
  ASSERT_TRUE(Espera([] { return Sala().PuedeEmpezar(); }));
  ASSERT_NO_FATAL_FAILURE(Comienza());
  ASSERT_NO_FATAL_FAILURE(ComparaEn(20));
  if (!anfitrion) partidaRed->Pide(PartidaRed::kRestart);
  const uint32_t adelanto = anfitrion ? Sala().GetAjustes().ticksColchon : 0;  // he gets no further
  ASSERT_TRUE(EsperaTick(21 + adelanto));
  if (anfitrion) partidaRed->Pide(PartidaRed::kRestart);
  if (anfitrion) Frames(2);
  DelOtro();
  ASSERT_NO_FATAL_FAILURE(ComparaEn(5));
}

TEST_F(EntornoPrograma, ANetworkStartIsEitherHostOrGuest) {
  EXPECT_FALSE(Arranca({"-playername", "Ana", "-host", "-ip", "127.0.0.1"}));
}
