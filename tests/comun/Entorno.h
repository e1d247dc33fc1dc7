// What most tests need: a file system of their own over an empty folder, and the notation manager.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"

class Entorno : public testing::Test {
 protected:
  Entorno() {
    carpeta = std::filesystem::temp_directory_path() /
              ("brev-" + std::to_string(getpid()) + "-" + std::to_string(++veces));
    std::filesystem::create_directories(carpeta);
    ficheros.Inicia(carpeta.string() + "/");
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
  }
  ~Entorno() override {
    ficheros.Termina();
    sistemaFicheros = nullptr;
    gestorNotacion = nullptr;
    std::filesystem::remove_all(carpeta);
  }

  // A file under its real name, with "/" between folders, after all that the game has written.
  void Pon(const std::string& nombre, std::string_view bytes) {
    ficheros.EsperaEscritos();
    std::filesystem::create_directories((carpeta / nombre).parent_path());
    std::ofstream(carpeta / nombre, std::ios::binary) << bytes;
  }
  std::string Lee(const std::string& nombre) {
    ficheros.EsperaEscritos();
    std::ifstream f(carpeta / nombre, std::ios::binary);
    return {std::istreambuf_iterator<char>(f), {}};
  }

  std::filesystem::path carpeta;
  SistemaFicheros ficheros;
  GestorNotacion notacion;

 private:
  static inline int veces = 0;
};
