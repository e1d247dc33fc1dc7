// The section of a mission file from which its world is built.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Mundo/Mundo.h"
#include "Mundo/SeccionMundo.h"
#include "comun/Suelos.h"

namespace {

namespace fs = std::filesystem;

// An installation in which there is only the ground that the mission stands on.
class Instalacion {
 public:
  Instalacion() {
    EscritorSEC patio("YARD", {"ALL"});
    patio.Anade(Losa(0, 0, 1000, 1000));
    fs::create_directories(carpeta);
    std::ofstream(carpeta / "YARD.SEC", std::ios::binary) << patio.Bytes();
    ficheros.Inicia(carpeta.string() + "/");
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
  }
  ~Instalacion() { fs::remove_all(carpeta); }

 private:
  fs::path carpeta = fs::temp_directory_path() / ("brev-fuzz-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static Instalacion instalacion;
  const auto arbol = gestorNotacion->LeeBytes({datos, cuantos});
  if (!arbol) return 0;
  Mundo suyo;
  mundo = &suyo;
  SeccionMundo seccion("fuzz", arbol->Raiz(), nullptr);
  if (suyo.Carga(seccion))
    for (int i = 0; i < 3; ++i) suyo.Actualiza();
  return 0;
}
