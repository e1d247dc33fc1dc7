#include "Base/Plataforma/Sistema.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "Base/Plataforma/Texto.h"

using namespace plataforma;

namespace {

bool EnOtroProceso(const auto& trabajo) {
  const pid_t hijo = fork();
  if (hijo == 0) _exit(trabajo() ? 0 : 1);
  int estado = -1;
  waitpid(hijo, &estado, 0);
  return estado == 0;
}

}  // namespace

TEST(Cerrojo, LetsOneInstanceInAndCallsItToTheFront) {
  const std::string nombre = "brev-prueba-" + std::to_string(getpid());
  setenv("DISPLAY", "there.org:7", 1);
  ASSERT_TRUE(TomaCerrojo(nombre));
  EXPECT_FALSE(MePidenActivar());
  EXPECT_TRUE(EnOtroProceso([&] {
    setenv("DISPLAY", "there.org:7.0", 1);  // the same one
    if (TomaCerrojo(nombre)) return false;
    PideActivar();
    return true;
  }));
  EXPECT_TRUE(MePidenActivar());
  EXPECT_FALSE(MePidenActivar());
  SueltaCerrojo();
  EXPECT_TRUE(EnOtroProceso([&] { return TomaCerrojo(nombre); }));  // and its end frees the name
  EXPECT_TRUE(TomaCerrojo(nombre));
  SueltaCerrojo();
  unsetenv("DISPLAY");
}

TEST(Cerrojo, AFolderIsOneProcesssOwnUntilItsEnd) {
  const auto carpeta =
      std::filesystem::temp_directory_path() / ("brev-carpeta-" + std::to_string(getpid())) / "OUTPUT";
  const auto laToma = [&] { return TomaCarpeta(carpeta.string()); };
  EXPECT_TRUE(EnOtroProceso(laToma));
  EXPECT_TRUE(laToma());
  EXPECT_FALSE(EnOtroProceso(laToma));
  std::filesystem::remove_all(carpeta.parent_path());
}

TEST(Flujos, WhatIsOpenedFirstIsNoStandardStream) {
  EXPECT_TRUE(EnOtroProceso([] {
    for (const int fd : {STDIN_FILENO, STDERR_FILENO}) close(fd);
    AseguraFlujos();
    return open("/dev/null", O_RDONLY) > STDERR_FILENO;
  }));
}

TEST(Senales, ANoticeThatNobodyReadsOnlyFails) {
  AtiendeSenales();
  int tubo[2];
  ASSERT_EQ(pipe(tubo), 0);
  close(tubo[0]);
  EXPECT_EQ(write(tubo[1], "x", 1), -1);
  close(tubo[1]);
}

TEST(Ajuste, PrefersTheEnvironmentThenTheUsersFile) {
  const auto raiz = std::filesystem::temp_directory_path() / ("brev-ajustes-" + std::to_string(getpid()));
  for (const char* c : {"yo", "todos"}) std::filesystem::create_directories(raiz / c);
  setenv("XDG_CONFIG_HOME", (raiz / "yo").c_str(), 1);
  setenv("XDG_CONFIG_DIRS", ("/no/existe:" + (raiz / "todos").string()).c_str(), 1);
  std::ofstream(raiz / "yo" / "brevantos.conf") << "# comment\n dirins =  /juegos/Con espacio = y mas \n";
  std::ofstream(raiz / "todos" / "brevantos.conf") << "DirIns = /otro\nDIRCD=/cd\r\n";
  EXPECT_EQ(Ajuste("DirIns"), "/juegos/Con espacio = y mas");
  EXPECT_EQ(Ajuste("DirCd"), "/cd");
  EXPECT_EQ(Ajuste("ExtraMision"), std::nullopt);
  setenv("BREVANTOS_DIRINS", "", 1);
  EXPECT_EQ(Ajuste("DirIns"), "");
  for (const char* v : {"XDG_CONFIG_HOME", "XDG_CONFIG_DIRS", "BREVANTOS_DIRINS"}) unsetenv(v);
  std::filesystem::remove_all(raiz);
}

TEST(Texto, GoesOutAndComesBack) {
  EXPECT_EQ(AUtf8("A\xF1o \x80 \x81!"), "Año € ?!");
  EXPECT_EQ(DeUtf8("Año € 中!"), "A\xF1o \x80 ?!");
  EXPECT_EQ(DeUtf8("Łoś"), "Los");
  EXPECT_EQ(DeUtf8("\xC3"), "?");
  EXPECT_EQ(DeUtf8(AUtf8(std::string(1000, '\xE9'))), std::string(1000, '\xE9'));
  PonTextoOriental(true);
  EXPECT_EQ(AUtf8("\xD6\xD0"), "中");
  EXPECT_EQ(DeUtf8("中"), "\xD6\xD0");
  PonTextoOriental(false);

  std::string leido;
  EXPECT_TRUE(
      PonPortapapeles("Espa\xF1"
                      "a"));
  EXPECT_TRUE(LeePortapapeles(leido));
  EXPECT_EQ(leido,
            "Espa\xF1"
            "a");
}
