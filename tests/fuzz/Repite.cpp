// Replays a fuzz target's kept inputs, each also with many small random changes, where no fuzzer is at hand.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <random>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos);

namespace {

using Bytes = std::vector<uint8_t>;

constexpr int kCambiosPorEntrada = 2000;

Bytes Cambia(Bytes datos, std::mt19937& azar) {
  static constexpr uint8_t kExtremos[] = {0, 1, 0x7F, 0x80, 0xFF};
  const int veces = 1 + static_cast<int>(azar() % 4);
  for (int i = 0; i < veces; ++i) {
    const size_t donde = datos.empty() ? 0 : azar() % datos.size();
    switch (azar() % 4) {
      case 0:
        if (!datos.empty()) datos[donde] = kExtremos[azar() % std::size(kExtremos)];
        break;
      case 1:
        if (!datos.empty()) datos[donde] ^= static_cast<uint8_t>(1u << (azar() % 8));
        break;
      case 2: datos.resize(donde); break;
      default: datos.insert(datos.begin() + static_cast<long>(donde), static_cast<uint8_t>(azar()));
    }
  }
  return datos;
}

// A copy of its own on the heap, so that a read past the end is seen.
void Prueba(const Bytes& datos) {
  const Bytes copia(datos.begin(), datos.end());
  LLVMFuzzerTestOneInput(copia.data(), copia.size());
}

}  // namespace

int main(int argc, char** argv) {
  std::vector<Bytes> entradas = {{}};
  for (int i = 1; i < argc; ++i) {
    if (!std::filesystem::is_directory(argv[i])) continue;
    std::vector<std::filesystem::path> rutas;
    for (const auto& f : std::filesystem::directory_iterator(argv[i])) rutas.push_back(f.path());
    std::sort(rutas.begin(), rutas.end());
    for (const auto& ruta : rutas) {
      std::ifstream f(ruta, std::ios::binary);
      entradas.emplace_back(std::istreambuf_iterator<char>(f), std::istreambuf_iterator<char>());
    }
  }
  std::mt19937 azar(1);
  for (const Bytes& entrada : entradas) {
    Prueba(entrada);
    for (int i = 0; i < kCambiosPorEntrada; ++i) Prueba(Cambia(entrada, azar));
  }
  std::printf("%zu inputs, %d changes each\n", entradas.size(), kCambiosPorEntrada);
  return 0;
}
