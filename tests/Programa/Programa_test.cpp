#include <fstream>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Ventana.h"
#include "Base/utils/SistemaFicheros.h"
#include "EntornoPrograma.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/LibreriaGrafica/Imagen.h"
#include "comun/Carpetas.h"
#include "comun/PatioVisto.h"

namespace fs = std::filesystem;
using plataforma::Inyecta;
using plataforma::Suceso;

TEST_F(EntornoPrograma, RunsOnTheSampleAndKeepsTheLastFrame) {
  ASSERT_TRUE(Arranca({"-Frames", "5"}));
  EXPECT_TRUE(Frames(4));
  EXPECT_FALSE(Frames(1));
  const auto bytes = sistemaFicheros->LeeFicheroEntero("OUTPUT\\CAPTURAS\\ULTIMO.BMP");
  ASSERT_TRUE(bytes);
  const auto imagen = LeeBMP(*bytes);
  ASSERT_TRUE(imagen);
  EXPECT_EQ(imagen->ancho, 640);
  EXPECT_NE(std::ranges::count(imagen->pixeles, imagen->pixeles[0]),
            static_cast<ptrdiff_t>(imagen->pixeles.size()));  // something is on it

  programa.reset();  // waits for the disk
  EXPECT_TRUE(fs::exists(carpeta / "OUTPUT/PERFILES.DAT"));
  EXPECT_EQ(gestorAplicacion, nullptr);
  EXPECT_EQ(sistemaFicheros, nullptr);
  EXPECT_EQ(ventanaPrincipal, nullptr);
}

TEST_F(EntornoPrograma, AFailedStartNamesTheStepAndTheFile) {
  fs::remove(carpeta / "DATA");
  fs::copy(fs::path(CarpetaMuestra()) / "DATA", carpeta / "DATA", fs::copy_options::recursive);
  const struct {
    const char* falta;
    const char* informe;
  } casos[] = {{"DATA/STR/GLOBAL.STR", "texts"},
               {"DATA2.PCK", "archive"},
               {"DATA/INTERFAZ/MAPEADOINPUT.MSB", "key map"}};
  for (const auto& caso : casos) {
    fs::rename(carpeta / caso.falta, carpeta / "aside");
    plataforma::RespondeCuadros({plataforma::Respuesta::Reintentar, plataforma::Respuesta::Cancelar});
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Arranca()) << caso.falta;
    programa.reset();
    const std::string dicho = testing::internal::GetCapturedStderr();
    EXPECT_NE(dicho.find(caso.informe), dicho.npos) << dicho;
    EXPECT_NE(dicho.find(fs::path(caso.falta).filename()), dicho.npos) << dicho;
    plataforma::RespondeCuadros({});
    fs::rename(carpeta / "aside", carpeta / caso.falta);
  }
  const char* const prueba[] = {"brevantos2", "-Warp", "YARD", "-Frames", "none"};
  EXPECT_FALSE(Programa(std::size(prueba), prueba).Corre());
  const char* const red[] = {"brevantos2", "-playername", "Ana"};
  EXPECT_FALSE(Programa(std::size(red), red).Corre());
}

TEST_F(EntornoPrograma, ClosingTheWindowEndsAfterOneMoreFrame) {
  ASSERT_TRUE(Arranca());
  EXPECT_TRUE(Frames(3));
  Inyecta({Suceso::Cierre});
  EXPECT_TRUE(Frames(1));
  EXPECT_FALSE(Frames(1));
}

TEST_F(EntornoPrograma, AltEnterChangesThePresentationOnce) {
  ASSERT_TRUE(Arranca());
  const ModoVideo& modo = ventanaPrincipal->dispositivo.Modo();
  ASSERT_FALSE(modo.completa);
  Inyecta({Suceso::Tecla, tecla::kAlt});
  Inyecta({Suceso::Tecla, tecla::kEnter});
  Inyecta({Suceso::Tecla, tecla::kEnter, 1});  // held
  Frames(1);
  EXPECT_TRUE(modo.completa);
}

namespace {

std::string sucesos;

// Notes what is done with it.
class PantallaEspia final : public Pantalla {
 public:
  explicit PantallaEspia(char n) : nombre(n) {}
  void Entra() override { sucesos += {'+', nombre}; }
  void Sale() override { sucesos += {'-', nombre}; }
  void Actualiza() override {
    sucesos += nombre;
    if (alActualizar) std::exchange(alActualizar, {})();
  }
  void Pinta(const AreaDibujo&) override {}
  void RecibeEvento(const EventoInput& evento) override { sucesos += std::to_string(evento.codigo); }

  std::function<void()> alActualizar;

 private:
  char nombre;
};

}  // namespace

TEST_F(EntornoPrograma, ScreensChangeAtAFramesStartAndTheLastRequestCounts) {
  ASSERT_TRUE(Arranca());
  auto a = std::make_unique<PantallaEspia>('a');
  PantallaEspia& primera = *a;
  gestorAplicacion->AnadePantalla(TipoPantalla::Prueba, std::move(a));
  gestorAplicacion->AnadePantalla(TipoPantalla::Ayuda, std::make_unique<PantallaEspia>('b'));
  gestorAplicacion->PideCambioPantalla(TipoPantalla::Prueba);
  bool guardado = true;
  primera.alActualizar = [&] {
    gestorAplicacion->PideGrabaPartida("OUTPUT\\X.SAV", [&](bool bien) { guardado = bien; });
    gestorAplicacion->PideMenus();
    gestorAplicacion->PideCambioPantalla(TipoPantalla::Ayuda);
  };
  sucesos.clear();
  Inyecta({Suceso::Tecla, 'X'});  // goes to the screen that was there when it was pressed
  Frames(1);
  Inyecta({Suceso::Tecla, 'Y'});
  Frames(2);
  EXPECT_EQ(sucesos, "+aa89-a+bbb");
  EXPECT_FALSE(guardado);  // there is no game to save, and whoever asked was told
  EXPECT_EQ(gestorAplicacion->GetTipoPantallaAnterior(), TipoPantalla::Prueba);

  gestorAplicacion->PideCambioPantalla(TipoPantalla::Ninguna);  // isn't there
  Frames(1);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Ayuda);
}

namespace {

// With a mission of its own, in which one man stands on a square.
class PartidaEnPrograma : public EntornoPrograma {
 protected:
  PartidaEnPrograma() {
    fs::remove(carpeta / "DATA");
    fs::copy(fs::path(CarpetaMuestra()) / "DATA", carpeta / "DATA", fs::copy_options::recursive);
    Pon("YARD/YARD.SEC", SueloPatio());
    Pon("YARD/YARD.CAM", CamarasPatio());
    Pon("YARD/YARD.MIS", std::string("[ .MUNDO [ .ESCENARIOS ( ") + kEscenarioPatio + R"( )
      .BICHOS ( [ .TOKEN BREVANE .POS [ .ESC YARD .XYZ ( 100 200 0 ) ] .LISTAS ( EJEC ) ] ) ] )" +
                             kVisoresPatio + " .MANUAL_LIBRETA PAGES.DAT ]");
    Pon("YARD/PAGES.DAT", "( [ .NOMBRE SQUARE ] )");
  }
  void Pon(const std::string& nombre, const std::string& bytes) {
    const fs::path fichero = carpeta / "DATA/MISIONES" / nombre;
    fs::create_directories(fichero.parent_path());
    std::ofstream(fichero, std::ios::binary) << bytes;
  }
  void Pulsa(int tecla) {
    Inyecta({Suceso::Tecla, tecla});
    Inyecta({Suceso::SueltaTecla, tecla});
    Frames(2);
  }
};

constexpr int kF3 = 0x72, kF5 = 0x74, kF9 = 0x78;

}  // namespace

TEST_F(PartidaEnPrograma, AMissionIsPlayedPausedSavedLoadedAndLeft) {
  ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
  Frames(10);
  ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  EXPECT_EQ(partida->GetTick(), 10);

  Pulsa(kF3);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Pausa);
  const int32_t tick = partida->GetTick();
  Frames(5);
  EXPECT_EQ(partida->GetTick(), tick);
  Pulsa('X');
  EXPECT_GT(partida->GetTick(), tick);

  Pulsa(kF5);
  EXPECT_TRUE(perfil->HayRapida());
  const int32_t guardado = partida->GetTick();
  Frames(20);
  Pulsa(kF9);
  EXPECT_LE(partida->GetTick(), guardado + 2);

  sistemaFicheros->EsperaEscritos();  // else what is read is still the whole game, from memory
  // A saved game whose ground is damaged, or that is so itself, leaves the one that is being played.
  for (const auto& [danado, motivo] :
       {std::pair("DATA/MISIONES/YARD/YARD.SEC", "NOMC"), std::pair("OUTPUT/QS0000.SAV", "NOCA")}) {
    std::ofstream(carpeta / danado) << "SAVT, or not";
    EXPECT_EQ(Partida::PorQueNoCarga("OUTPUT\\QS0000.SAV"), tablaCadenas->GetTextoPorClave(motivo));
    Frames(20);
    Pulsa(kF9);
    EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego) << danado;
    EXPECT_GT(partida->GetTick(), guardado + 15) << danado;
  }

  gestorAplicacion->PideTerminaPartida();
  Frames(1);
  EXPECT_EQ(partida, nullptr);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Menus);
}

// His saved games would lie under a number that no menu asks for, and no win would count.
TEST_F(PartidaEnPrograma, WarpPlaysForAProfileThatIsThere) {
  ASSERT_TRUE(Arranca());
  gestorPerfiles->CreaPerfil("ANA");
  gestorPerfiles->BorraPerfil(0);
  ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
  ASSERT_NE(perfil->GetProgreso(), nullptr);
  EXPECT_EQ(perfil->GetProgreso()->nombre, "ANA");
}

TEST_F(PartidaEnPrograma, WhoIsAwayFindsTheMissionPaused) {
  ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
  const auto pantallaTras = [&](std::initializer_list<Suceso> sucesos) {
    for (const Suceso suceso : sucesos) Inyecta({suceso});
    Frames(20);
    return gestorAplicacion->GetTipoPantalla();
  };
  EXPECT_EQ(pantallaTras({Suceso::SinFoco}), TipoPantalla::Juego);  // he can watch a window
  EXPECT_EQ(pantallaTras({Suceso::Minimizada, Suceso::Restaurada}), TipoPantalla::Juego);
  gestorAplicacion->PideMenuEnJuego();
  EXPECT_EQ(pantallaTras({Suceso::Maximizada, Suceso::SinFoco}), TipoPantalla::MenuEnJuego);
  gestorAplicacion->PideJuego();  // as a briefing does that ends meanwhile
  EXPECT_EQ(pantallaTras({}), TipoPantalla::Pausa);
  EXPECT_EQ(pantallaTras({Suceso::Foco, Suceso::Boton}), TipoPantalla::Pausa);
  Pulsa('X');
  EXPECT_EQ(pantallaTras({}), TipoPantalla::Juego);
}

TEST_F(PartidaEnPrograma, ADeveloperTunesVariablesWhileTheMissionRuns) {
  fs::remove(carpeta / "DATA/VAR.DAT");
  std::ofstream(carpeta / "DATA/VAR.DAT") << "int CUENTA 7 0 9\r\n";
  ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
  Frames(2);
  const auto abre = [&] {
    Inyecta({Suceso::Tecla, tecla::kAlt});
    Pulsa('V');
    Inyecta({Suceso::SueltaTecla, tecla::kAlt});
    return gestorVentanasDepuracion->BuscaPorNombre("VariablesGenerales");
  };
  EXPECT_EQ(abre(), nullptr);
  for (const char letra : std::string("QUILLBERTOX")) Pulsa(letra);
  DialogoDepuracion* const dialogo = abre();
  ASSERT_NE(dialogo, nullptr);
  EXPECT_EQ(abre(), dialogo);
  const int32_t tick = partida->GetTick();
  Frames(5);
  EXPECT_EQ(partida->GetTick(), tick + 5);
  dialogo->Cierra();
  Frames(1);
  EXPECT_FALSE(plataforma::HayVentanaDialogos());
}

TEST_F(PartidaEnPrograma, AMissionThatCantStartLeadsBackToTheMenus) {
  Pon("YARD/YARD.MIS", "[ .MUNDO [ ");
  ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
  Frames(2);
  EXPECT_EQ(partida, nullptr);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Menus);
}

TEST_F(PartidaEnPrograma, TheFirstStartOnAnUnknownMachineTimesATestMission) {
  fs::copy(carpeta / "DATA/MISIONES/YARD", carpeta / "DATA/MISIONES/IS");
  fs::rename(carpeta / "DATA/MISIONES/IS/YARD.MIS", carpeta / "DATA/MISIONES/IS/IS.MIS");
  std::ofstream(carpeta / "OUTPUT/BREV2.CFG") << "[ .TIPOCPU 0 .INICIAR_EN_FULL_SCREEN 0 ]";
  ASSERT_TRUE(Arranca());
  Frames(200);
  Inyecta({Suceso::Minimizada});
  Frames(200);
  Pulsa(kF3);  // nobody gets it
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  Frames(100);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Menus);
  EXPECT_EQ(configuracion->claseCpu, 3);
  EXPECT_EQ(configuracion->nivel, 2);
  EXPECT_FALSE(configuracion->frameadoAdaptativo);
}
