// A mission full of generic entities that stand in a yard: its start, its ticks, its saved games.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "../sample/herramientas/EscritorSEC.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Partida/Partida.h"

namespace {

namespace fs = std::filesystem;

// An installation of its own, with one mission of so many entities.
class Patio {
 public:
  explicit Patio(int64_t entidades) {
    fs::create_directories(carpeta / "DATA/MISIONES/YARD");
    EscritorSEC suelo("YARD");
    // The sides measure 4000, the same number that bounds the positions below, so the entities
    // stand on this ground.
    suelo.Anade({.puntos = {{0, 0}, {4000, 0}, {4000, 4000}, {0, 4000}}});
    std::ofstream(carpeta / "DATA/MISIONES/YARD/YARD.SEC", std::ios::binary) << suelo.Bytes();

    std::ofstream mision(carpeta / "DATA/MISIONES/YARD/YARD.MIS");
    mision << "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] ) .BICHOS (";
    // Entity 100 stands at 2100, 1700. The places repeat after 4000 entities, so a mission of
    // 16000 has four on each spot.
    for (int64_t i = 0; i < entidades; ++i)
      mision << " [ .TOKEN THING" << i << " .BANDO ALEMAN .POS [ .ESC YARD .XYZ ( " << i * 61 % 4000 << ' '
             << i * 97 % 4000 << " 0 ) ] .COMPORTAMIENTO ( ComporGenerico [ ] )"
             << " .LISTAS ( SELE VISI CHOC ESQU EJEC ) ]\n";
    mision << ") ] ]";
    // Closing writes out what is still buffered, before the start below reads the mission.
    mision.close();

    ficheros.Inicia(carpeta.string() + "/");
    // Both globals point at members of this object and have to be set before the mission starts,
    // so a game may run only while its Patio lives.
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
    Arranca();
  }
  ~Patio() {
    // The game ends while its files and the two managers still exist.
    Partida::Termina();
    fs::remove_all(carpeta);
  }
  void Arranca() {
    // Going on without a mission would leave the benchmarks with nothing to measure.
    if (!Partida::Arranca({"YARD", "YARD"})) std::abort();
  }

 private:
  // The process number keeps runs at the same time out of each other's folder.
  fs::path carpeta = fs::temp_directory_path() / ("brev-bench-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
};

void Arranca(benchmark::State& state) {
  Patio patio(state.range(0));
  for (auto _ : state) patio.Arranca();
}

void Tick(benchmark::State& state) {
  Patio patio(state.range(0));
  for (auto _ : state) partida->Actualiza(true);
  // The inverted rate is time per entity and tick: 3.2 ms for 16000 entities shows as 200 ns.
  state.counters["each"] =
      benchmark::Counter(static_cast<double>(state.range(0)),
                         benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}

void Graba(benchmark::State& state) {
  Patio patio(state.range(0));
  for (auto _ : state) partida->Graba("OUTPUT\\BENCH.SAV");
}

void Carga(benchmark::State& state) {
  Patio patio(state.range(0));
  // The load needs a saved game, which is written once here, outside the clock.
  partida->Graba("OUTPUT\\BENCH.SAV");
  for (auto _ : state) Partida::Carga("OUTPUT\\BENCH.SAV");
}

}  // namespace

BENCHMARK(Tick)->Arg(1000)->Arg(4000)->Arg(16000)->Unit(benchmark::kMicrosecond);
BENCHMARK(Arranca)->Arg(1000)->Arg(4000)->Unit(benchmark::kMillisecond);
BENCHMARK(Graba)->Arg(1000)->Arg(4000)->Unit(benchmark::kMillisecond);
BENCHMARK(Carga)->Arg(1000)->Arg(4000)->Unit(benchmark::kMillisecond);
