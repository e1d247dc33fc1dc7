#include "Base/utils/Poligono.h"

#include <algorithm>

#include "Base/utils/Matematica.h"

namespace poligono {

namespace {

// Coordinates are floats, whose differences and products a double holds exactly: no side is ever misjudged.
struct Vector {
  double x, y;
};

Vector De(Punto2 desde, Punto2 hasta) {
  return {static_cast<double>(hasta.x) - desde.x, static_cast<double>(hasta.y) - desde.y};
}

double Cruz(Vector a, Vector b) { return a.x * b.y - a.y * b.x; }

int Signo(double x) { return (x > 0) - (x < 0); }

// Calls f(from, to) for every edge until one answers true, the closing edge first.
template <class F>
bool AlgunaArista(std::span<const Punto2> vertices, F f) {
  if (vertices.empty()) return false;
  Punto2 a = vertices.back();
  for (const Punto2 b : vertices) {
    if (f(a, b)) return true;
    a = b;
  }
  return false;
}

bool AlgunVerticeDentro(std::span<const Punto2> vertices, std::span<const Punto2> deQuien) {
  return std::ranges::any_of(vertices, [&](Punto2 p) { return Contiene(deQuien, p); });
}

// The start of an edge belongs to it, its end to the next one.
bool SeCruzan(Punto2 p0, Punto2 p1, Punto2 q0, Punto2 q1) {
  const Vector p = De(p0, p1), q = De(q0, q1), entre = De(p0, q0);
  const double v = Cruz(q, p), d = Cruz(q, entre), e = Cruz(p, entre);
  return v > 0 ? d >= 0 && e >= 0 && d < v && e < v : v < 0 && d <= 0 && e <= 0 && d > v && e > v;
}

bool Orienta(std::vector<Punto2>& vertices, int giro) {
  const int actual = GiroConvexo(vertices);
  if (actual == -giro) std::ranges::reverse(vertices);
  return actual != 0;
}

}  // namespace

bool Contiene(std::span<const Punto2> vertices, Punto2 p) {
  bool dentro = false;
  const bool enHorizontal = AlgunaArista(vertices, [&](Punto2 a, Punto2 b) {
    if (a.y == b.y) return a.y == p.y && std::min(a.x, b.x) <= p.x && p.x < std::max(a.x, b.x);
    if ((a.y > p.y) != (b.y > p.y)) {
      const double lado = Cruz(De(a, b), De(a, p));
      if (b.y > a.y ? lado > 0 : lado < 0) dentro = !dentro;
    }
    return false;
  });
  return dentro || enHorizontal;
}

bool ContieneConBorde(std::span<const Punto2> vertices, Punto2 p) {
  int vueltas = 0;
  const bool enBorde = AlgunaArista(vertices, [&](Punto2 a, Punto2 b) {
    const Vector va = De(p, a), vb = De(p, b);
    const double lado = Cruz(va, vb);
    if (lado == 0 && va.x * vb.x <= 0 && va.y * vb.y <= 0) return true;
    if ((a.y > p.y) != (b.y > p.y) && (b.y > a.y ? lado > 0 : lado < 0)) vueltas += Signo(lado);
    return false;
  });
  return enBorde || vueltas != 0;
}

bool Solapan(std::span<const Punto2> a, std::span<const Punto2> b) {
  if (a.empty() || b.empty()) return false;
  return AlgunVerticeDentro(a, b) || AlgunVerticeDentro(b, a) || AlgunaArista(a, [&](Punto2 p0, Punto2 p1) {
           return AlgunaArista(b, [&](Punto2 q0, Punto2 q1) { return SeCruzan(p0, p1, q0, q1); });
         });
}

int GiroConvexo(std::span<const Punto2> vertices) {
  if (vertices.size() < 3) return 0;
  // Equal turns everywhere are not enough: a star turns one way too. Every vertex must lie on one side of
  // every edge.
  int giro = 0;
  const bool concavo = AlgunaArista(vertices, [&](Punto2 a, Punto2 b) {
    const Vector arista = De(a, b);
    return std::ranges::any_of(vertices, [&](Punto2 p) {
      const int lado = Signo(Cruz(arista, De(a, p)));
      if (giro == 0) giro = lado;
      return lado != 0 && lado != giro;
    });
  });
  return concavo ? 0 : giro;
}

bool OrientaPositivo(std::vector<Punto2>& vertices) { return Orienta(vertices, 1); }
bool OrientaNegativo(std::vector<Punto2>& vertices) { return Orienta(vertices, -1); }

double Area(std::span<const Punto2> vertices) {
  double doble = 0;
  AlgunaArista(vertices, [&](Punto2 a, Punto2 b) {
    doble += Cruz(De(vertices[0], a), De(vertices[0], b));
    return false;
  });
  return doble / 2;
}

Punto2 Centroide(std::span<const Punto2> vertices) {
  Punto2 suma;
  for (const Punto2 v : vertices) suma = suma + v;
  const auto n = static_cast<float>(vertices.size());
  return vertices.empty() ? suma : Punto2{suma.x / n, suma.y / n};
}

void QuitaRepetidos(std::vector<Punto2>& vertices) {
  vertices.erase(std::ranges::unique(vertices).begin(), vertices.end());
  while (vertices.size() > 1 && vertices.back() == vertices.front()) vertices.pop_back();
  if (vertices.size() < 3) vertices.clear();
}

std::vector<Punto2> Coloca(std::span<const Punto2> vertices, Punto2 origen, Angulo giro) {
  const double s = mates::SenoDe(giro), c = mates::CosenoDe(giro);
  std::vector<Punto2> colocados;
  colocados.reserve(vertices.size());
  for (const Punto2 v : vertices)
    colocados.push_back(
        {static_cast<float>(v.x * c + v.y * s + origen.x), static_cast<float>(v.x * s - v.y * c + origen.y)});
  return colocados;
}

}  // namespace poligono
