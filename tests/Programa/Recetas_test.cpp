// The mission that RECIPES.md gives to copy can be won as it stands there, and nothing is said against it;
// what its author then gets wrong is told.
#include <gmock/gmock.h>

#include <sstream>

#include "EntornoPrograma.h"
#include "Jugada.h"

namespace fs = std::filesystem;
using testing::HasSubstr;

class Recetas : public EntornoPrograma {
 protected:
  Recetas() {
    const fs::path raiz = fs::path(CarpetaPruebas()).parent_path().parent_path();
    std::ifstream recetas(raiz / "RECIPES.md");
    bool dentro = false;
    for (std::string linea; std::getline(recetas, linea);)
      if (linea == "```") {
        if ((dentro = !dentro)) bloques.emplace_back();
      } else if (dentro) {
        bloques.back() += linea + '\n';
      }
    bloques.resize(std::max<size_t>(bloques.size(), 3));

    SueltaMisiones();
    std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << bloques[0];
    std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.STR") << bloques[1];
  }

  std::vector<std::string> bloques;  // the mission, its texts, its play
};

TEST_F(Recetas, TheMissionToCopyIsWon) {
  testing::internal::CaptureStderr();
  const bool arranca = Arranca({"-Warp", "IS/FINCA"}) && Frames(5);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(HasSubstr("FINCA")));
  ASSERT_TRUE(arranca && partida);
  std::istringstream jugada(bloques[2]);
  Jugada("", [this] { ASSERT_TRUE(Frames(1) && partida); }).Juega(jugada);
  EXPECT_EQ(Jugada::Fin(), Desenlace::Cumplida);
}

TEST_F(Recetas, EventsThatAFileOfScriptGroupsFiresArentMissed) {
  std::string& mision = bloques[0];
  const size_t desde = mision.find(".GRUPOS_SCRIPT"), cuantos = mision.find(".INTENDENCIA") - desde;
  std::ofstream(carpeta / "DATA/MISIONES/IS/RELOJ.GS") << "[ " << mision.substr(desde, cuantos) << " ]";
  mision.replace(desde, cuantos, ".FILE_GRUPOS_SCRIPT RELOJ.GS ");
  std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << mision;
  testing::internal::CaptureStderr();
  EXPECT_TRUE(Arranca({"-Warp", "IS/FINCA"}) && Frames(5) && partida);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(HasSubstr("FINCA")));
}

TEST_F(Recetas, WhatOnlyLooksWrongIsntTold) {
  const auto pon = [this](std::string_view antes, std::string_view que) {
    ASSERT_NE(bloques[0].find(antes), std::string::npos) << antes;
    bloques[0].insert(bloques[0].find(antes), que);
  };
  pon("MACRO LLAVE", R"(MACRO SOLDADO TOKEN OTTO X 400 Y 130 ENDMACRO
    [ .TOKEN SUELTO .POS [ .ESC EXTERIOR .XYZ ( 300 200 0 ) ] .COMPORTAMIENTO ( ComporInterruptor [ ] ) ] )");
  // The invasion brings him into this group, and into no other.
  pon(".FLAGS ( FL_LLAVE )", ".LOCAL [ .MISION BU ] ");
  pon("[ .NOMBRE RELOJ", R"([ .NOMBRE INVASION_BICHOS_SUELTOS .MIEMBROS ( RONDA )
    .SCRIPTS ( [ .CRISELBI ( BICHO OTTO ) .ORDENES ( ! FIN ) ] ) .SCRIPT_DE_GRUPO [ .ORDENES ( ! ESPERAR_TIEMPO 10 ) ] ] )");
  std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << bloques[0];
  testing::internal::CaptureStderr();
  EXPECT_TRUE(Arranca({"-Warp", "IS/FINCA"}) && Frames(5) && partida);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(HasSubstr("FINCA")));

  pon("_BICHOS_SUELTOS", "_DE");
  std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << bloques[0];
  testing::internal::CaptureStderr();
  Partida::Arranca({"FINCA", "IS"});
  EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("there is no member OTTO"));
}

TEST_F(Recetas, WhatItsAuthorGetsWrongIsTold) {
  ASSERT_TRUE(Arranca({"-Warp", "IS/FINCA"}) && Frames(5));
  const struct {
    std::string_view bien, mal, dicho;
  } casos[] = {
      {"ALCANCE 200", "ALCANCE -200", "-200 is out of range, 0 to 100000 (FINCA.MIS, line "},
      {"TIENEQUEHUIR 1", "TIENEQUEHUIR 7", "TIENEQUEHUIR: 7 is out of range, 0 to 1 (FINCA.MIS, line "},
      {".ZONA_HUIDA CAMINO ", "", "without a ZONA_HUIDA"},
      {"! LANZAR_EVENTO", "LANZAR_EVENTO", "there is no ! before LANZAR_EVENTO (FINCA.MIS, line "},
      {"( ( AUAbrirPuertaConLlave [ ] ) )", "( )", "with the action AUAbrirPuertaConLlave"},
      {"NOMBRE OLLA", "NOMBRE OLLAVE", "there is no text OLLAVE"},
      {"[ .TOKEN CANCELA .POS", "[ .TOKEN CANCELA .HTIP OLLA .POS", "GLOBAL.STR: there is no text OLLA"},
      {".ZONASELECCION ( Puertas [ .ALTURA 44 .P1 ( 754 240 0 ) .P2 ( 754 305 0 ) ] )", "",
       "entity CANCELA: no click finds it without a ZONASELECCION"},
      {"MACRO LLAVE", "MACRO PALANCA TOKEN SIRENA X 300 Y 200 ANGULO 0 ENDMACRO MACRO LLAVE",
       "switch SIRENA: nothing is wired to it"},
      {"ESPERAR [ .TIEMPO 400 ]", "ENLAZAR_CON_RUTA [ .RUTA OTRA ]", "there is no route OTRA"},
      {"RELOJ", "RELOJ .MIEMBROS ( RONDA ) .SCRIPTS ( [ .NOMBRE TIRO .ORDENES ( ! LANZA_WAV EXPL ! FIN ) ] )",
       "LANZA_WAV: there is no sound EXPL"},
      {"RELOJ", "RELOJ .MIEMBROS ( RONDA ) .SCRIPTS ( [ .CRISELBI ( BICHO BREVANE ) .ORDENES ( ! FIN ) ] )",
       "script group RELOJ: there is no member BREVANE"},
      {".VISORES", ".BRIEFING [ .EVENTOS ( [ .EV LLAV .BRI LLAVE.BRI ] ) ] .VISORES",
       "there is no readable file LLAVE.BRI"},
      {"LLAVE X 100 Y 200", "LLAVE X 754 Y 230", "entity LLAVE: lies where nobody can go"},
      {".BASE_P0 ( 754 240 0 )", "", "there is no key BASE_P0"},
      {".INTENDENCIA",
       ".GESTOR_CARCELES [ .CARCELES ( [ .NOMBRE SOTANO .POSICION_PATRULLA PUERTA ] ) ] .INTENDENCIA",
       "prison SOTANO: there is no position PUERTA"},
      {".POS [ .ESC EXTERIOR .XYZ ( 754 272 0 ) ]", ".POS [ .ESC EXTERIOR .XYZ ( 400 200 0 ) ]",
       "entity CANCELA: its ground is wider than the gate"},
      {".BICHOS", ".FAROLAS ( [ .POSMUNDO [ .ESC EXTERIOR .XYZ ( 400 200 0 ) ] .ABI FAROLA.ABI ] ) .BICHOS",
       "the ground of the lamp at ( 400 200 ) is wider than the lamp"},
      {"[ .TOKEN CANCELA .POS",
       R"([ .TOKEN P1 .POS [ .ESC EXTERIOR .XYZ ( 300 200 0 ) ] .COMPORTAMIENTO ( ComporPuerta
         [ .POS [ .ESC EXTERIOR .XYZ ( 560 130 0 ) ] ] ) ] [ .TOKEN P2 .POS [ .ESC EXTERIOR .XYZ ( 320 200 0 ) ]
         .COMPORTAMIENTO ( ComporPuerta [ .POS [ .ESC EXTERIOR .XYZ ( 560 130 0 ) ] ] ) ] [ .TOKEN CANCELA .POS)",
       "entity P2: no route leads through it, since P1 stands on the same ground"},
  };
  for (const auto& [bien, mal, dicho] : casos) {
    std::string mision = bloques[0];
    ASSERT_NE(mision.find(bien), mision.npos) << bien;
    mision.replace(mision.find(bien), bien.size(), mal);
    std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << mision;
    testing::internal::CaptureStderr();
    Partida::Arranca({"FINCA", "IS"});
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr(dicho));
  }
}
