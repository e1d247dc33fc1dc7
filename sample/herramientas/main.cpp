// Builds the sample's installation folder: copies the game's text files and runs a generator over every other
// one. Maps take longest, so each is a run of its own.
#include <cstdio>
#include <exception>
#include <set>
#include <stdexcept>
#include <string_view>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Generadores.h"

namespace fs = std::filesystem;

namespace {

const ClaseFuente* ClaseDe(const fs::path& ruta) {
  for (const ClaseFuente& clase : kClasesFuente)
    if (ruta.extension() == clase.final) return &clase;
  return nullptr;
}

void Genera(const ClaseFuente& clase, const fs::path& fuente, const fs::path& carpeta) {
  const auto bytes = sistemaFicheros->LeeFicheroEntero(fuente.string());
  if (!bytes) throw std::runtime_error("cannot be read");
  const auto arbol = gestorNotacion->LeeBytes(*bytes, nullptr, fuente.string());
  if (!arbol) throw std::runtime_error("is not valid notation");
  clase.genera(arbol->Raiz(), carpeta, fuente.stem().string());
}

// The game rewrites the settings, so those that are there are the player's own.
void Copia(const fs::path& fuente, const fs::path& destino) {
  const bool ajustes = fuente.extension() == ".CFG";
  fs::copy_file(fuente, destino,
                ajustes ? fs::copy_options::skip_existing : fs::copy_options::overwrite_existing);
}

}  // namespace

int main(int argc, char** argv) {
  const std::string_view paso = argc == 4 ? argv[3] : "";
  if (paso.empty()) {
    std::fprintf(stderr, "usage: haz_muestra SOURCES INSTALLATION resto|MAP\n");
    return 2;
  }
  const fs::path raiz = fs::absolute(argv[1]), destino = fs::absolute(argv[2]);
  SistemaFicheros ficheros;
  GestorNotacion notacion;
  sistemaFicheros = &ficheros;
  gestorNotacion = &notacion;
  ficheros.Inicia(raiz.string() + "/");

  int fallos = 0;
  for (const char* rama : {"DATA", "OUTPUT"}) {
    fs::create_directories(destino / rama);
    if (!fs::exists(raiz / rama)) continue;
    // By name, so that the fonts are there for the pictures of the menus.
    for (const auto& entrada :
         std::set<fs::directory_entry>(fs::recursive_directory_iterator(raiz / rama), {})) {
      const fs::path relativa = fs::relative(entrada.path(), raiz);
      if (relativa.extension() == ".MAPA" ? relativa != paso : paso != "resto") continue;
      try {
        if (entrada.is_directory()) {
          fs::create_directories(destino / relativa);
        } else if (const ClaseFuente* clase = ClaseDe(relativa)) {
          fs::create_directories((destino / relativa).parent_path());
          Genera(*clase, relativa, (destino / relativa).parent_path());
        } else {
          fs::create_directories((destino / relativa).parent_path());
          Copia(entrada.path(), destino / relativa);
        }
      } catch (const std::exception& e) {
        std::fprintf(stderr, "%s: %s\n", entrada.path().c_str(), e.what());
        ++fallos;
      }
    }
  }
  fs::create_directories(destino / "OUTPUT" / "CAPTURAS");
  // An empty archive of the installation medium: the sample has all its files loose.
  std::fclose(std::fopen((destino / "DATA2.PCK").c_str(), "wb"));
  return fallos ? 1 : 0;
}
