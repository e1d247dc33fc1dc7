// Files opened by logical name among 3,000, loose and in an archive, beside the C library with the exact
// path.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "../tests/comun/HazPck.h"
#include "Base/utils/SistemaFicheros.h"

namespace {

// Writes 3,000 small loose files and an archive with as many, then times opening them by name. The
// folder is made once, at the first benchmark that asks for it, and shared by the rest until the
// program ends. Every pass of a loop opens another file, with the making of its name inside the
// timed part on both sides.
constexpr int kFicheros = 3000;

struct Carpeta {
  Carpeta() {
    std::filesystem::create_directories(ruta / "DATA/ANIMS");
    CarpetaPck anims{"ANIMS", {}, {}};
    for (int i = 0; i < kFicheros; ++i) {
      std::ofstream(ruta / "DATA/ANIMS" / ("LOOSE" + std::to_string(i) + ".ANI")) << i;
      anims.ficheros["PACKED" + std::to_string(i) + ".ANI"] = "x";
    }
    std::ofstream(ruta / "DATA.PCK", std::ios::binary) << HazPck({"DATA", {}, {anims}});
    ficheros.Inicia(ruta.string());
    ficheros.Monta((ruta / "DATA.PCK").string(), false);
  }
  // Runs at the program's end, as the only Carpeta is a static.
  ~Carpeta() { std::filesystem::remove_all(ruta); }

  // The process number keeps two runs at the same time out of each other's folder.
  std::filesystem::path ruta =
      std::filesystem::temp_directory_path() / ("brev-bench-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
};

Carpeta& LaCarpeta() {
  static Carpeta carpeta;
  return carpeta;
}

void Abre(benchmark::State& estado, const char* principio, const char* final) {
  SistemaFicheros& ficheros = LaCarpeta().ficheros;
  int i = 0;
  for (auto _ : estado) {
    // 7 and 3,000 have no common divisor, so the walk visits all 3,000 files before it repeats
    // one, and neighbours in number don't follow each other.
    const std::string nombre = principio + std::to_string(i = (i + 7) % kFicheros) + final;
    if (!ficheros.Abre(nombre)) estado.SkipWithError("missing");
  }
}
BENCHMARK_CAPTURE(Abre, loose, "DATA\\ANIMS\\LOOSE", ".ANI");
BENCHMARK_CAPTURE(Abre, other_case, "Data\\Anims\\Loose", ".ani");
BENCHMARK_CAPTURE(Abre, packed, "DATA\\ANIMS\\PACKED", ".ANI");

void Abre_fopen(benchmark::State& estado) {
  const std::string carpeta = (LaCarpeta().ruta / "DATA/ANIMS/LOOSE").string();
  int i = 0;
  for (auto _ : estado) {
    const std::string ruta = carpeta + std::to_string(i = (i + 7) % kFicheros) + ".ANI";
    std::FILE* f = std::fopen(ruta.c_str(), "rb");
    if (!f) estado.SkipWithError("missing");
    std::fclose(f);
  }
}
BENCHMARK(Abre_fopen);

}  // namespace
