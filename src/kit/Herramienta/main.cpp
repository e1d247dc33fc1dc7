// haz_kit FOLDER ARCHIVE [INDEX]: makes the kit's archive of the files in a folder.
//
// Each file goes to the place that the kernel's table has for it, and the rest of that place is zeros. With
// INDEX they are packed whatever their sizes, and their table is written there, to build the kernel with.
#include <cstdio>
#include <fstream>
#include <sstream>

#include "kit/Kernel/PakArchive.h"

namespace {

int Falla(std::string_view fichero, const char* motivo) {
  std::fprintf(stderr, "%s: %s\n", std::string(fichero).c_str(), motivo);
  return 1;
}

bool Escribe(const char* ruta, std::string_view bytes) {
  return !(std::ofstream(ruta, std::ios::binary) << bytes << std::flush).fail();
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 3 || argc > 4) return Falla("haz_kit", "takes FOLDER ARCHIVE [INDEX]");
  const bool conIndice = argc == 4;
  kit::PakArchive sueltos(std::string(argv[1]) + "/", {});
  std::vector<uint8_t> archivo;
  std::ostringstream indice;
  indice << "// What " << kit::kArchivo << " holds, and where; haz_kit writes this file.\n";
  for (const kit::PakEntry& e : kit::kIndice) {
    const auto bytes = sueltos.Lee(e.nombre);
    if (!bytes) return Falla(e.nombre, "can't be read");
    if (!conIndice && bytes->size() > e.tamano)
      return Falla(e.nombre, "is larger than its place: give an INDEX");
    indice << "{\"" << e.nombre << "\", " << archivo.size() << ", " << bytes->size() << "},\n";
    archivo.insert(archivo.end(), bytes->begin(), bytes->end());
    if (!conIndice) archivo.resize(e.posicion + e.tamano);
  }
  kit::Revuelve(archivo, 0);
  if (!Escribe(argv[2], {reinterpret_cast<const char*>(archivo.data()), archivo.size()}))
    return Falla(argv[2], "can't be written");
  return conIndice && !Escribe(argv[3], indice.str()) ? Falla(argv[3], "can't be written") : 0;
}
