#include "Mundo/Suelo/Geometria.h"

#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"

namespace geometria {

static bool Entre01(float t) { return t >= 0 && t <= 1; }

static Punto2 Avanza(Punto2 a, Punto2 d, double t) {
  return {static_cast<float>(a.x + d.x * t), static_cast<float>(a.y + d.y * t)};
}

static std::optional<Corte> Corta(Punto2 a, Punto2 d, Punto2 c, Punto2 e) {
  const double cruz = ProductoCruz(d, e);
  if (cruz == 0) return std::nullopt;
  const Punto2 entre = c - a;
  const double t = ProductoCruz(entre, e) / cruz, s = ProductoCruz(entre, d) / cruz;
  return Corte{Avanza(a, d, t), static_cast<float>(t), static_cast<float>(s)};
}

template <class Cumple>
static std::optional<Corte> Si(std::optional<Corte> corte, Cumple cumple) {
  return corte && cumple(*corte) ? corte : std::nullopt;
}

std::optional<Corte> CortaRectas(Punto2 a, Punto2 b, Punto2 c, Punto2 e) { return Corta(a, b - a, c, e - c); }

std::optional<Corte> CortaSegmentos(Punto2 a, Punto2 b, Punto2 c, Punto2 e) {
  return Si(CortaRectas(a, b, c, e), [](const Corte& k) { return Entre01(k.t) && Entre01(k.s); });
}

std::optional<Corte> CortaRecta(Punto2 a, Punto2 b, Punto2 c, Punto2 direccion) {
  return Si(Corta(a, b - a, c, direccion), [](const Corte& k) { return Entre01(k.t); });
}

std::optional<Corte> CortaRayo(Punto2 a, Punto2 b, Punto2 c, Punto2 direccion) {
  return Si(Corta(a, b - a, c, direccion), [](const Corte& k) { return Entre01(k.t) && k.s >= 0; });
}

std::optional<Corte> CortaRayoConRecta(Punto2 o, Punto2 rayo, Punto2 c, Punto2 direccion) {
  return Si(Corta(o, rayo, c, direccion), [](const Corte& k) { return k.t >= 0; });
}

// Where p falls on the line, 0 on one without length.
static double ParametroDelPie(Punto2 a, Punto2 d, Punto2 p) {
  const double largo = ProductoEscalar(d, d);
  return largo > 0 ? ProductoEscalar(p - a, d) / largo : 0;
}

static Cercano EnParametro(Punto2 a, Punto2 b, Punto2 p, double t) {
  const Punto2 punto = t == 1 ? b : Avanza(a, b - a, t);
  return {punto, static_cast<float>(t), Distancia(punto, p)};
}

Cercano MasCercanoDeSegmento(Punto2 a, Punto2 b, Punto2 p) {
  const double t = ParametroDelPie(a, b - a, p);
  Cercano cercano = EnParametro(a, b, p, std::clamp(t, 0.0, 1.0));
  cercano.enExtremo = t < 0 || t > 1;
  return cercano;
}

Cercano MasCercanoDeRecta(Punto2 a, Punto2 b, Punto2 p) {
  return EnParametro(a, b, p, ParametroDelPie(a, b - a, p));
}

Punto2 ProyectaPuntoEnSegmento(Punto2 p, Punto2 a, Punto2 b, float izquierda) {
  return MasCercanoDeSegmento(a, b, p).punto + mates::Unitario({a.y - b.y, b.x - a.x}) * izquierda;
}

Punto2 PuntoADistancia(Punto2 p, float distancia, Angulo direccion) {
  return {static_cast<float>(p.x + distancia * mates::CosenoDe(direccion)),
          static_cast<float>(p.y + distancia * mates::SenoDe(direccion))};
}

std::optional<std::array<Punto2, 2>> PuntosLaterales(Punto2 p, float distancia, Punto2 q, Punto2 direccion) {
  const double t = ParametroDelPie(q, direccion, p);
  if (t <= 0 || t >= 1) return std::nullopt;
  const Punto2 izquierda = mates::Unitario({-direccion.y, direccion.x});
  const Punto2 paso = izquierda * (ProductoCruz(direccion, p - q) > 0 ? -distancia : distancia);
  return std::array{p + paso, p - paso};
}

std::optional<Plano> PlanoPorTresPuntos(const Vector3& p, const Vector3& q, const Vector3& r) {
  const Vector3 d = q - p, e = r - p;
  const double area = ProductoCruz(EnPlanta(d), EnPlanta(e));
  if (area == 0) return std::nullopt;
  const double a = ProductoCruz({d.z, d.y}, {e.z, e.y}) / area,
               b = ProductoCruz({d.x, d.z}, {e.x, e.z}) / area;
  return Plano{static_cast<float>(a), static_cast<float>(b), static_cast<float>(p.z - a * p.x - b * p.y)};
}

Punto2 InclinacionesDePlano(const Plano& plano) {
  const double a = plano.a, b = plano.b;
  return {static_cast<float>(mates::ArcoTangente2(a, std::sqrt(b * b + 1))),
          static_cast<float>(mates::ArcoTangente2(b, std::sqrt(a * a + 1)))};
}

bool SegmentoSolapaRectangulo(const Limites& r, Punto2 a, Punto2 b) {
  if (std::max(a.x, b.x) < r.minX || std::min(a.x, b.x) > r.maxX || std::max(a.y, b.y) < r.minY ||
      std::min(a.y, b.y) > r.maxY)
    return false;
  // Their boxes touch: only the segment's own line can still keep them apart.
  int izquierda = 0, derecha = 0;
  for (const Punto2 esquina :
       {Punto2{r.minX, r.minY}, {r.maxX, r.minY}, {r.maxX, r.maxY}, {r.minX, r.maxY}}) {
    const double lado = ProductoCruz(b - a, esquina - a);
    izquierda += lado > 0;
    derecha += lado < 0;
  }
  return izquierda < 4 && derecha < 4;
}

bool PoligonoSolapaRectangulo(const Limites& r, std::span<const Punto2> vertices) {
  if (vertices.empty()) return false;
  Punto2 p = vertices.back();
  for (const Punto2 v : vertices) {
    if (SegmentoSolapaRectangulo(r, p, v)) return true;
    p = v;
  }
  return poligono::ContieneConBorde(vertices, {r.minX, r.minY});
}

Lado LadoSalidaRectangulo(const Limites& r, Punto2 p, Punto2 d) {
  const auto izquierda = [&](float x, float y) { return ProductoCruz(d, Punto2{x, y} - p) > 0; };
  const bool abajoIzq = izquierda(r.minX, r.minY), arribaIzq = izquierda(r.minX, r.maxY);
  const bool arribaDer = izquierda(r.maxX, r.maxY), abajoDer = izquierda(r.maxX, r.minY);
  // A side whose ends lie on different sides of the line is crossed, inwards or outwards.
  if (abajoIzq != arribaIzq && d.x < 0) return Lado::Izquierda;
  if (arribaIzq != arribaDer && d.y > 0) return Lado::Arriba;
  if (arribaDer != abajoDer && d.x > 0) return Lado::Derecha;
  if (abajoDer != abajoIzq && d.y < 0) return Lado::Abajo;
  return Lado::Ninguno;
}

Cuerda SegmentoCirculo(Punto2 centro, float radio, Punto2 p, Punto2 direccion) {
  const Punto2 w = p - centro;
  const double q = ProductoEscalar(direccion, direccion), g = ProductoEscalar(w, direccion);
  const double fuera = ProductoEscalar(w, w) - static_cast<double>(radio) * radio;
  if (q == 0) return {fuera < 0 ? CorteCirculo::Dentro : CorteCirculo::Ninguno, 0, 0};
  const double d = g * g / q - fuera;
  if (!(d > 0)) return {};
  const double s = std::sqrt(d / q), entra = -g / q - s, sale = -g / q + s;
  if (sale < 0 || entra >= 1) return {};
  const int extremos = (entra < 0) + (sale > 1);  // ends of the segment that lie inside
  return {extremos == 0   ? CorteCirculo::Dos
          : extremos == 1 ? CorteCirculo::Uno
                          : CorteCirculo::Dentro,
          static_cast<float>(entra), static_cast<float>(sale)};
}

bool CirculoTocaPoligono(Punto2 centro, float radio, std::span<const Punto2> vertices) {
  if (vertices.empty()) return false;
  Punto2 p = vertices.back();
  for (const Punto2 v : vertices) {
    if (SegmentoCirculo(centro, radio, v, p - v).corte != CorteCirculo::Ninguno ||
        LongitudCuadrada(v - centro) <= radio * radio)
      return true;
    p = v;
  }
  return poligono::Contiene(vertices, centro);
}

}  // namespace geometria
