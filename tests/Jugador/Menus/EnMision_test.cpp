// What comes over a running mission or takes its place: the load bar, the notebook, the album, recordings.
#include <gmock/gmock.h>

#include "Base/Plataforma/Cuadros.h"
#include "Base/utils/SistemaFicheros.h"
#include "EntornoMenus.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Menus/AjustesMenu.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TraductorMandoTeclas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Programa/Trazas/DialogosRolling.h"
#include "comun/DiscoLleno.h"

using plataforma::Inyecta;
using plataforma::Suceso;

namespace {

constexpr int kF1 = 0x70, kF3 = 0x72, kF5 = 0x74, kF9 = 0x78;

class EnMision : public EntornoMenus {
 protected:
  static constexpr int kParaLeer = 10;  // frames, before a question can be answered
  void Juega() {
    ASSERT_TRUE(Arranca({"-Warp", "IS"}));
    Frames(2);
  }
  void JuegaOtraQueLaGuardada() {
    Juega();
    Pulsa(kF5);
    Frames(3);
    gestorAplicacion->PideArrancaMision({.nombre = "POZO", .carpeta = "IS"});
    Frames(5);
    gestorAplicacion->PideJuego();  // without the briefing
    Frames(2);
    ASSERT_TRUE(campana::OtraMisionEnRapida());
  }
  // The notice that this brings.
  std::string PideCarga() {
    std::string aviso = "F9 once more leaves this for the quick save in " +
                        gestorAplicacion->Misiones().Titulo(*campana::OtraMisionEnRapida()) + ".";
    Pulsa(kF9);
    Frames(kParaLeer);
    EXPECT_TRUE(gestorAplicacion->SeLee(aviso));
    return aviso;
  }
  static TipoPantalla Actual() { return gestorAplicacion->GetTipoPantalla(); }
  static const Superficie& Vista() { return ventanaPrincipal->dispositivo.Frontal(); }
  void Manten(int codigo, int frames) {
    Inyecta({Suceso::Tecla, codigo});
    Frames(frames);
    Inyecta({Suceso::SueltaTecla, codigo});
    Frames(1);
  }
  std::string Lee(const std::string& nombre) {
    std::ifstream f(carpeta / "OUTPUT" / nombre, std::ios::binary);
    return {std::istreambuf_iterator<char>(f), {}};
  }
  void Pon(const std::string& nombre, const std::string& texto) {
    std::ofstream(carpeta / "OUTPUT" / nombre) << texto;
  }
};

}  // namespace

TEST_F(EnMision, TheBarWeighsItsStagesAndShowsTheMissionsPicture) {
  ASSERT_TRUE(Arranca());
  barraCarga->AbreMision(gestorAplicacion->Misiones().GetMision(0));
  EXPECT_NE(Vista().Fila(200)[320], 0);
  AvanceCarga(EtapaCarga::Bichos, 1, 2);
  EXPECT_FLOAT_EQ(barraCarga->Parte(), 0.65f);
  AvanceCarga(EtapaCarga::Disco);  // is no stage of a start
  EXPECT_FLOAT_EQ(barraCarga->Parte(), 0.65f);
  barraCarga->Cierra();
  barraCarga->Abre(TablaCarga::Guardado);
  AvanceCarga(EtapaCarga::Bichos);
  EXPECT_FLOAT_EQ(barraCarga->Parte(), 55.0f / 105);
}

TEST_F(EnMision, ClicksAndKeysOfTheWaitDontReachTheMission) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  Clic({100, 136});  // missions
  Inyecta({Suceso::Boton, 100, 180});
  BombeaMensajes();
  dispositivoRaton->Sondea();  // the first one is asked for, and the button is still down
  std::vector<TipoInput> llegados;
  dispositivoRaton->PonReceptor([&](const EventoInput& e) { llegados.push_back(e.tipo); });
  Inyecta({Suceso::Tecla, kF3});
  Inyecta({Suceso::Boton, 100, 180, 1});
  gestorAplicacion->Actualiza();
  ASSERT_EQ(Actual(), TipoPantalla::Briefing);
  Inyecta({Suceso::SueltaBoton, 100, 180});
  Inyecta({Suceso::SueltaBoton, 100, 180, 1});
  Clic({300, 180});
  EXPECT_THAT(llegados, testing::ElementsAre(TipoInput::PunteroMovido,  // where it rests
                                             TipoInput::PunteroMovido, TipoInput::IzquierdoPulsado,
                                             TipoInput::IzquierdoSoltado));
}

TEST_F(EnMision, ThePadLeavesThePauseTheHelpAndABriefing) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  perfil->mision = {"POZO", "IS"};
  campana::ArrancaMision();
  Frames(5);
  ASSERT_EQ(Actual(), TipoPantalla::Briefing);
  const auto palabras = [] {
    Superficie s(640, 70);
    s.Copia(0, 0, Vista(), 0, 0, 640, 70);
    return s;
  };
  for (const bool parado : {true, false}) {
    Pulsa(kF3);
    const Superficie antes = palabras();
    Frames(200);
    EXPECT_EQ(palabras() == antes, parado);
  }
  dispositivoRaton->RecibeMando(TraductorMandoTeclas::kPrimerCodigo + 1, true);
  Frames(2);
  ASSERT_EQ(Actual(), TipoPantalla::Juego);
  for (const auto& [codigo, pantalla] : {std::pair{kF3, TipoPantalla::Pausa}, {kF1, TipoPantalla::Ayuda}}) {
    Pulsa(codigo);
    EXPECT_EQ(Actual(), pantalla);
    dispositivoRaton->RecibeMando(TraductorMandoTeclas::kPrimerCodigo + 1, true);
    Frames(1);
    EXPECT_EQ(Actual(), TipoPantalla::Juego);
  }
}

TEST_F(EnMision, AMissionThatStandsStillIsSavedAndLoadedByTheSameKeys) {
  Juega();
  const std::pair<TipoPantalla, std::function<void()>> pantallas[] = {
      {TipoPantalla::Pausa, [] { gestorAplicacion->PidePausa(); }},
      {TipoPantalla::MenuEnJuego, [] { gestorAplicacion->PideMenuEnJuego(); }},
      {TipoPantalla::Libreta, [] { gestorAplicacion->PideLibreta(); }},
      {TipoPantalla::Inventario, [] { partida->GetVentanas()->Interfaz().AbreInventario(); }}};
  for (const auto& [pantalla, abre] : pantallas) {
    abre();
    Frames(4);
    ASSERT_EQ(Actual(), pantalla);
    const int32_t tick = partida->GetTick();
    Pulsa(kF5);
    EXPECT_EQ(Actual(), pantalla);
    Pulsa(tecla::kEsc);
    Frames(20);
    ASSERT_GT(partida->GetTick(), tick + 10);
    abre();
    Frames(4);
    Pulsa(kF9);
    EXPECT_LT(partida->GetTick(), tick + 5) << static_cast<int>(pantalla);
  }
}

TEST_F(EnMision, AQuickSaveOfAnotherMissionIsOnlyLoadedByASecondPress) {
  JuegaOtraQueLaGuardada();
  const NombreMision guardada = *campana::OtraMisionEnRapida();
  Pulsa(kF9);
  Frames(kParaLeer);
  EXPECT_EQ(partida->GetMision().nombre, "POZO");
  Pulsa(kF9);
  Frames(3);
  EXPECT_EQ(partida->GetMision(), guardada);
}

TEST_F(EnMision, AQuickSaveOfAnotherMissionIsOnlyReplacedByASecondPress) {
  JuegaOtraQueLaGuardada();
  const std::string deCarga = PideCarga();
  gestorAplicacion->PideLibreta();  // hides the notice, so it is shut
  Frames(2);
  Pulsa(kF5);
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
  EXPECT_TRUE(campana::OtraMisionEnRapida());
  Frames(kParaLeer);
  Pulsa(kF5);
  EXPECT_FALSE(campana::OtraMisionEnRapida());
  EXPECT_FALSE(gestorAplicacion->SeLee(deCarga)) << "it leads nowhere else any more";
}

TEST_F(EnMision, AQuestionWaitsForItsSecondPressUntilAnotherOneIsAskedOrTheMenuOpens) {
  JuegaOtraQueLaGuardada();
  const auto pulsaOtraVezTras = [this](auto entretanto) {
    Pulsa(kF5);
    entretanto();
    Frames(kParaLeer);
    Pulsa(kF5);
    return !campana::OtraMisionEnRapida();
  };
  const auto miraElMenu = [this] {
    gestorAplicacion->PideMenuEnJuego();
    Frames(2);
    gestorAplicacion->PideJuego();
    Frames(2);
  };
  EXPECT_FALSE(pulsaOtraVezTras([this] { Pulsa(kF9); }));
  miraElMenu();
  EXPECT_FALSE(pulsaOtraVezTras(miraElMenu));
  miraElMenu();
  Pulsa(kF5, 3);
  EXPECT_TRUE(campana::OtraMisionEnRapida()) << "the key has bounced before anybody could read the question";
  miraElMenu();
  EXPECT_TRUE(pulsaOtraVezTras([this] { Frames(600); })) << "in a fight one doesn't press at once";
}

TEST_F(EnMision, AQuestionThatCameJustBeforeThePauseIsReadInIt) {
  JuegaOtraQueLaGuardada();
  Pulsa(kF5);
  gestorAplicacion->PidePausa();
  Frames(kParaLeer);
  Pulsa(kF5);
  EXPECT_FALSE(campana::OtraMisionEnRapida());
}

TEST_F(EnMision, WhoeverKeepsPressingAnswersTheQuestionInTheEnd) {
  JuegaOtraQueLaGuardada();
  for (int i = 0; i < 2 * kParaLeer; i += 4) {
    EXPECT_TRUE(i > kParaLeer || campana::OtraMisionEnRapida());
    Pulsa(kF5);
    Frames(3);
  }
  EXPECT_FALSE(campana::OtraMisionEnRapida());
}

TEST_F(EnMision, OnlyWhatBecameOfTheLastSaveIsTold) {
  Juega();
  for (const bool cabe : {true, false, true}) {
    std::optional<DiscoLleno> lleno;
    if (!cabe) lleno.emplace();
    Pulsa(kF5);
    sistemaFicheros->EsperaEscritos();
    EXPECT_EQ(gestorAplicacion->SeLee(TextoGuardado(true)), cabe);
    EXPECT_EQ(gestorAplicacion->SeLee(TextoGuardado(false)), !cabe);
  }
}

TEST_F(EnMision, AQuickSaveOfAMissionThatIsWonSinceIsReplacedAtOnceUnlessHeStillPlaysIt) {
  for (const auto& [enOtroNivel, laCargaDespues] : {std::pair{true, false}, {false, true}, {false, false}}) {
    Juega();
    Pulsa(kF5);
    if (enOtroNivel) SetDificultadActual(Dificultad::Dificil);
    mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
    Frames(100);
    ASSERT_EQ(Actual(), TipoPantalla::Resultado);
    if (laCargaDespues) Pulsa(kF9);
    gestorAplicacion->PideArrancaMision({.nombre = "POZO", .carpeta = "IS"});
    Frames(5);
    gestorAplicacion->PideJuego();
    Frames(2);
    ASSERT_TRUE(campana::OtraMisionEnRapida());
    Pulsa(kF5);
    EXPECT_EQ(campana::OtraMisionEnRapida().has_value(), enOtroNivel || laCargaDespues);
  }
}

TEST_F(EnMision, TheMenuAsksBeforeItReplacesAQuickSaveOfAnotherMission) {
  JuegaOtraQueLaGuardada();
  gestorAplicacion->PideMenuEnJuego();
  Frames(2);
  Clic({100, 232});
  Pulsa(tecla::kEnter);  // keeps it
  EXPECT_TRUE(campana::OtraMisionEnRapida());
  Pulsa(kF5);
  Pulsa(tecla::kIzquierda);
  Pulsa(tecla::kEnter);
  EXPECT_FALSE(campana::OtraMisionEnRapida());
}

TEST_F(EnMision, ThePauseLeavesTimeToLookAroundAndToRead) {
  Juega();
  const auto vista = [] { return partida->GetVentanas()->Visores().Activo()->camara.GetEstado(); };
  const auto consejo = [this] {
    Frames(1);
    Superficie s(640, 90);
    s.Copia(0, 0, Vista(), 0, 390, 640, 90);
    return s;
  };
  Apunta({300, 200});
  Pulsa(kF3);
  Frames(15);
  const int32_t tick = partida->GetTick();
  const auto antes = vista();
  const Superficie sinNombre = consejo();
  const VentanaTerminal& panel = partida->GetVentanas()->Interfaz().Terminal();
  const Rect libreta = panel.Botones().at(panel.Botones().size() - 3).rect;
  Clic({panel.Origen().x + libreta.x + 5, panel.Origen().y + libreta.y + 5});
  EXPECT_EQ(Actual(), TipoPantalla::Libreta);
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::Pausa);
  EXPECT_FALSE(consejo() == sinNombre) << "the button's name";

  Manten(tecla::kDerecha, 10);
  const auto movida = vista();
  EXPECT_NE(movida, antes);
  Inyecta({Suceso::Rueda, 300, 200, 120});
  Frames(10);
  const auto rodada = vista();
  EXPECT_NE(rodada, movida);
  Manten(tecla::kFin, 10);
  EXPECT_NE(vista(), rodada);
  Inyecta({Suceso::Tecla, tecla::kShift});
  Pulsa(kF3 + 1);
  Inyecta({Suceso::SueltaTecla, tecla::kShift});
  ASSERT_EQ(Actual(), TipoPantalla::Libreta);
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::Pausa);
  Pulsa(kF1);
  EXPECT_EQ(Actual(), TipoPantalla::Ayuda);
  Pulsa(kF1);
  EXPECT_EQ(Actual(), TipoPantalla::Pausa);
  EXPECT_EQ(partida->GetTick(), tick);
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::Juego);

  gestorAplicacion->AvisaDeMision("Hide.");
  for (const bool parado : {true, false}) {
    Pulsa(parado ? kF3 : tecla::kEsc);
    Frames(100);
    EXPECT_EQ(gestorAplicacion->SeLee("Hide."), parado);
  }
}

TEST_F(EnMision, WhatUrgesIsReadThoughOtherNoticesCome) {
  Juega();
  const std::string clue(99, 'x');
  gestorAplicacion->AvisaDeMision(clue);
  gestorAplicacion->AvisaDeMision(clue + "y");
  gestorAplicacion->AvisaDeMision("Run!", true);
  gestorAplicacion->AvisaDeMision("Saved");
  EXPECT_TRUE(gestorAplicacion->SeLee("Run!"));
  EXPECT_FALSE(gestorAplicacion->SeLee(clue));
}

TEST_F(EnMision, WhatIsDoneIsToldBesideALongClueButHidesNoNotice) {
  JuegaOtraQueLaGuardada();
  Frames(15);  // the aims have come
  gestorAplicacion->OlvidaAvisosDeMision();
  const std::string clue(99, 'x');
  gestorAplicacion->AvisaDeMision("Up!");
  for (const char* const cual : {"1", "2"}) gestorAplicacion->AvisaDeMision(clue + cual, true);
  mundo->Reglas().LanzaEvento(EventoDe("LLAV"));
  Frames(5);
  EXPECT_TRUE(gestorAplicacion->SeLee("Up!"));
  Frames(75);
  EXPECT_TRUE(gestorAplicacion->SeLee("Done: Fetch the key from the house."));
  EXPECT_TRUE(gestorAplicacion->SeLee(clue + "1"));
}

TEST_F(EnMision, EscFirstPutsAwayWhatThePointerIsFor) {
  Juega();
  for (const int codigo : {kF1, kF3, kF5}) {  // eye, camera and question mark
    Inyecta({Suceso::Tecla, tecla::kShift});
    Pulsa(codigo);
    Inyecta({Suceso::SueltaTecla, tecla::kShift});
    Apunta({100, 400 + codigo % 2});
    const int cursor = gestorAplicacion->GetPantallaActual()->GetCursor();
    Pulsa(tecla::kEsc);
    Apunta({101, 400});
    EXPECT_EQ(Actual(), TipoPantalla::Juego) << codigo;
    EXPECT_NE(gestorAplicacion->GetPantallaActual()->GetCursor(), cursor) << codigo;
  }
  Pulsa(tecla::kEsc);
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego);
}

TEST_F(EnMision, TheNotebookHasAMapAndPagesAlsoAfterALoad) {
  Juega();
  Pulsa(kF5);
  Pulsa(kF9);
  Pulsa(tecla::kEsc);
  Clic({100, 264});
  ASSERT_EQ(Actual(), TipoPantalla::Libreta);
  VentanaLibreta& libreta = partida->GetVentanas()->Libreta();
  EXPECT_EQ(libreta.EnMapa({302, 270}), (PuntoEntero2{149, 191}));
  const int32_t tick = partida->GetTick();
  Pulsa(tecla::kDerecha, 9);
  EXPECT_EQ(libreta.GetPagina(), libreta.NumPaginas() - 1);
  Clic({60, 72});
  EXPECT_EQ(libreta.GetPagina(), 1);
  EXPECT_EQ(partida->GetTick(), tick);
  libreta.SeleccionaPagina("alemanes");
  EXPECT_EQ(libreta.GetPagina(), 3);
  Clic({300, 300}, 1);
  EXPECT_EQ(Actual(), TipoPantalla::Juego);

  // The question mark, on bare ground.
  Inyecta({Suceso::Tecla, tecla::kShift});
  Pulsa(kF5);
  Inyecta({Suceso::SueltaTecla, tecla::kShift});
  Clic({100, 400});
  EXPECT_EQ(Actual(), TipoPantalla::Libreta);
  EXPECT_EQ(libreta.GetPagina(), -1);
  Pulsa(tecla::kEsc);
  Clic({100, 400}, 1);
  Clic({100, 400});
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
}

TEST_F(EnMision, TheAlbumShowsOnlyThePiecesThatWereFound) {
  Juega();
  gestorAplicacion->PideColeccionario();
  Frames(1);
  const Superficie vacio = Vista();
  FlagsMision flags;
  mundo->Reglas().chichinabos.Prepara({0, 1, 2, 3}, partida->coleccionario);
  mundo->Reglas().chichinabos.MarcaConseguido(1, flags);
  Frames(1);
  EXPECT_EQ(Vista().Fila(200)[150], vacio.Fila(200)[150]);
  EXPECT_NE(Vista().Fila(200)[480], vacio.Fila(200)[480]);
  Clic({320, 450});
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
}

TEST_F(EnMision, ARecordedMissionIsPlayedAgainFrameByFrame) {
  ASSERT_TRUE(Arranca());
  DialogoRollingRec graba;
  auto& misiones = *graba.Item(DialogoRollingRec::kLista);
  misiones.elegida =
      static_cast<int>(std::ranges::find(misiones.lineas, "IS\\IS.MIS") - misiones.lineas.begin());
  ASSERT_LT(misiones.elegida, std::ssize(misiones.lineas));
  graba.Recibe(plataforma::Gesto::Usa, DialogoRollingRec::kRec);
  Frames(2);
  Apunta({300, 200});
  Manten(tecla::kDerecha, 4);
  Inyecta({Suceso::Tecla, tecla::kShift});
  Pulsa(kF5);  // the question mark
  Inyecta({Suceso::SueltaTecla, tecla::kShift});
  Pulsa(kF3);
  Pulsa(kF5);  // waits for the end of both, as the loaded game begins in play without them
  Pulsa(kF3);
  Frames(2);
  Clic({300, 200}, 1);
  Inyecta({Suceso::Tecla, tecla::kAlt});
  Pulsa(tecla::kEnter);
  Inyecta({Suceso::SueltaTecla, tecla::kAlt});
  EXPECT_FALSE(ventanaPrincipal->dispositivo.Modo().completa) << "whoever watches it chooses that himself";
  Manten(tecla::kAbajo, 5);  // is taken back
  Pulsa(kF9);
  Inyecta({Suceso::Rueda, 300, 200, 120});
  Manten(tecla::kArriba, 3);
  Clic({300, 200});
  Frames(20);
  const uint32_t suma = partida->GetSuma();
  const int32_t ticks = partida->GetTick();
  Pulsa(tecla::kEsc);
  EXPECT_EQ(dispositivoRaton->Grabador(), nullptr);
  EXPECT_FALSE(perfil->HayRapida());

  // No is the answer to the question whether it may be overwritten.
  plataforma::RespondeCuadros({plataforma::Respuesta::No});
  campana::ArrancaGrabando((carpeta / "OUTPUT/ROLLING.ROL").string(), true, false);
  Frames(1);
  EXPECT_EQ(Actual(), TipoPantalla::MenuEnJuego);

  ajustes::kDificultad.pon(2);
  configuracion->SetModoVideo(1);
  DialogoRolling reproduce;
  ASSERT_THAT(reproduce.Item(DialogoRolling::kLista)->lineas,
              testing::ElementsAre("POZO.ROL", "QLOAD.ROL", "ROLLING.ROL"));
  reproduce.Item(DialogoRolling::kLista)->elegida = 2;
  reproduce.Recibe(plataforma::Gesto::DobleClic, DialogoRolling::kLista);
  Frames(1);
  Inyecta({Suceso::Tecla, tecla::kIzquierda});  // the person's doesn't count
  for (int i = 0; i < 99 && partida && partida->GetTick() < ticks; ++i) Frames(1);
  ASSERT_TRUE(partida) << "it has gone astray";
  EXPECT_EQ(partida->GetSuma(), suma);
  EXPECT_EQ(Vista().Ancho(), 640);
  Frames(11);
  EXPECT_EQ(Actual(), TipoPantalla::Menus);
  EXPECT_EQ(DificultadActual(), Dificultad::Dificil);
  EXPECT_EQ(configuracion->modoVideo, 1);
  const std::string grabado = Lee("DEBUGINFO.REC");
  EXPECT_THAT(grabado, testing::HasSubstr("Visor"));
  EXPECT_THAT(Lee("DEBUGINFO.PLY"), testing::StartsWith(grabado.substr(0, grabado.rfind("Visor"))));
}

TEST_F(EnMision, DemonstrationsFollowEachOtherUntilEscAndTheirFramesCanBeKept) {
  Pon("DEMO.ROL", "IS\nIS\n640 480\n0 0 0 0 0\n0 1\nWAIT 8 0\n");
  Pon("DEMO.CSA", "( [ .VUELTAPROG 2 .TIPO bitmap .NOMBRE DEMO .X 10 .Y 10 .TIEMPO 2 ] )");
  Pon("BREV2.CFG",
      "[ .TIPOCPU 4 .INICIAR_EN_FULL_SCREEN 0 .ROLLING_EN_VENTANA 1 .ROLLINGDEMO ( [ .FILE DEMO.ROL ] ) ]");
  ASSERT_TRUE(Arranca({"-Rolling", "DEMO.ROL"}));
  gestorAplicacion->teclasDesarrollo = true;
  Frames(2);
  const auto hayRotulo = [] { return Vista().Fila(26)[26] == Color565(255, 208, 124); };
  EXPECT_FALSE(hayRotulo());
  Frames(1);
  EXPECT_TRUE(hayRotulo());
  Pulsa(tecla::kInicio);
  Pulsa(tecla::kFin);
  EXPECT_FALSE(hayRotulo());
  EXPECT_NE(Lee("CAPTURAS/RD010001.BMP"), "");
  EXPECT_EQ(Lee("CAPTURAS/RD010002.BMP"), "");

  Frames(17);
  ASSERT_NE(dispositivoRaton->Reproductor(), nullptr);
  EXPECT_LT(partida->GetTick(), 5);
  Pulsa(tecla::kEsc);
  Frames(15);
  EXPECT_EQ(partida, nullptr);
}
