#include "Base/utils/RutasInstalacion.h"

#include <cstdlib>

#include "comun/Entorno.h"

namespace {

class Rutas : public Entorno {
 protected:
  Rutas() {
    for (const char* nombre : kNombres) unsetenv(nombre);
    setenv("XDG_CONFIG_HOME", carpeta.c_str(), 1);
    setenv("XDG_CONFIG_DIRS", carpeta.c_str(), 1);
    setenv("XDG_DATA_HOME", "/home/user", 1);
  }
  ~Rutas() override {
    for (const char* nombre : kNombres) unsetenv(nombre);
    for (const char* nombre : {"XDG_CONFIG_HOME", "XDG_CONFIG_DIRS", "XDG_DATA_HOME"}) unsetenv(nombre);
  }

  static constexpr const char* kNombres[] = {"BREVANTOS_DIRINS", "BREVANTOS_DIRCD", "BREVANTOS_DIRSALIDA",
                                             "BREVANTOS_EXTRAMISION"};
};

}  // namespace

TEST_F(Rutas, TheCurrentFolderServesWhenNothingIsSet) {
  const std::string actual = std::filesystem::current_path().string() + "/";
  const RutasInstalacion rutas;
  EXPECT_EQ(rutas.instalacion, actual);
  EXPECT_EQ(rutas.medio, actual);
  EXPECT_EQ(rutas.salida, actual);
  EXPECT_EQ(rutas.extraMision, "");
}

TEST_F(Rutas, SettingsNameTheFolders) {
  Pon("brevantos.conf", "dirins = " + carpeta.string() + "\nExtraMision = MAS.DAT\n");
  setenv("BREVANTOS_DIRCD", "", 1);
  const RutasInstalacion rutas;
  EXPECT_EQ(rutas.instalacion, carpeta.string() + "/");
  EXPECT_EQ(rutas.medio, "");
  EXPECT_EQ(rutas.salida, rutas.instalacion);
  EXPECT_EQ(rutas.extraMision, "MAS.DAT");
}

TEST_F(Rutas, OutputGoesWhereTheUserMayWrite) {
  setenv("BREVANTOS_DIRINS", "/no/such/folder/", 1);
  EXPECT_EQ(RutasInstalacion().salida, "/home/user/brevantos/");
  setenv("BREVANTOS_DIRSALIDA", "/elsewhere", 1);
  EXPECT_EQ(RutasInstalacion().salida, "/elsewhere/");
}
