#include "Jugador/Menus/Menus.h"
#include "Base/utils/ParametrosGlobales.h"
#include "EntornoMenus.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/Input/TraductorMandoTeclas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "comun/Png.h"

namespace {

// Rows of the main menu, and of the others.
constexpr PuntoEntero2 Grande(int fila) { return {100, 136 + 32 * fila}; }
constexpr int kLecciones = 2, kJugadores = 4, kOpciones = 6;
constexpr PuntoEntero2 Fila(int fila) { return {100, 132 + 24 * fila}; }

Superficie Vista(int ancho, int alto) {
  Superficie s(ancho, alto);
  s.Copia(0, 0, ventanaPrincipal->dispositivo.Frontal(), 0, 0, ancho, alto);
  return s;
}
// What is on the screen but for the version's text, and the part of it where nothing moves by itself.
Superficie Vista() { return Vista(640, 462); }
Superficie Columna() { return Vista(380, 462); }

}  // namespace

class MenusTest : public EntornoMenus {};

TEST_F(MenusTest, TheFirstStartShowsAMenuThatKeysAndMouseWork) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  EXPECT_TRUE(MuestraImagen(Vista(), "Principal", 500));

  // Up and Down pass over the grey rows; the pointer moves the same focus.
  const Superficie primera = Columna();
  Pulsa(tecla::kAbajo);
  Apunta({600, 20});
  const Superficie segunda = Columna();
  dispositivoRaton->RecibeMando(TraductorMandoTeclas::kPrimerCodigo + 32, true);  // the pad's hat, up
  Frames(1);
  EXPECT_EQ(Columna(), primera);
  Apunta(Grande(kLecciones));
  Apunta({600, 20});
  EXPECT_EQ(Columna(), segunda);
}

TEST_F(MenusTest, ALessonLeadsBackToItsList) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  Clic(Grande(kLecciones));
  Clic(Fila(2));  // the second one; above them stands the difficulty
  ASSERT_TRUE(partida);
  const ListaMisiones& lista = gestorAplicacion->Misiones();
  const int primera = lista.IndiceDe(partida->GetMision());
  mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
  Frames(27);
  ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Resultado);
  Pulsa(tecla::kEnter);  // the next lesson
  ASSERT_TRUE(partida);
  EXPECT_EQ(lista.IndiceDe(partida->GetMision()), primera + 1);
  mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
  Frames(27);
  Pulsa(tecla::kAbajo, 3);  // past the first mission and the same lesson, back to the list
  Pulsa(tecla::kEnter);
  ASSERT_FALSE(partida);
  Pulsa(tecla::kEnter);
  ASSERT_TRUE(partida);
  EXPECT_EQ(lista.IndiceDe(partida->GetMision()), primera + 1)
      << "the list shows the one that was just played";
}

TEST_F(MenusTest, TheCampaignGoesOnWithTheFirstMissionStillToBeWon) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  gestorPerfiles->RegistraResultado(perfil->id, {"POZO", "IS"}, {.tiempo = {{0, 9, 0}}}, {});
  Pulsa(tecla::kEnter, 2);
  ASSERT_TRUE(partida);
  EXPECT_EQ(partida->GetMision().nombre, "MUELLE");
}

TEST_F(MenusTest, NoDemonstrationLeadsAwayWhoWaitsForAFriendsGame) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  parametrosGlobales->timerLanzarRollingDemo = 20;
  Pulsa(tecla::kAbajo, 2);
  Pulsa(tecla::kEnter, 2);  // together, in the local network
  Frames(40);
  EXPECT_FALSE(partida);
  Pulsa(tecla::kEsc);
  Frames(40);
  EXPECT_TRUE(partida);
}

TEST_F(MenusTest, AListThatLivesByItselfCanBeScrolled) {
  static int elegida;
  elegida = -1;
  static constexpr FilaMenu kFilas[] = {
      {.elige = [](PantallaConMenu&, int cual) { elegida = cual; },
       .entradas = [] { return std::vector<EntradaMenu>(30, {.texto = "x"}); }}};
  static constexpr TablaMenu kLista = {
      {"", "List"}, kFilas, false, [](PantallaConMenu& pantalla) { pantalla.Refresca(); }};
  ASSERT_TRUE(Arranca());
  Frames(2);
  dynamic_cast<PantallaConMenu&>(*gestorAplicacion->GetPantallaActual()).Abre(kLista);
  Clic(Fila(1));
  EXPECT_EQ(elegida, 1);
  for (int i = 0; i < 9; ++i) {
    plataforma::Inyecta({plataforma::Suceso::Rueda, Fila(1).x, Fila(1).y, -120});
    Frames(1);
  }
  Clic(Fila(1));
  EXPECT_EQ(elegida, 10);
  const int caben = 11;
  Clic({488, Fila(caben - 1).y});
  Clic(Fila(1));
  EXPECT_EQ(elegida, 30 - caben + 1) << "the bar at its side";
  for (const auto& [codigo, cual] : {std::pair{tecla::kFin, 29},
                                     {tecla::kRePag, 29 - caben},
                                     {tecla::kInicio, 0},
                                     {tecla::kAvPag, caben},
                                     {tecla::kAbajo, caben + 1}}) {
    Pulsa(codigo);
    Pulsa(tecla::kEnter);
    EXPECT_EQ(elegida, cual) << codigo;
  }
}

TEST_F(MenusTest, OptionsArePlayedAndKept) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  Clic(Grande(kOpciones));
  Clic(Fila(0));  // video
  Apunta({600, 20});
  EXPECT_TRUE(MuestraImagen(Vista(), "Video", 500));
  Clic({430, Fila(1).y});
  EXPECT_EQ(configuracion->modoVideo, 1);
  Clic({282, Fila(1).y});  // the arrow that goes back; a quick second click is a click too
  Clic({282, Fila(1).y});
  EXPECT_EQ(configuracion->modoVideo, 3);
  Pulsa(tecla::kAbajo);
  Pulsa(tecla::kIzquierda);
  EXPECT_EQ(configuracion->nivel, 1);
  Clic({300, 300}, 1);
  Clic(Fila(1));  // sound: a volume doesn't go round
  Pulsa(tecla::kDerecha);
  Pulsa(tecla::kIzquierda);
  Clic({300, 300}, 1);
  Clic(Fila(2));  // game
  Pulsa(tecla::kEnter);
  EXPECT_EQ(DificultadActual(), Dificultad::Normal);

  ASSERT_TRUE(Arranca());
  EXPECT_EQ(configuracion->modoVideo, 3);
  EXPECT_EQ(configuracion->nivel, 1);
  EXPECT_NEAR(dispositivoSonido->GetVolumen(), 0.9, 0.01);
  EXPECT_EQ(DificultadActual(), Dificultad::Normal);
}

TEST_F(MenusTest, PlayersComeAndGo) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  Clic(Grande(kJugadores));
  Clic(Fila(1));
  Escribe("Anas\b");
  Apunta(Fila(0));  // a nudge doesn't lose the text
  Pulsa(tecla::kEnter);
  EXPECT_EQ(perfil->GetProgreso()->nombre, "Ana");

  Clic(Grande(kJugadores));
  Clic(Fila(2));
  Escribe("player");  // has a name already
  Pulsa(tecla::kEnter);
  EXPECT_EQ(gestorPerfiles->Perfiles().size(), 2u);
  Clic(Fila(4));  // delete: the safe answer has the focus
  Pulsa(tecla::kEnter);
  EXPECT_EQ(gestorPerfiles->Perfiles().size(), 2u);
  Clic(Fila(4));
  Pulsa(tecla::kIzquierda);
  Pulsa(tecla::kEnter);
  EXPECT_EQ(gestorPerfiles->Perfiles().size(), 1u);
  EXPECT_EQ(perfil->GetProgreso(), nullptr);
  Clic(Fila(0));
  EXPECT_EQ(perfil->GetProgreso()->nombre, "Player");
}

TEST_F(MenusTest, DecorationsShowWhatWasWonAtEachDifficulty) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  gestorPerfiles->SetDificultad(Dificultad::Facil);
  ResultadoMision resultado{{1234}, 1, 0, {{0, 9, 0}}};
  gestorPerfiles->RegistraResultado(perfil->id, {"POZO", "IS"}, resultado, {});
  const auto valores = [] {
    std::vector<std::string> textos;
    for (const EntradaMenu& e : kMenuCondecoraciones.filas[1].entradas()) textos.push_back(e.detalle);
    return textos;
  };
  EXPECT_EQ(valores().size(), 4u);
  EXPECT_EQ(valores().back(), "1234");
  Clic(Grande(kJugadores + 1));
  Clic(Fila(0));  // the next difficulty, at which nothing was won
  EXPECT_EQ(valores().size(), 3u);
  EXPECT_EQ(DificultadActual(), Dificultad::Facil) << "he has only looked";
}

TEST_F(MenusTest, LeavingAsksOnceAndAHeldKeyAnswersNothing) {
  ASSERT_TRUE(Arranca());
  Frames(2);
  Pulsa(tecla::kEsc);
  plataforma::Inyecta({plataforma::Suceso::Tecla, tecla::kEnter});
  plataforma::Inyecta({plataforma::Suceso::Tecla, tecla::kEnter, 1});
  EXPECT_TRUE(Frames(3));  // stays
  Pulsa(tecla::kEsc);
  Pulsa(tecla::kIzquierda);
  plataforma::Inyecta({plataforma::Suceso::Tecla, tecla::kEnter});
  EXPECT_FALSE(Frames(3));
}
