// Routes over a ground of 9,000 sectors, a quarter of them walls: the planner beside the A* of the Boost
// Graph Library on the same graph, and what it costs to make a path of a route.
#include <benchmark/benchmark.h>

#include <boost/graph/adjacency_list.hpp>
#include <boost/graph/astar_search.hpp>
#include <random>

#include "../tests/comun/Suelos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/ConstructorCamino.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Planificador.h"
#include "Mundo/Mundo.h"

namespace {

// Builds one square ground of slabs, keeps 64 requests that have a route, and times three things
// on them: our planner, Boost's search, and the making of a path from a finished route. LaCiudad
// builds the ground at its first call, which comes before the timed loops, and all three share it.
// The "steps" counters give the mean length of the routes, so that the two searches can be
// compared by result as well as by time.
constexpr int kLado = 96;
constexpr float kPaso = 50;

struct Ciudad {
  Ciudad() {
    std::mt19937 azar(1);
    std::vector<EscritorSEC::Suelo> suelos;
    for (int i = 0; i < kLado * kLado; ++i) {
      // Sectors run row by row: i = 100 is column 4 of row 1, so its corner is at (200, 50).
      const float x = static_cast<float>(i % kLado) * kPaso, y = static_cast<float>(i / kLado) * kPaso;
      suelos.push_back(Losa(x, y, x + kPaso, y + kPaso));
      if (azar() % 4 == 0) suelos.back().opciones &= ~Sector::kTransitable;
    }
    // The global points into this very object, so a Ciudad must stay where it was built for as
    // long as the world is used.
    mundo = &suyo;
    sectores = mundo->AnadeEscenario(HazEscenario("TOWN", suelos)).Sectores();
    const auto lugar = [&] {
      Sector& sector = sectores[azar() % sectores.size()];
      return PosicionMundo{sector.centro, &sector};
    };
    // Draws pairs until 64 have a walkable start and a route; the others are dropped. Thus
    // peticiones[k] and trayectos[k] belong together.
    while (peticiones.size() < 64) {
      const PeticionRuta peticion{lugar(), lugar()};
      bicho.PonPosicion(peticion.inicio, 0);
      if (Trayecto t;
          peticion.inicio.sector->Es(Sector::kTransitable) && PlanificarRuta(bicho, peticion, t)) {
        peticiones.push_back(peticion);
        trayectos.push_back(t);
      }
    }
  }

  Mundo suyo;
  Bicho bicho;
  std::span<Sector> sectores;
  std::vector<PeticionRuta> peticiones;
  std::vector<Trayecto> trayectos;
};

Ciudad& LaCiudad() {
  static auto* const ciudad = new Ciudad;  // it is the world until the program ends
  return *ciudad;
}

void RutaNuestra(benchmark::State& state) {
  Ciudad& c = LaCiudad();
  Trayecto trayecto;
  size_t i = 0, pasos = 0;
  for (auto _ : state) {
    PlanificarRuta(c.bicho, c.peticiones[i++ % c.peticiones.size()], trayecto);
    pasos += trayecto.pasos.size();
  }
  state.counters["steps"] = static_cast<double>(pasos) / static_cast<double>(i);
}
BENCHMARK(RutaNuestra)->Unit(benchmark::kMicrosecond);

using Grafo = boost::adjacency_list<boost::vecS, boost::vecS, boost::directedS, boost::no_property,
                                    boost::property<boost::edge_weight_t, float>>;

// An exception is the library's way to end a search.
struct HastaLaMeta : boost::default_astar_visitor {
  // A vertex is examined when it leaves the queue, and by then its chain of predecessors is
  // complete.
  void examine_vertex(size_t v, const Grafo&) const {
    if (v == meta) throw *this;
  }
  size_t meta;
};

void RutaBoost(benchmark::State& state) {
  Ciudad& c = LaCiudad();
  // Vertices are sector numbers, and the same number indexes c.sectores in the estimate, so the
  // two must agree. Edges lead only into walkable sectors, and each weighs the spacing of the
  // slabs, in the same unit as the estimate.
  Grafo grafo(c.sectores.size());
  for (const Sector& s : c.sectores)
    for (const BordeSector& borde : s.bordes)
      if (borde.vecino && borde.vecino->Es(Sector::kTransitable))
        add_edge(static_cast<size_t>(s.numero), static_cast<size_t>(borde.vecino->numero), kPaso, grafo);
  // Shared by all the searches: astar_search resets both for each vertex before it starts, and
  // that is part of its time.
  std::vector<size_t> padres(c.sectores.size());
  std::vector<float> costes(c.sectores.size());
  size_t i = 0, pasos = 0;
  for (auto _ : state) {
    const PeticionRuta& p = c.peticiones[i++ % c.peticiones.size()];
    const auto inicio = static_cast<size_t>(p.inicio.sector->numero),
               meta = static_cast<size_t>(p.fin.sector->numero);
    const auto estimacion = [&](size_t v) { return Distancia(c.sectores[v].centro, p.fin.punto); };
    try {
      astar_search(
          grafo, inicio, estimacion,
          boost::predecessor_map(padres.data()).distance_map(costes.data()).visitor(HastaLaMeta{{}, meta}));
    } catch (const HastaLaMeta&) {
      // Counts the start, then one for each hop back from the goal: a route of start, A, goal
      // makes 1 + 2 = 3.
      ++pasos;
      for (size_t v = meta; v != inicio; v = padres[v]) ++pasos;
    }
  }
  state.counters["steps"] = static_cast<double>(pasos) / static_cast<double>(i);
}
BENCHMARK(RutaBoost)->Unit(benchmark::kMicrosecond);

void CaminoDeRuta(benchmark::State& state) {
  Ciudad& c = LaCiudad();
  CaminoPathTool camino;
  size_t i = 0;
  for (auto _ : state)
    ConstruyeCaminoPathTool(c.bicho, c.trayectos[i++ % c.trayectos.size()], {.holgura = 10}, camino);
}
BENCHMARK(CaminoDeRuta)->Unit(benchmark::kMicrosecond);

}  // namespace
