#include "Base/Plataforma/Ficheros.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

using namespace plataforma;
namespace fs = std::filesystem;

namespace {

class Ficheros : public testing::Test {
 protected:
  Ficheros() : raiz(fs::temp_directory_path() / ("brev-ficheros-" + std::to_string(getpid()))) {
    fs::remove_all(raiz);
    fs::create_directories(raiz);
  }
  ~Ficheros() override { fs::remove_all(raiz); }

  void Pon(const std::string& nombre, const std::string& texto = "x") {
    fs::create_directories((raiz / nombre).parent_path());
    std::ofstream(raiz / nombre) << texto;
  }
  std::string Lee(const std::string& nombre) {
    std::ifstream f(raiz / nombre);
    return {std::istreambuf_iterator<char>(f), {}};
  }
  std::string En(const std::string& nombre) { return raiz.string() + "\\" + nombre; }
  std::string Hallada(const std::string& nombre) { return Ruta(En(nombre)).substr(raiz.string().size() + 1); }

  fs::path raiz;
};

}  // namespace

TEST_F(Ficheros, FindsEveryPartWhateverItsCase) {
  for (const char* n :
       {"Data/Str/Global.Str", "Data/DOS.TXT", "Data/dos.txt", "Data/Dos.txt", "Data/zz.a", "Data/Zz.a"})
    Pon(n);
  const std::pair<const char*, const char*> casos[] = {
      {"DATA\\STR\\GLOBAL.STR", "Data/Str/Global.Str"},
      {"Data\\Dos.txt", "Data/Dos.txt"},  // exactly
      {"data\\dOS.txt", "Data/DOS.TXT"},  // else upper case
      {"data\\ZZ.A", "Data/Zz.a"},        // else the first by bytes
      {"DATA\\STR\\", "Data/Str/"},
      {"DATA\\NUEVA\\Uno.txt", "Data/NUEVA/Uno.txt"},  // what isn't there stays
      {"DATA\\DOS.TXT\\A", "Data/DOS.TXT/A"},
  };
  for (const auto& [pedido, real] : casos) EXPECT_EQ(Hallada(pedido), real) << pedido;
}

TEST_F(Ficheros, AccentsHaveNoCaseEither) {
  for (const char* n : {"mu\u00f1eco \u0161.txt", "\u00d7.txt", "Camio\xd3n.txt", "ca\xf1on/a.txt"}) Pon(n);
  const std::pair<const char*, const char*> casos[] = {
      {"MU\u00d1ECO \u0160.TXT", "mu\u00f1eco \u0161.txt"},
      {"\u00f7.txt", "\u00f7.txt"},            // the signs for times and divided are no letter
      {"CAMIO\u00f3N.TXT", "Camio\xd3n.txt"},  // on disk in the game's own code
      {"CA\u00d1ON\\A.TXT", "ca\xf1on/a.txt"},
  };
  for (const auto& [pedido, real] : casos) EXPECT_EQ(Hallada(pedido), real) << pedido;
}

TEST_F(Ficheros, SeesFilesThatComeAndGo) {
  EXPECT_EQ(Hallada("NUEVO.TXT"), "NUEVO.TXT");
  Pon("nuevo.txt");
  EXPECT_EQ(Hallada("NUEVO.TXT"), "nuevo.txt");
  EXPECT_TRUE(Borra(En("NUEVO.TXT")));
  EXPECT_FALSE(Borra(En("NUEVO.TXT")));
  Pon("Nuevo.txt");
  EXPECT_EQ(Hallada("NUEVO.TXT"), "Nuevo.txt");
}

TEST_F(Ficheros, OpensOnlyFiles) {
  Pon("uno.txt", "hola");
  std::FILE* f = Abre(En("UNO.TXT"), "rb");
  ASSERT_NE(f, nullptr);
  EXPECT_EQ(std::fgetc(f), 'h');
  std::fclose(f);
  ASSERT_EQ(mkfifo((raiz / "tubo").c_str(), 0600), 0);
  EXPECT_EQ(Abre(En("TUBO"), "rb"), nullptr);  // and doesn't wait for a writer
  EXPECT_EQ(Abre(En(""), "rb"), nullptr);
  EXPECT_EQ(Abre(En("nada"), "rb"), nullptr);
}

TEST_F(Ficheros, CopiesAndRenames) {
  Pon("a.txt", "nuevo");
  Pon("B.txt", "viejo");
  EXPECT_FALSE(Copia(En("A.TXT"), En("B.TXT"), true));
  EXPECT_EQ(Lee("B.txt"), "viejo");
  EXPECT_TRUE(Copia(En("A.TXT"), En("B.TXT"), false));
  EXPECT_EQ(Lee("B.txt"), "nuevo");
  EXPECT_FALSE(Copia(En("NADA"), En("C.TXT"), false));
  EXPECT_FALSE(Mira(En("C.TXT")).existe);
  Pon("a.txt", "otro");
  EXPECT_TRUE(Renombra(En("A.TXT"), En("B.TXT")));
  EXPECT_EQ(Lee("B.txt"), "otro");
  EXPECT_FALSE(Mira(En("A.TXT")).existe);
}

TEST_F(Ficheros, FoldersAndReadOnlyMarks) {
  EXPECT_TRUE(CreaCarpeta(En("OUTPUT\\CAPTURAS\\")));
  EXPECT_TRUE(CreaCarpeta(En("OUTPUT\\CAPTURAS")));
  EXPECT_TRUE(Mira(En("output\\capturas")).carpeta);
  Pon("fijo.txt");
  EXPECT_FALSE(CreaCarpeta(En("FIJO.TXT")));
  chmod((raiz / "fijo.txt").c_str(), 0444);
  EXPECT_TRUE(Mira(En("FIJO.TXT")).soloLectura);
  EXPECT_TRUE(QuitaSoloLectura(En("FIJO.TXT")));
  EXPECT_FALSE(Mira(En("FIJO.TXT")).soloLectura);
}

TEST_F(Ficheros, ListsByPattern) {
  for (const char* n : {"b.rol", "A.ROL", "c.rolo", "otro.txt", "d"}) Pon(n);
  using Nombres = std::vector<std::string>;
  EXPECT_EQ(Lista(En(""), "*.ROL"), (Nombres{"A.ROL", "b.rol"}));
  EXPECT_EQ(Lista(En(""), "?.rol*"), (Nombres{"A.ROL", "b.rol", "c.rolo"}));
  EXPECT_EQ(Lista(En(""), "*.*").size(), 5u);
  EXPECT_EQ(Lista(En("nada"), "*"), Nombres{});
}
