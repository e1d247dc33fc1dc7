// Games that earlier versions have saved still load. Their mission lies beside them and never changes. Run
// with GUARDA_PARTIDA=N, the present version, this writes that one's; each version keeps its own.
#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "Gente/Equipo/EntornoPersonaje.h"
#include "comun/Carpetas.h"

namespace {

namespace fs = std::filesystem;

const fs::path& Guardadas() {
  static const fs::path carpeta = fs::path(CarpetaPruebas()) / "guardadas";
  return carpeta;
}

std::vector<fs::path> Partidas() {
  std::vector<fs::path> partidas;
  for (const auto& e : fs::directory_iterator(Guardadas()))
    if (e.path().extension() == ".SAV") partidas.push_back(e.path());
  std::ranges::sort(partidas);
  return partidas;
}

}  // namespace

TEST_F(EntornoPersonaje, GamesOfEarlierVersionsGoOn) {
  const char* guarda = std::getenv("GUARDA_PARTIDA");
  if (guarda && !fs::exists(Guardadas() / "YARD.SEC"))
    fs::copy_file(carpeta / "DATA/MISIONES/YARD/YARD.SEC", Guardadas() / "YARD.SEC");
  for (const char* nombre : {"YARD.MIS", "YARD.SEC"})
    fs::copy_file(Guardadas() / nombre, carpeta / "DATA/MISIONES/YARD" / nombre,
                  fs::copy_options::overwrite_existing);
  if (guarda) {
    ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
    VeA(300, 700);
    Corre(40);
    ASSERT_TRUE(partida->Graba("OUTPUT\\NEW.SAV"));
    fs::copy_file(carpeta / "OUTPUT/NEW.SAV", Guardadas() / (std::string(guarda) + ".SAV"),
                  fs::copy_options::overwrite_existing);
  }
  ASSERT_FALSE(Partidas().empty());
  fs::create_directories(carpeta / "OUTPUT");
  for (const fs::path& guardada : Partidas()) {
    fs::copy_file(guardada, carpeta / "OUTPUT/OLD.SAV", fs::copy_options::overwrite_existing);
    ASSERT_TRUE(Partida::Carga("OUTPUT\\OLD.SAV")) << guardada;
    EXPECT_EQ(partida->GetTick(), 40) << guardada;
    Corre(400);
    EXPECT_LT(DistanciaA(Quien(), 300, 700), 10) << guardada << ": he was on his way there";
  }
}
