// Our compressor and decompressor beside zlib, on a saved game and on the sample's files. Each line tells the
// compressed size: zlib's speed counts at the level that gives the same.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <random>
#include <vector>

#include "Base/Plataforma/Memoria.h"
#include "Base/utils/CompresorDeflate.h"
#include "Base/utils/DescompresorInflate.h"
#include "Base/utils/FicheroMemoria.h"
#include "Base/utils/FlujoMemoria.h"
#include "comun/Carpetas.h"

namespace {

using Bytes = std::vector<uint8_t>;

// Mixes what compresses well, such as names that differ by a few digits and padding, with random
// numbers that hardly do. The fixed seed gives the same bytes in each run, so the compressed sizes
// can be compared between runs.
Bytes Partida() {
  std::mt19937 azar(1);
  FlujoEscritura flujo;
  for (int i = 0; i < 5000; ++i) {
    std::string nombre = "BICHO_" + std::to_string(i), animacion = i % 3 ? "PARADO" : "ANDA_DESPACIO";
    Vector3 posicion{static_cast<float>(azar() % 4'000'000) / 1000,
                     static_cast<float>(azar() % 4'000'000) / 1000, 0};
    // About seven in eight get exactly 100, the rest something from 0 to 99. The order of the
    // draws decides the bytes, so moving one changes the whole saved game.
    uint32_t sector = azar() % 300, escenario = 0, giro = azar(), vida = azar() % 8 ? 100 : azar() % 100;
    flujo.Cadena(nombre);
    flujo.Cadena(animacion);
    flujo.Campos(posicion, sector, escenario, giro, vida);
    flujo.Relleno(64);
  }
  return {flujo.Datos().begin(), flujo.Datos().end()};
}

Bytes Muestra() {
  std::vector<std::filesystem::path> rutas;
  for (const auto& f : std::filesystem::recursive_directory_iterator(CarpetaMuestra()))
    if (f.is_regular_file()) rutas.push_back(f.path());
  // The directory iterator promises no order; without the sort the joined bytes, and their
  // compressed size, could differ between machines.
  std::sort(rutas.begin(), rutas.end());
  Bytes bytes;
  for (const auto& ruta : rutas) {
    std::ifstream f(ruta, std::ios::binary);
    bytes.insert(bytes.end(), std::istreambuf_iterator<char>(f), {});
  }
  return bytes;
}

// Both sets are built at the first call, whichever is asked for, and live until the program ends,
// so the reference stays good. The callers ask before their timed loop. 0 is the saved game, 1 the
// sample.
const Bytes& Datos(int64_t cuales) {
  static const Bytes datos[] = {Partida(), Muestra()};
  return datos[cuales];
}

// Speed is counted in uncompressed bytes for both directions, so compressing and unpacking share
// one scale.
void Anota(benchmark::State& estado, size_t comprimidos) {
  const size_t n = Datos(estado.range(0)).size();
  estado.SetBytesProcessed(estado.iterations() * static_cast<int64_t>(n));
  estado.SetLabel((estado.range(0) ? "sample, " : "saved game, ") + std::to_string(n) + " -> " +
                  std::to_string(comprimidos));
}

Bytes ComprimeNuestro(const Bytes& datos) {
  FicheroMemoria fichero;
  CompresorDeflate compresor;
  compresor.Abre(fichero);
  compresor.Escribe(datos.data(), datos.size());
  // The result is read only after the compressor is closed, when the stream is complete.
  compresor.Cierra();
  return {fichero.Datos().begin(), fichero.Datos().end()};
}

// The same file: the checksum, then the bare stream.
Bytes ComprimeZlib(const Bytes& datos, int nivel) {
  z_stream z{};
  // Negative window bits ask for a raw stream, without zlib's header and trailer.
  deflateInit2(&z, nivel, Z_DEFLATED, -MAX_WBITS, 9, Z_DEFAULT_STRATEGY);
  // deflateBound gives room for the worst case, so a single call with Z_FINISH is enough. The 4
  // bytes before it hold the checksum.
  Bytes salida(4 + deflateBound(&z, datos.size()));
  const uint32_t crc = static_cast<uint32_t>(crc32(0, datos.data(), static_cast<uInt>(datos.size())));
  std::memcpy(salida.data(), &crc, 4);
  z.next_in = const_cast<Bytef*>(datos.data());
  z.avail_in = static_cast<uInt>(datos.size());
  z.next_out = salida.data() + 4;
  z.avail_out = static_cast<uInt>(salida.size() - 4);
  deflate(&z, Z_FINISH);
  // Cuts the buffer to what was written: a stream of 1,000 bytes leaves 1,004.
  salida.resize(4 + z.total_out);
  deflateEnd(&z);
  return salida;
}

void Comprime(benchmark::State& estado) {
  const Bytes& datos = Datos(estado.range(0));
  size_t n = 0;
  for (auto _ : estado) n = ComprimeNuestro(datos).size();
  Anota(estado, n);
}
BENCHMARK(Comprime)->Arg(0)->Arg(1);

void Comprime_zlib(benchmark::State& estado) {
  const Bytes& datos = Datos(estado.range(0));
  size_t n = 0;
  for (auto _ : estado) n = ComprimeZlib(datos, static_cast<int>(estado.range(1))).size();
  Anota(estado, n);
}
BENCHMARK(Comprime_zlib)->ArgNames({"", "level"})->ArgsProduct({{0, 1}, {6, 7}});

void Descomprime(benchmark::State& estado) {
  const Bytes& datos = Datos(estado.range(0));
  const Bytes comprimidos = ComprimeNuestro(datos);
  FicheroMemoria fichero(comprimidos);
  Bytes salida(datos.size());
  for (auto _ : estado) {
    // The last iteration left the file at its end, so it is rewound before being opened again.
    fichero.Busca(0, Desde::Principio);
    DescompresorInflate descompresor;
    if (!descompresor.Abre(fichero)) estado.SkipWithError("damaged");
    descompresor.Lee(salida.data(), salida.size());
    benchmark::DoNotOptimize(salida.data());
  }
  Anota(estado, comprimidos.size());
}
BENCHMARK(Descomprime)->Arg(0)->Arg(1);

// Into new memory each time, as for any reader of a file: for large ones the system takes as long to hand it
// out as the bytes take to unpack.
void Descomprime_zlib(benchmark::State& estado) {
  const Bytes& datos = Datos(estado.range(0));
  Bytes comprimidos = ComprimeNuestro(datos);
  for (auto _ : estado) {
    const auto salida = plataforma::NuevoBloque(datos.size());
    z_stream z{};
    inflateInit2(&z, -MAX_WBITS);
    // Reads our own compressor's output and steps over the checksum, since inflate was set up for
    // a raw stream.
    z.next_in = comprimidos.data() + 4;
    z.avail_in = static_cast<uInt>(comprimidos.size() - 4);
    z.next_out = salida.get();
    z.avail_out = static_cast<uInt>(datos.size());
    // The output has exactly the size of the original, so one call must reach the end of the
    // stream; anything else is an error.
    if (inflate(&z, Z_FINISH) != Z_STREAM_END) estado.SkipWithError("damaged");
    inflateEnd(&z);
    // Makes the checksum part of zlib's time too. Its value is only kept from being optimised
    // away, not compared.
    benchmark::DoNotOptimize(crc32(0, salida.get(), static_cast<uInt>(datos.size())));
  }
  Anota(estado, comprimidos.size());
}
BENCHMARK(Descomprime_zlib)->Arg(0)->Arg(1);

}  // namespace
