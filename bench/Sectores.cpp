// Which polygon of a scenario holds a point: the game's finders beside GEOS, which asks a tree of boxes and
// then prepared polygons.
#include <benchmark/benchmark.h>
#define GEOS_USE_ONLY_R_API
#include <geos_c.h>

#include <random>

#include "../sample/herramientas/EscritorSEC.h"
#include "Mundo/Suelo/CargadorEscenarios.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// Looks up the polygon under a point with the game's Escenario and with GEOS, and times the
// loading of a scenario. Parcelas makes the ground: Fichero turns it into file bytes for Lee,
// while SectorGEOS builds its polygons from it directly. Both searches go through the points of
// Preguntas in the same order and report the share found, so a difference between them shows.
constexpr int kLado = 48, kPaso = 60;

// A ground of uneven quadrangles.
std::vector<EscritorSEC::Suelo> Parcelas() {
  std::mt19937 azar(1);
  std::vector<Punto2> puntos;
  // Corners stand 60 apart and shift by 0 to 19, too little to fold a cell. Neighbours share them,
  // so there are no gaps.
  for (int i = 0; i < (kLado + 1) * (kLado + 1); ++i)
    puntos.push_back({static_cast<float>(i % (kLado + 1) * kPaso + static_cast<int>(azar() % 20)),
                      static_cast<float>(i / (kLado + 1) * kPaso + static_cast<int>(azar() % 20))});
  std::vector<EscritorSEC::Suelo> suelos;
  for (size_t y = 0; y < kLado; ++y)
    for (size_t x = 0; x < kLado; ++x) {
      const size_t i = y * (kLado + 1) + x;
      // The corners go round the cell, since a crossed order would make no valid polygon: cell 0
      // takes 0, 1, 50 and 49.
      suelos.push_back({.puntos = {puntos[i], puntos[i + 1], puntos[i + kLado + 2], puntos[i + kLado + 1]}});
    }
  return suelos;
}

std::vector<Punto2> Preguntas() {
  std::mt19937 azar(2);
  std::vector<Punto2> puntos(4096);
  // Coordinates go in eighths from 20 to 2899.875. The far border lies between 2880 and 2899, so a
  // few points may miss the ground.
  for (Punto2& p : puntos)
    p = {20 + static_cast<float>(azar() % (kLado * kPaso * 8)) / 8,
         20 + static_cast<float>(azar() % (kLado * kPaso * 8)) / 8};
  return puntos;
}

const std::string& Fichero() {
  static const std::string bytes = [] {
    EscritorSEC escritor("FIELDS");
    for (EscritorSEC::Suelo& suelo : Parcelas()) escritor.Anade(std::move(suelo));
    return escritor.Bytes();
  }();
  return bytes;
}

std::unique_ptr<Escenario> Lee() {
  return LeeEscenario({reinterpret_cast<const uint8_t*>(Fichero().data()), Fichero().size()}, "bench");
}

void SectorNuestro(benchmark::State& state) {
  const auto escenario = Lee();
  const std::vector<Punto2> puntos = Preguntas();
  size_t i = 0, hallados = 0;
  for (auto _ : state) {
    const Punto2 p = puntos[i++ % puntos.size()];
    hallados += escenario->GetSectorBajoPunto({p.x, p.y, 10}) != nullptr;
  }
  state.counters["found"] = static_cast<double>(hallados) / static_cast<double>(i);
}
BENCHMARK(SectorNuestro);

void SectorGEOS(benchmark::State& state) {
  const GEOSContextHandle_t g = GEOS_init_r();
  std::vector<GEOSGeometry*> poligonos;
  std::vector<const GEOSPreparedGeometry*> listos;
  GEOSSTRtree* arbol = GEOSSTRtree_create_r(g, 10);
  for (const EscritorSEC::Suelo& suelo : Parcelas()) {
    // GEOS wants closed rings, so the fifth point repeats the first.
    GEOSCoordSequence* anillo = GEOSCoordSeq_create_r(g, 5, 2);
    for (unsigned k = 0; k < 5; ++k)
      GEOSCoordSeq_setXY_r(g, anillo, k, suelo.puntos[k % 4].x, suelo.puntos[k % 4].y);
    // The ring takes over the coordinates and the polygon the ring, so only the polygon is
    // destroyed later.
    poligonos.push_back(GEOSGeom_createPolygon_r(g, GEOSGeom_createLinearRing_r(g, anillo), nullptr, 0));
    listos.push_back(GEOSPrepare_r(g, poligonos.back()));
  }
  // The tree keeps addresses of elements of listos, so it is filled once that vector has stopped
  // growing.
  for (size_t i = 0; i < poligonos.size(); ++i) GEOSSTRtree_insert_r(g, arbol, poligonos[i], &listos[i]);

  struct Busqueda {
    GEOSContextHandle_t g;
    GEOSGeometry* punto;
    bool hallado;
  };
  const std::vector<Punto2> puntos = Preguntas();
  size_t i = 0, hallados = 0;
  for (auto _ : state) {
    const Punto2 p = puntos[i++ % puntos.size()];
    Busqueda b{g, GEOSGeom_createPointFromXY_r(g, p.x, p.y), false};
    GEOSSTRtree_query_r(
        g, arbol, b.punto,
        [](void* listo, void* busqueda) {
          auto& q = *static_cast<Busqueda*>(busqueda);
          // The query goes on after a hit, so this skips the remaining candidates. GEOS returns 2
          // on an error, hence the comparison with 1.
          if (!q.hallado)
            q.hallado =
                GEOSPreparedContains_r(q.g, *static_cast<const GEOSPreparedGeometry**>(listo), q.punto) == 1;
        },
        &b);
    GEOSGeom_destroy_r(g, b.punto);
    hallados += b.hallado;
  }
  state.counters["found"] = static_cast<double>(hallados) / static_cast<double>(i);
  // The prepared forms refer to their polygons and have to go before them.
  GEOSSTRtree_destroy_r(g, arbol);
  for (const auto* listo : listos) GEOSPreparedGeom_destroy_r(g, listo);
  for (auto* poligono : poligonos) GEOSGeom_destroy_r(g, poligono);
  GEOS_finish_r(g);
}
BENCHMARK(SectorGEOS);

void CargaEscenarioEntero(benchmark::State& state) {
  // The scenario is also destroyed within the pass, so its release counts.
  for (auto _ : state) benchmark::DoNotOptimize(Lee());
}
BENCHMARK(CargaEscenarioEntero)->Unit(benchmark::kMillisecond);

}  // namespace
