// Ticks of a yard with so many guards, always as far from each other: on their posts, and while an alarm has
// all of them run to one place.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <string>

#include "../tests/comun/Suelos.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SistemaFicheros.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "comun/Carpetas.h"

namespace {

namespace fs = std::filesystem;

constexpr int kSeparacion = 150;

class Cuartel {
 public:
  explicit Cuartel(int64_t soldados) {
    fs::create_directories(carpeta);
    fs::copy(CarpetaMuestra() + "DATA", carpeta / "DATA", fs::copy_options::recursive);
    fs::create_directories(carpeta / "DATA/MISIONES/YARD");
    const int fila = static_cast<int>(std::ceil(std::sqrt(soldados)));
    const auto lado = static_cast<float>(fila * kSeparacion);
    EscritorSEC suelo("YARD");
    suelo.Anade(Losa(0, 0, lado, lado));
    std::ofstream(carpeta / "DATA/MISIONES/YARD/YARD.SEC", std::ios::binary) << suelo.Bytes();

    std::ofstream mision(carpeta / "DATA/MISIONES/YARD/YARD.MIS");
    mision << "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC .TIPO 2D ] ) .BICHOS (";
    for (int i = 0; i < soldados; ++i)
      mision << " MACRO SOLDADO TOKEN GUARD" << i << " ESC YARD MODELO ALECABO.ANI X "
             << i % fila * kSeparacion + kSeparacion / 2 << " Y " << i / fila * kSeparacion + kSeparacion / 2
             << " ANGULO " << i * 97 % 360 << " ENDMACRO\n";
    mision << ") ] ]";
    mision.close();

    ficheros.Inicia(carpeta.string() + "/");
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
    gestorPerfiles = &perfiles;
    parametros.Carga();
    parametrosGlobales = &parametros;
    if (!Partida::Arranca({"YARD", "YARD"})) std::abort();
  }
  ~Cuartel() {
    Partida::Termina();
    parametrosGlobales = nullptr;
    gestorPerfiles = nullptr;
    fs::remove_all(carpeta);
  }

 private:
  fs::path carpeta = fs::temp_directory_path() / ("brev-bench-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
  ListaMisiones misiones;
  GestorPerfiles perfiles{misiones};
  ParametrosGlobales parametros;
};

void Tick(benchmark::State& state, bool alarma) {
  Cuartel cuartel(state.range(0));
  for (int i = 0; auto _ : state) {
    constexpr int kTicksEntreAlarmas = 50;
    if (alarma && i++ % kTicksEntreAlarmas == 0)
      mundo->Ruidos().EmiteRuidoDirecto(CategoriaRuido::Alarma, 1e5f, (*mundo->Bichos().begin())->GetLugar(),
                                        nullptr);
    partida->Actualiza(true);
  }
  state.counters["each"] =
      benchmark::Counter(static_cast<double>(state.range(0)),
                         benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
void Guardia(benchmark::State& state) { Tick(state, false); }
void Alarma(benchmark::State& state) { Tick(state, true); }
BENCHMARK(Guardia)->Arg(250)->Arg(1000)->Arg(4000)->Unit(benchmark::kMicrosecond)->Iterations(300);
BENCHMARK(Alarma)->Arg(250)->Arg(1000)->Arg(4000)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
