#include "Base/utils/ArchivoPck.h"

#include "comun/Entorno.h"
#include "comun/HazPck.h"

namespace fs = std::filesystem;

namespace {

class ArchivoPckTest : public Entorno {
 protected:
  std::string Texto(std::string_view nombre) {
    const auto bytes = ficheros.LeeFicheroEntero(nombre);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "(none)";
  }
};

TEST_F(ArchivoPckTest, FindsFilesByTheirWholeName) {
  Pon("A.PCK", HazPck({"DATA",
                       {{"TOP.TXT", "top"}, {"lower.txt", "lower"}},
                       {{"A", {{"F", "a"}}, {{"DEEP", {{"F", "deep"}}, {}}}}, {"AB", {{"F", "ab"}}, {}}}}));
  ASSERT_TRUE(ficheros.Monta((carpeta / "A.PCK").string(), false));
  const std::pair<const char*, const char*> casos[] = {
      {"DATA\\TOP.TXT", "top"},     {"DATA\\A\\F", "a"},     {"DATA\\AB\\F", "ab"},
      {"DATA\\A\\DEEP\\F", "deep"}, {"DATA\\AXF", "(none)"}, {"DATA\\ABXF", "(none)"},
      {"DATAXTOP.TXT", "(none)"},   {"DATA\\F", "(none)"},   {"DATA", "(none)"},
      {"DATA\\lower.txt", "(none)"}};
  for (const auto& [nombre, texto] : casos) EXPECT_EQ(Texto(nombre), texto) << nombre;
}

TEST_F(ArchivoPckTest, RefusesADamagedDirectory) {
  const std::string raiz = RegistroPck("DATA", 1, 0, 48), fin = RegistroPck("", 255, 0, 0);
  std::string hondo;
  for (uint32_t i = 0; i < 100; ++i) hondo += RegistroPck("D", 1, 0, 48 * (i + 1));
  for (int i = 0; i < 100; ++i) hondo += fin;
  const std::tuple<const char*, std::string, bool> casos[] = {
      {"shorter than one record", "short", true},
      {"empty tree", raiz + fin, true},
      {"cut short", raiz + RegistroPck("F", 0, 1, 0), false},
      {"a folder that leads to itself", raiz + RegistroPck("D", 1, 0, 48) + fin, false},
      {"too deep", hondo, false},
      {"a negative length, which is an empty file", raiz + RegistroPck("F", 0, 0x80000000, 0) + fin, true},
      {"a negative place", raiz + RegistroPck("F", 0, 0, 0xFFFFFFFF) + fin, true},
  };
  for (const auto& [que, bytes, vale] : casos) {
    Pon("A.PCK", bytes);
    EXPECT_EQ(ficheros.Monta((carpeta / "A.PCK").string(), false), vale) << que;
  }
  EXPECT_FALSE(ficheros.Monta((carpeta / "NONE.PCK").string(), false));
}

TEST_F(ArchivoPckTest, WaitsForAMediumThatWasTakenOut) {
  const std::string bytes = HazPck({"DATA", {{"F", std::string(100'000, 'x')}}, {}});
  Pon("A.PCK", bytes);
  ASSERT_TRUE(ficheros.Monta((carpeta / "A.PCK").string(), true));
  const auto fichero = ficheros.Abre("DATA\\F");
  std::string leido(30'000, 0);
  EXPECT_EQ(fichero->Lee(leido.data(), 30'000), 30'000u);

  fs::resize_file(carpeta / "A.PCK", 40'000);
  fs::rename(carpeta / "A.PCK", carpeta / "AWAY.PCK");
  EXPECT_LT(fichero->Lee(leido.data(), 30'000), 30'000u);
  EXPECT_EQ(fichero->Lee(leido.data(), 1), 0u);
  EXPECT_FALSE(ficheros.Abre("DATA\\F"));

  Pon("AWAY.PCK", bytes);
  fs::rename(carpeta / "AWAY.PCK", carpeta / "A.PCK");
  EXPECT_EQ(fichero->Lee(leido.data(), 30'000), 30'000u);
  EXPECT_TRUE(ficheros.Abre("DATA\\F"));
}

}  // namespace
