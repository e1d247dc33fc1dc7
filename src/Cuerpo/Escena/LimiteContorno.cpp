#include "Cuerpo/Escena/LimiteContorno.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kMargen = 0.1f;  // that a corrected view keeps from the outline

// As v, and so much longer.
Punto2 Alarga(Punto2 v, float mas) { return v + mates::Unitario(v) * mas; }

// Twice the area, above 0 when the points run clockwise on the screen.
float Giro(const std::vector<Punto2>& puntos) {
  float suma = 0;
  for (size_t i = 0; i < puntos.size(); ++i) {
    const Punto2 a = puntos[i], b = puntos[(i + 1) % puntos.size()];
    suma += a.x * b.y - b.x * a.y;
  }
  return suma;
}

}  // namespace

LimiteContorno::LimiteContorno(PuntoEntero2 pixels, std::vector<Punto2> c)
    : LimiteCamara(pixels), contorno(std::move(c)) {
  poligono::QuitaRepetidos(contorno);
  if (Giro(contorno) < 0) std::ranges::reverse(contorno);
}

std::vector<Punto2> LimiteContorno::Fuera(const Vista& v) const {
  std::vector<Punto2> fuera;
  for (const Punto2 p : v.Esquinas())
    if (!poligono::ContieneConBorde(contorno, p)) fuera.push_back(p);
  return fuera;
}

bool LimiteContorno::Cabe(const Vista& v) const {
  return Fuera(v).empty() && std::ranges::none_of(contorno, [&v](Punto2 p) { return v.Tapa(p); });
}

// --- Going to a place ---

Encuadre LimiteContorno::Centra(const Encuadre& ahora, Punto2 centro, float zoom) const {
  for (float z = zoom;; z = NivelZoom(NivelMayorQue(z))) {
    if (const auto esquina = Coloca(centro, z)) return {*esquina, z};
    if (NivelMayorQue(z) < 0) return ahora;
  }
}

std::optional<Punto2> LimiteContorno::Coloca(Punto2 centro, float zoom) const {
  const Punto2 lados = EnImagen(zoom), pedida = Esquina(centro, zoom);
  const auto fuera = Fuera({pedida, lados});
  if (const auto hallada = fuera.empty() ? pedida : DesdeElMedio(pedida, lados, fuera)) {
    const Punto2 esquina = *hallada + Aparta({*hallada, lados});
    if (Cabe({esquina, lados})) return esquina;
  }
  return PorPartes(pedida, lados);
}

// For the bays of an outline that isn't convex, to which no straight way leads from its middle. Each time the
// corner that is furthest out comes in.
std::optional<Punto2> LimiteContorno::PorPartes(Punto2 esquina, Punto2 lados) const {
  constexpr int kPasos = 16;
  for (int i = 0; i < kPasos; ++i) {
    const Vista v{esquina, lados};
    if (Cabe(v)) return esquina;
    Punto2 paso;
    for (const Punto2 p : Fuera(v))
      if (const Punto2 suyo = HaciaDentro(p); LongitudCuadrada(suyo) > LongitudCuadrada(paso)) paso = suyo;
    esquina = esquina + (paso == Punto2{} ? Aparta(v) : paso);
  }
  return std::nullopt;
}

Punto2 LimiteContorno::HaciaDentro(Punto2 p) const {
  geometria::Cercano orilla = geometria::MasCercanoDeSegmento(Vertice(0), Vertice(1), p);
  for (size_t i = 1; i < contorno.size(); ++i)
    if (const auto otra = geometria::MasCercanoDeSegmento(Vertice(i), Vertice(i + 1), p);
        otra.distancia < orilla.distancia)
      orilla = otra;
  return Alarga(orilla.punto - p, kMargen);
}

std::optional<Punto2> LimiteContorno::DesdeElMedio(Punto2 esquina, Punto2 lados,
                                                   const std::vector<Punto2>& fuera) const {
  const auto [minX, maxX] = std::ranges::minmax(contorno | std::views::transform(&Punto2::x));
  const auto [minY, maxY] = std::ranges::minmax(contorno | std::views::transform(&Punto2::y));
  const Punto2 enMedio = Punto2{(minX + maxX) / 2, (minY + maxY) / 2} - lados * 0.5f;
  const Punto2 vuelta = enMedio - esquina;

  float parte = 0;  // of the way back, until all of them are in again
  for (const Punto2 p : fuera) {
    float suya = 2;
    for (size_t i = 0; i < contorno.size(); ++i)
      if (const auto corte = geometria::CortaSegmentos(p, p + vuelta, Vertice(i), Vertice(i + 1)))
        suya = std::min(suya, corte->t);
    if (suya > 1) return std::nullopt;
    parte = std::max(parte, suya);
  }
  return esquina + Alarga(vuelta * parte, kMargen);
}

Punto2 LimiteContorno::Aparta(const Vista& v) const {
  const std::array<Punto2, 4> esquinas = v.Esquinas();
  Punto2 d;
  for (size_t i = 0, siguiente = 0; i < contorno.size(); i = siguiente) {
    siguiente = i + 1;
    const auto lado = std::ranges::find_if(std::views::iota(size_t{0}, size_t{4}), [&](size_t k) {
      return geometria::CortaSegmentos(Vertice(i), Vertice(i + 1), esquinas[k], esquinas[(k + 1) % 4])
          .has_value();
    });
    if (*lado == 4) continue;
    for (siguiente = v.Tapa(Vertice(i)) ? i : i + 1;
         v.Tapa(Vertice(siguiente)) && siguiente < 2 * contorno.size(); ++siguiente) {
      const Punto2 u = Vertice(siguiente);
      switch (*lado) {
        case 0: d.y = std::max(d.y, u.y - v.esquina.y + kMargen); break;
        case 1: d.x = std::min(d.x, u.x - v.opuesta.x - kMargen); break;
        case 2: d.y = std::min(d.y, u.y - v.opuesta.y - kMargen); break;
        default: d.x = std::max(d.x, u.x - v.esquina.x + kMargen);
      }
    }
  }
  return d;
}

// --- Scrolling ---

Encuadre LimiteContorno::Desplaza(const Encuadre& ahora, Punto2& d) const {
  const Punto2 lados = EnImagen(ahora.zoom), pedida = ahora.esquina + d;
  const std::vector<Punto2> fuera = Fuera({pedida, lados});
  if (fuera.size() == 4) return ahora;

  std::optional<Punto2> correccion = Punto2{};
  if (fuera.size() == 1) correccion = Desliza(fuera[0] - d, fuera[0]);
  if (fuera.size() > 1) correccion = Devuelve({pedida, lados}, fuera, d);
  if (correccion && fuera.size() < 3) *correccion = *correccion + Aparta({pedida + *correccion, lados});
  if (correccion == Punto2{}) return {pedida, ahora.zoom};

  Encuadre hecho = ahora;
  if (correccion && Cabe({pedida + *correccion, lados})) hecho.esquina = pedida + *correccion;
  const Punto2 camino = hecho.esquina - ahora.esquina;
  d = LongitudCuadrada(camino) > 1 ? mates::Unitario(camino) * Longitud(d) : Punto2{};
  return hecho;
}

// Along the outline if that brings all corners in, else back the way it came.
std::optional<Punto2> LimiteContorno::Devuelve(const Vista& v, const std::vector<Punto2>& fuera,
                                               Punto2 d) const {
  for (const Punto2 p : fuera)
    if (const Punto2 desliz = Desliza(p - d, p); Fuera(v.Movida(desliz)).empty()) return desliz;
  float parte = 1;  // of the way on which nothing is in its way
  for (const Punto2 p : fuera)
    for (size_t i = 0; i < contorno.size(); ++i)
      if (const auto corte = geometria::CortaSegmentos(p - d, p, Vertice(i), Vertice(i + 1))) {
        parte = std::min(parte, corte->t);
        break;
      }
  if (parte == 1) return std::nullopt;
  return Alarga(d * (parte - 1), kMargen);
}

Punto2 LimiteContorno::Desliza(Punto2 desde, Punto2 hasta) const {
  for (size_t i = 0; i < contorno.size(); ++i)
    if (geometria::CortaSegmentos(desde, hasta, Vertice(i), Vertice(i + 1)))
      if (const auto d = DeslizaDesdeArista(i, hasta)) return *d;
  const auto lejos = [&](Punto2 v) {
    return geometria::MasCercanoDeSegmento(hasta, hasta + (hasta - desde), v).distancia;
  };
  return Alarga(*std::ranges::min_element(contorno, {}, lejos) - hasta, kMargen);
}

// Walks along the outline to the edge beside which the point lies, or to the vertex around which it does.
std::optional<Punto2> LimiteContorno::DeslizaDesdeArista(size_t arista, Punto2 p) const {
  const size_t n = contorno.size();
  int sentido = 0;
  for (size_t pasos = 0; pasos <= n; ++pasos) {
    const Punto2 a = Vertice(arista), b = Vertice(arista + 1), e = b - a;
    const float t = (e.x * (p.x - a.x) + e.y * (p.y - a.y)) / LongitudCuadrada(e);
    if (t >= 0 && t <= 1) {
      const Punto2 adentro = mates::Unitario({-e.y, e.x});
      const float distancia = std::abs((p.x - a.x) * adentro.x + (p.y - a.y) * adentro.y);
      return adentro * (distancia + kMargen);
    }
    const int hacia = t > 1 ? 1 : -1;
    if (hacia == -sentido) return Alarga((hacia < 0 ? a : b) - p, kMargen);
    sentido = hacia;
    arista = (arista + (hacia > 0 ? 1 : n - 1)) % n;
  }
  return std::nullopt;
}
