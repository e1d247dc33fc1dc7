// Who hides whom: rows of masks beside OpenCV, the order of things beside Boost.Graph, and the search for
// scenery in front of them beside Boost.Geometry.
#include <benchmark/benchmark.h>

#define BOOST_ALLOW_DEPRECATED_HEADERS  // its own
#include <boost/geometry/algorithms/disjoint.hpp>
#include <boost/geometry/geometries/box.hpp>
#include <boost/geometry/geometries/point.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <boost/geometry/strategies/strategies.hpp>
#include <boost/graph/compressed_sparse_row_graph.hpp>
#include <boost/graph/topological_sort.hpp>
#include <boost/iterator/function_output_iterator.hpp>
#include <opencv2/core.hpp>

#include "../sample/herramientas/EscritorMascara.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/MascaraCompuesta.h"
#include "Medios/EngineGrafico/OrdenProfundidad.h"
#include "Medios/EngineGrafico/RejillaRects.h"

namespace {

// --- A wall, a tree's crown and a post in front of a figure ---

constexpr int kLadoPieza = 400;

// Each shape is a function that tells how far a pixel lies inside the edge. Clamping makes 0 of
// the outside, 1 of the first pixel within and 2 of the rest. Rows are stored one after another,
// so pixel x, y is at y * 400 + x.
std::array<MascaraEnBytes, 3> Piezas() {
  const auto pieza = [](auto dentro) {  // by how many pixels
    MascaraEnBytes m{kLadoPieza, kLadoPieza, {}};
    for (int y = 0; y < kLadoPieza; ++y)
      for (int x = 0; x < kLadoPieza; ++x)
        m.valores.push_back(static_cast<uint8_t>(std::clamp(dentro(x, y), 0, 2)));
    return m;
  };
  // The wall's edge slopes down to the right: at x = 100 it lies at y = 160, so 161 gives 1 and
  // 162 gives 2. The crown is a disc of radius 90, and the post covers columns 186 to 194.
  return {pieza([](int x, int y) { return y - 110 - x / 2; }),
          pieza([](int x, int y) { return 90 - static_cast<int>(std::hypot(x - 270, y - 150)); }),
          pieza([](int x, int) { return 5 - std::abs(x - 190); })};
}

// The square is centred on 200, 200: a side of 48 starts at 176 and one of 320 at 40. It has to
// stay within the 400 pixels of a piece, as FilasOpenCV indexes the bytes directly.
Rect Figura(const benchmark::State& estado) {
  const int lado = static_cast<int>(estado.range(0));
  return {200 - lado / 2, 200 - lado / 2, lado, lado};
}

void Filas(benchmark::State& estado) {
  std::vector<PiezaMascara> piezas;
  for (const MascaraEnBytes& m : Piezas()) {
    const std::string bytes = MascaraEnTramos(m);
    piezas.push_back(*PiezaMascara::DeTramos({0, 0, kLadoPieza, kLadoPieza},
                                             {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  }
  const Rect r = Figura(estado);
  MascaraCompuesta mascara;
  mascara.AnadePiezas(piezas, r);
  // The mask is placed at the figure's own rectangle, so the rows and columns asked for below
  // count from the figure's corner.
  mascara.Posiciona(r);
  FilaDeMascara fila;
  for (auto _ : estado)
    for (int y = 0; y < r.alto; ++y) {
      mascara.FilaMascara(y, 0, r.ancho, fila, 0);
      benchmark::DoNotOptimize(fila.data());
    }
}
BENCHMARK(Filas)->Name("mask rows, side / ours")->Arg(48)->Arg(320);

// Painters ask for one row at a time.
void FilasOpenCV(benchmark::State& estado) {
  // The matrices below only view these bytes, so the pieces have to outlive them and may not be
  // resized.
  auto piezas = Piezas();
  const Rect r = Figura(estado);
  // The row headers are made ahead of the clock, which leaves only the merging to be timed.
  std::vector<std::array<cv::Mat, 3>> filas(static_cast<size_t>(r.alto));
  for (int y = 0; y < r.alto; ++y)
    for (size_t i = 0; i < piezas.size(); ++i)
      filas[y][i] = cv::Mat(1, r.ancho, CV_8U, &piezas[i].valores[(r.y + y) * kLadoPieza + r.x]);
  cv::Mat fila(1, r.ancho, CV_8U);
  for (auto _ : estado)
    for (const auto& [a, b, c] : filas) {
      // The highest of the three values wins: 0, 2 and 1 give 2. The output already has the right
      // size and type, so OpenCV reuses its memory.
      cv::max(a, b, fila);
      cv::max(fila, c, fila);
      benchmark::DoNotOptimize(fila.data);
    }
}
BENCHMARK(FilasOpenCV)->Name("mask rows, side / OpenCV")->Arg(48)->Arg(320);

// --- A crowd in which each one covers a few others ---

struct Gentio {
  explicit Gentio(int64_t cuantos) : gente(static_cast<size_t>(cuantos)) {
    GeneradorAleatorio azar("GENTIO");
    // The side grows with the root of the count, so the crowd stays equally dense: 24 things get a
    // side of 88 and 1000 get 569.
    const int lado = static_cast<int>(18 * std::sqrt(cuantos));
    for (GEItemDibujo& item : gente) {
      item.plano.PonCilindro(8, 40);
      item.Coloca(
          {static_cast<float>(azar.Siguiente() % lado), static_cast<float>(azar.Siguiente() % lado), 0});
      // The outline comes last, once the item has its cylinder and its place.
      item.ProyectaContorno(0, {mates::DeGrados(45), mates::DeGrados(40)}, {-9999, -9999, 20000, 20000});
      items.push_back(&item);
    }
  }
  // The pointers in items lead into this vector, so it gets its full size at the start and must
  // not grow. A copied Gentio would still point at the first one's things.
  std::vector<GEItemDibujo> gente;
  std::vector<GEItemDibujo*> items;
};

void Orden(benchmark::State& estado) {
  const Gentio g(estado.range(0));
  // The pairs are found outside the clock; OrdenEntero times both steps together.
  const auto pares = ParesQueSeTapan(g.items, 0);
  for (auto _ : estado) benchmark::DoNotOptimize(OrdenDePares(g.items.size(), pares));
}
BENCHMARK(Orden)->Name("order from pairs, things / ours")->Arg(24)->Arg(200)->Arg(1000);

void OrdenBoost(benchmark::State& estado) {
  const Gentio g(estado.range(0));
  std::vector<std::pair<size_t, size_t>> pares;
  // Edges run from the thing in front to the one behind. Boost writes a topological order in
  // reverse, so what lies behind comes out first: 0 in front of 1 gives 1, 0. A cycle would make
  // it throw.
  for (const ParProfundidad& p : ParesQueSeTapan(g.items, 0)) pares.emplace_back(p.delante, p.detras);
  for (auto _ : estado) {
    // Building the graph is timed, because our function also starts from the bare pairs.
    const boost::compressed_sparse_row_graph<> grafo(boost::edges_are_unsorted_multi_pass, pares.begin(),
                                                     pares.end(), g.items.size());
    std::vector<size_t> orden(g.items.size());
    boost::topological_sort(grafo, orden.begin());
    benchmark::DoNotOptimize(orden);
  }
}
BENCHMARK(OrdenBoost)->Name("order from pairs, things / Boost.Graph")->Arg(24)->Arg(200)->Arg(1000);

void OrdenEntero(benchmark::State& estado) {
  const Gentio g(estado.range(0));
  for (auto _ : estado) {
    // The sort rearranges its argument, so each pass takes a fresh copy; otherwise later passes
    // would start from sorted items.
    std::vector<GEItemDibujo*> items = g.items;
    OrdenaPorProfundidad(items, 0);
    benchmark::DoNotOptimize(items);
  }
}
BENCHMARK(OrdenEntero)->Name("order with its pairs, things / ours")->Arg(24)->Arg(200)->Arg(1000);

// --- 300 figures among the scenery of a picture of 4000 x 3000 ---

std::vector<Rect> Sitios(int64_t cuantos, int menor, int mayor) {
  GeneradorAleatorio azar(std::to_string(mayor));
  const auto hasta = [&](int n) { return static_cast<int>(azar.Siguiente() % n); };
  std::vector<Rect> sitios(static_cast<size_t>(cuantos));
  // Sizes go from menor to mayor - 1, so 10 and 200 give 10 to 199. The corner falls within the
  // picture, but the rest may reach past its edge.
  for (Rect& r : sitios)
    r = {hasta(4000), hasta(3000), menor + hasta(mayor - menor), menor + hasta(mayor - menor)};
  return sitios;
}

void Oclusores(benchmark::State& estado) {
  const RejillaRects rejilla(Sitios(estado.range(0), 10, 200));
  const std::vector<Rect> figuras = Sitios(300, 30, 60);
  size_t hallados = 0;
  for (auto _ : estado) {
    // Starting from zero makes the counter tell the finds of one pass, whatever the number of
    // iterations.
    hallados = 0;
    for (const Rect& r : figuras) rejilla.Busca(r, [&](size_t) { ++hallados; });
    benchmark::DoNotOptimize(hallados);
  }
  estado.counters["found"] = static_cast<double>(hallados);
}
BENCHMARK(Oclusores)->Name("scenery in front, groups / ours")->Arg(400)->Arg(3000);

void OclusoresBoost(benchmark::State& estado) {
  namespace geo = boost::geometry;
  using Caja = geo::model::box<geo::model::point<int, 2, geo::cs::cartesian>>;
  // Boost's boxes include both corners, hence the last pixel instead of the end: a width of 10
  // from 0 covers 0 to 9 and does not touch a box that starts at 10.
  const auto caja = [](const Rect& r) { return Caja{{r.x, r.y}, {r.x + r.ancho - 1, r.y + r.alto - 1}}; };
  std::vector<Caja> cajas;
  for (const Rect& r : Sitios(estado.range(0), 10, 200)) cajas.push_back(caja(r));
  // Given the whole range at once, Boost packs the tree instead of inserting box by box.
  const geo::index::rtree<Caja, geo::index::rstar<16>> arbol(cajas);
  const std::vector<Rect> figuras = Sitios(300, 30, 60);
  size_t hallados = 0;
  for (auto _ : estado) {
    hallados = 0;
    // The query returns how many boxes it found, so the output iterator can drop them.
    for (const Rect& r : figuras)
      hallados += arbol.query(geo::index::intersects(caja(r)),
                              boost::make_function_output_iterator([](const Caja&) {}));
    benchmark::DoNotOptimize(hallados);
  }
  estado.counters["found"] = static_cast<double>(hallados);
}
BENCHMARK(OclusoresBoost)->Name("scenery in front, groups / Boost R-tree")->Arg(400)->Arg(3000);

}  // namespace
