// The whole program on an installation of the sample as it is before anybody has played, but with the
// smallest field of view, for which the tests' clicks are meant, and without the thread that reads pictures:
// on a busy machine some of the scenery would still be missing when a test looks.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <string>
#include <vector>

#include "Programa/Programa.h"
#include "comun/Carpetas.h"

class EntornoPrograma : public testing::Test {
 protected:
  EntornoPrograma() {
    namespace fs = std::filesystem;
    carpeta = fs::temp_directory_path() / ("brev-programa-" + std::to_string(getpid()));
    fs::remove_all(carpeta);
    fs::create_directories(carpeta);
    fs::create_directory_symlink(fs::path(CarpetaMuestra()) / "DATA", carpeta / "DATA");
    fs::copy(fs::path(CarpetaMuestra()) / "DATA2.PCK", carpeta);
    const std::string pruebas = CarpetaPruebas();
    fs::copy(pruebas.substr(0, pruebas.rfind("/tests/")) + "/sample/OUTPUT", carpeta / "OUTPUT");
    const fs::path ajustes = carpeta / "OUTPUT/BREV2.CFG";
    std::string texto{std::istreambuf_iterator<char>(std::ifstream(ajustes).rdbuf()), {}};
    const std::string campo = ".MODOVIDEO 1";
    texto.replace(texto.find(campo), campo.size(), ".MODOVIDEO 0 .CARGADINAMICA 0");
    std::ofstream(ajustes) << texto;
    setenv("BREVANTOS_DIRINS", carpeta.c_str(), 1);
  }
  ~EntornoPrograma() override {
    programa.reset();
    unsetenv("BREVANTOS_DIRINS");
    std::filesystem::remove_all(carpeta);
  }

  // From now on a test can put missions of its own beside the sample's, or in their place.
  void SueltaMisiones() const {
    namespace fs = std::filesystem;
    fs::remove(carpeta / "DATA");
    for (const char* donde : {"DATA/MISIONES/IS", "DATA/MISIONES", "DATA"}) {
      fs::create_directories(carpeta / donde);
      for (const auto& f : fs::directory_iterator(fs::path(CarpetaMuestra()) / donde))
        if (const fs::path suyo = carpeta / donde / f.path().filename(); !fs::exists(suyo))
          fs::create_symlink(f.path(), suyo);
    }
  }

  // Frames follow each other without waiting. False when the program ends at once.
  bool Arranca(std::vector<const char*> opciones = {}) {
    opciones.insert(opciones.begin(), {"brevantos2", "-NoLimitedFps"});
    programa.emplace(static_cast<int>(opciones.size()), opciones.data());
    return programa->Arranca();
  }

  // So many frames; false when the program ended.
  bool Frames(int cuantos) {
    for (int i = 0; i < cuantos; ++i)
      if (!programa->Frame()) return false;
    return true;
  }

  std::filesystem::path carpeta;
  std::optional<Programa> programa;
};
