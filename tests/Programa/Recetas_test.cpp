// The mission that RECIPES.md gives to copy can be won as it stands there, and nothing is said against it.
#include <gmock/gmock.h>

#include <sstream>

#include "EntornoPrograma.h"
#include "Jugada.h"

namespace fs = std::filesystem;

TEST_F(EntornoPrograma, TheMissionToCopyIsWon) {
  const fs::path raiz = fs::path(CarpetaPruebas()).parent_path().parent_path();
  std::ifstream recetas(raiz / "RECIPES.md");
  std::vector<std::string> bloques;  // the mission, its texts, its play
  bool dentro = false;
  for (std::string linea; std::getline(recetas, linea);)
    if (linea == "```") {
      if ((dentro = !dentro)) bloques.emplace_back();
    } else if (dentro) {
      bloques.back() += linea + '\n';
    }
  ASSERT_GE(bloques.size(), 3u);

  fs::remove(carpeta / "DATA");
  for (const char* donde : {"DATA/MISIONES/IS", "DATA/MISIONES", "DATA"}) {
    fs::create_directories(carpeta / donde);
    for (const auto& f : fs::directory_iterator(fs::path(CarpetaMuestra()) / donde))
      if (const fs::path suyo = carpeta / donde / f.path().filename(); !fs::exists(suyo))
        fs::create_symlink(f.path(), suyo);
  }
  std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.MIS") << bloques[0];
  std::ofstream(carpeta / "DATA/MISIONES/IS/FINCA.STR") << bloques[1];

  testing::internal::CaptureStderr();
  const bool arranca = Arranca({"-Warp", "IS/FINCA"}) && Frames(5);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(testing::HasSubstr("FINCA")));
  ASSERT_TRUE(arranca && partida);
  std::istringstream jugada(bloques[2]);
  Jugada("", [this] { ASSERT_TRUE(Frames(1) && partida); }).Juega(jugada);
  EXPECT_EQ(Jugada::Fin(), Desenlace::Cumplida);
}
