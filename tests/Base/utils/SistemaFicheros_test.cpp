#include "Base/utils/SistemaFicheros.h"

#include <gmock/gmock.h>

#include "comun/DiscoLleno.h"
#include "comun/Entorno.h"
#include "comun/HazPck.h"

using testing::ElementsAre;
namespace fs = std::filesystem;

namespace {

class SistemaFicherosTest : public Entorno {
 protected:
  std::string Texto(std::string_view nombre) {
    const auto bytes = ficheros.LeeFicheroEntero(nombre);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "(none)";
  }
  bool Monta(const std::string& nombre, bool medio = false) {
    return ficheros.Monta((carpeta / nombre).string(), medio);
  }
  static std::vector<std::string> Lineas(Fichero& fichero) {
    std::vector<std::string> lineas;
    for (std::string linea; fichero.LeeLinea(linea);) lineas.push_back(linea);
    return lineas;
  }
};

TEST_F(SistemaFicherosTest, LooseFilesWinOverArchivesInTheirOrder) {
  Pon("Data/x.txt", "loose");
  Pon("DATA.PCK", HazPck({"DATA", {{"X.TXT", "first"}, {"Y.TXT", "first"}}, {}}));
  Pon("DATA2.PCK", HazPck({"DATA", {{"Y.TXT", "second"}, {"Z.TXT", "second"}}, {}}));
  ASSERT_TRUE(Monta("DATA.PCK"));
  ASSERT_TRUE(Monta("DATA2.PCK", true));
  EXPECT_EQ(Texto("data\\X.txt"), "loose");
  EXPECT_EQ(Texto("DATA\\y.txt"), "first");
  EXPECT_EQ(Texto("DATA\\Z.TXT"), "second");
  EXPECT_EQ(Texto("DATA\\W.TXT"), "(none)");
  EXPECT_EQ(ficheros.Longitud("DATA\\Z.TXT"), 6);
  EXPECT_EQ(ficheros.Longitud("DATA\\W.TXT"), -1);
  EXPECT_FALSE(ficheros.Existe("DATA\\Z.TXT"));

  // Writing what only an archive holds makes a file on disk.
  ASSERT_TRUE(ficheros.Abre("DATA\\Z.TXT", ModoFichero::Escritura));
  EXPECT_EQ(Texto("DATA\\Z.TXT"), "");
  // What cannot be written isn't opened for reading in its place.
  fs::create_directory(carpeta / "Data/Y.TXT");
  EXPECT_FALSE(ficheros.Abre("DATA\\Y.TXT", ModoFichero::Anade));
}

TEST_F(SistemaFicherosTest, AccentedNamesAreUtf8OnDiskAndTheGamesOwnInArchives) {
  Pon("DATA/CAMI\u00d3N.TXT", "loose");
  Pon("A.PCK", HazPck({"DATA", {{"A\xd1O.TXT", "packed"}}, {}}));
  ASSERT_TRUE(Monta("A.PCK"));
  EXPECT_EQ(Texto("data\\cami\xd3n.txt"), "loose");
  EXPECT_EQ(Texto("DATA\\A\xd1O.TXT"), "packed");
  EXPECT_TRUE(ficheros.EscribeFicheroEntero("OUTPUT\\A\xd1O.SAV", "own"));
  EXPECT_EQ(Lee("OUTPUT/A\u00d1O.SAV"), "own");
}

TEST_F(SistemaFicherosTest, NoNameLeavesItsFolder) {
  Pon("secret.txt", "secret");
  fs::create_directory(carpeta / "GAME");
  ficheros.Inicia((carpeta / "GAME").string());
  for (const char* nombre : {"..\\SECRET.TXT", "DATA\\..\\..\\SECRET.TXT", "../secret.txt", ""}) {
    EXPECT_FALSE(ficheros.Abre(nombre)) << nombre;
    EXPECT_FALSE(ficheros.EscribeFicheroEntero(nombre, "x")) << nombre;
    EXPECT_EQ(ficheros.RutaCompleta(nombre), "") << nombre;
  }
  EXPECT_EQ(Lee("secret.txt"), "secret");
}

TEST_F(SistemaFicherosTest, OutputLiesInAFolderOfItsOwn) {
  ficheros.Inicia((carpeta / "GAME").string(), (carpeta / "user").string());
  EXPECT_TRUE(ficheros.EscribeFicheroEntero("Output\\Capturas\\a.txt", "picture"));
  EXPECT_EQ(Lee("user/OUTPUT/CAPTURAS/A.TXT"), "picture");
  EXPECT_EQ(Texto("OUTPUT\\CAPTURAS\\A.TXT"), "picture");
  EXPECT_FALSE(ficheros.Abre("OUTPUTS\\A.TXT", ModoFichero::Escritura));
}

TEST_F(SistemaFicherosTest, InstalledOutputIsReadUntilTheUserHasHisOwn) {
  Pon("GAME/OUTPUT/A.CFG", "installed");
  ficheros.Inicia((carpeta / "GAME").string(), (carpeta / "user").string());
  EXPECT_TRUE(ficheros.Existe("OUTPUT\\A.CFG"));
  EXPECT_EQ(Texto("OUTPUT\\A.CFG"), "installed");
  EXPECT_EQ(ficheros.ApartaFichero("OUTPUT\\A.CFG"), "OUTPUT\\A.CFG");
  EXPECT_TRUE(ficheros.EscribeFicheroEntero("OUTPUT\\A.CFG", "own"));
  Pon("GAME/QS.SAV", "installed");
  EXPECT_EQ(Texto("QS.SAV"), "installed");
  EXPECT_TRUE(ficheros.EscribeFicheroEntero("QS.SAV", "quick"));
  EXPECT_EQ(Texto("OUTPUT\\A.CFG"), "own");
  EXPECT_EQ(Lee("GAME/OUTPUT/A.CFG"), "installed");
  EXPECT_EQ(Lee("user/QS.SAV"), "quick");
}

TEST_F(SistemaFicherosTest, LinesEndInAnyWay) {
  const std::map<std::string, std::vector<std::string>> casos = {{"AB\rCD\nEF", {"AB", "CD", "EF"}},
                                                                 {"AB\r\nCD", {"AB", "CD"}},
                                                                 {"A\n\nB\r\n", {"A", "", "B"}},
                                                                 {"", {}}};
  for (const auto& [bytes, lineas] : casos) {
    Pon("LOOSE.TXT", bytes);
    Pon("A.PCK", HazPck({"DATA", {{"PACKED.TXT", bytes}, {"Z.TXT", "next"}}, {}}));
    ficheros.Inicia(carpeta.string());
    ASSERT_TRUE(Monta("A.PCK"));
    for (const char* nombre : {"LOOSE.TXT", "DATA\\PACKED.TXT"})
      EXPECT_EQ(Lineas(*ficheros.Abre(nombre)), lineas);
  }
  auto fichero = ficheros.Abre("NEW.TXT", ModoFichero::Escritura);
  fichero->EscribeLinea("one");
  EXPECT_TRUE(fichero->Cierra());
  EXPECT_EQ(Lee("NEW.TXT"), "one\r\n");
}

TEST_F(SistemaFicherosTest, TheEndShowsLaterOnDiskThanInAnArchive) {
  Pon("LOOSE.TXT", "0123456789");
  Pon("A.PCK", HazPck({"DATA", {{"PACKED.TXT", "0123456789"}, {"Z.TXT", "next"}}, {}}));
  ASSERT_TRUE(Monta("A.PCK"));
  for (const bool suelto : {true, false}) {
    const auto fichero = ficheros.Abre(suelto ? "LOOSE.TXT" : "DATA\\PACKED.TXT");
    char letras[17] = "................";
    EXPECT_EQ(fichero->Lee(letras, 10), 10u);
    EXPECT_EQ(fichero->FinFichero(), !suelto);
    EXPECT_TRUE(fichero->Busca(-4, Desde::Posicion));
    EXPECT_EQ(fichero->Lee(letras, 16), 4u);
    EXPECT_STREQ(letras, "6789456789......");
    EXPECT_TRUE(fichero->FinFichero());
    EXPECT_TRUE(fichero->Busca(-3, Desde::Final));
    EXPECT_EQ(fichero->Posicion(), 7);
    EXPECT_EQ(fichero->Escribe("x", 1), 0u);
  }
}

TEST_F(SistemaFicherosTest, AWriterLearnsOfAFullDiskAndTheOldFileStays) {
  ASSERT_TRUE(ficheros.EscribeFicheroEntero("OUTPUT\\A.SAV", "old"));
  const std::string largo(1000, 'x');
  {
    const DiscoLleno lleno;
    EXPECT_FALSE(ficheros.EscribeFicheroEntero("OUTPUT\\A.SAV", largo));
    ficheros.EscribeAparte("OUTPUT\\A.SAV", largo, [](bool escrito) { EXPECT_FALSE(escrito); });
    EXPECT_THAT(ficheros.EsperaEscritos(), ElementsAre(testing::EndsWith("A.SAV")));
    const auto fichero = ficheros.Abre("OUTPUT\\B.SAV", ModoFichero::Escritura);
    fichero->Escribe(largo.data(), largo.size());
    EXPECT_FALSE(fichero->Cierra());
  }
  EXPECT_EQ(Lee("OUTPUT/A.SAV"), "old");
  EXPECT_FALSE(fs::exists(carpeta / "OUTPUT/A.SAV.NEW"));
  EXPECT_TRUE(ficheros.EscribeFicheroEntero("OUTPUT\\A.SAV", largo));
  EXPECT_EQ(Lee("OUTPUT/A.SAV"), largo);
}

TEST_F(SistemaFicherosTest, ADamagedFileIsKeptBesideTheNewOne) {
  Pon("OUTPUT/A.CFG", "bad");
  const std::string primero = ficheros.ApartaFichero("OUTPUT\\A.CFG");
  Pon("OUTPUT/A.CFG", "worse");
  const std::string segundo = ficheros.ApartaFichero("OUTPUT\\A.CFG");
  EXPECT_EQ(Texto(primero), "bad");
  EXPECT_EQ(Texto(segundo), "worse");
  EXPECT_FALSE(ficheros.Existe("OUTPUT\\A.CFG"));
  EXPECT_EQ(ficheros.ApartaFichero("OUTPUT\\A.CFG"), "");
}

TEST_F(SistemaFicherosTest, LooseAndPackedFilesAddUpToTheSameSum) {
  Pon("LOOSE.TXT", "0123456789\nabc");
  Pon("A.PCK", HazPck({"DATA", {{"PACKED.TXT", "0123456789\nabc"}}, {}}));
  ASSERT_TRUE(Monta("A.PCK"));
  std::vector<SumaXor8> sumas;
  for (const char* nombre : {"LOOSE.TXT", "DATA\\PACKED.TXT"}) {
    ficheros.sumaLectura = {{}, true};
    char letras[5];
    const auto fichero = ficheros.Abre(nombre);
    fichero->Lee(letras, sizeof letras);
    Lineas(*fichero);
    Texto(nombre);
    sumas.push_back(ficheros.sumaLectura);
  }
  EXPECT_EQ(sumas[0], sumas[1]);
  EXPECT_NE(sumas[0], SumaXor8{});
}

TEST_F(SistemaFicherosTest, AnotherTextHasAnotherSumHoweverOftenItIsRead) {
  const auto suma = [this](const char* texto, int veces) {
    Pon("A.TXT", texto);
    ficheros.sumaLectura = {{}, true};
    while (veces-- > 0) Texto("A.TXT");
    return SumaXor8(ficheros.sumaLectura);
  };
  for (const int veces : {1, 2}) EXPECT_NE(suma("X 200   X 200", veces), suma("X 300   X 300", veces));
}

}  // namespace
