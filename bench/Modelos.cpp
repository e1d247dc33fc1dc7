// A person of the sample, from the pose to the finished picture.
#include <benchmark/benchmark.h>

#include "../tests/comun/Persona.h"
#include "EngineGrafico/LienzoModelo.h"
#include "EngineGrafico/ProyeccionVista.h"
#include "LibreriaGrafica/BufferRaster.h"
#include "utils/Matematica.h"

namespace {

struct Escena {
  Escena() {
    const int andar = datos->animaciones.BuscaIndice("ANDAR");
    datos->animaciones.PonBucle(andar, true);
    p.pistas[0] = {&datos->animaciones.Get(andar)->canales, {5.5f, 16, true}};
    Posa();
    Transforma();
  }
  void Posa() { datos->modelo.Posa(p, pose, nullptr, 0); }
  void Transforma() {
    datos->modelo.Transforma(pose, vertices, 0, vista);
    datos->modelo.TransformaSombra(p, pose, sombra, 0, vista);
  }
  void Dibuja(bool suave) {
    const auto junta = [](const Vector3& a, const Vector3& b, auto f) {
      return Vector3{f(a.x, b.x), f(a.y, b.y), f(a.z, b.z)};
    };
    lienzo.AjustaACaja(
        junta(vertices.minimo, sombra.minimo, [](float a, float b) { return std::min(a, b); }),
        junta(vertices.maximo, sombra.maximo, [](float a, float b) { return std::max(a, b); }));
    datos->modelo.Dibuja(p, vertices, &sombra, lienzo, {0, suave, nullptr});
  }

  std::shared_ptr<GEDatosAnimacion3d> datos = Persona();
  ParametrosDibujo3d p;
  PosePartes3d pose;
  VerticesVista3d vertices, sombra;
  ProyeccionVista vista{mates::DeGrados(30), mates::DeGrados(40)};
  LienzoModelo lienzo;
  BufferRaster grafico;
};

void Posa(benchmark::State& estado) {
  Escena e;
  for (auto _ : estado) e.Posa();
}
BENCHMARK(Posa);

void Transforma(benchmark::State& estado) {
  Escena e;
  for (auto _ : estado) e.Transforma();
}
BENCHMARK(Transforma);

void Dibuja(benchmark::State& estado) {
  Escena e;
  for (auto _ : estado) {
    e.Dibuja(estado.range(0));
    e.lienzo.Codifica(e.grafico, 1);
  }
}
BENCHMARK(Dibuja)->ArgName("suave")->Arg(0)->Arg(1);

void Codifica(benchmark::State& estado) {
  Escena e;
  for (auto _ : estado) {
    estado.PauseTiming();
    e.Dibuja(false);
    estado.ResumeTiming();
    e.lienzo.Codifica(e.grafico, 1);
  }
}
BENCHMARK(Codifica);

}  // namespace
