#include "Mundo/Geometria/FachadaMap.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kPelo = 0.1f, kLejos = 20000;

bool Tapa(const RectanguloFachada& r, Punto2 p) {
  return p.x >= r.izquierda && p.x <= r.derecha && p.y <= r.arriba && (r.Abierto() || p.y >= r.abajo);
}

// Counter-clockwise from the upper left.
std::array<Punto2, 4> Esquinas(const RectanguloFachada& r) {
  const float abajo = r.Abierto() ? -5 : r.abajo;
  return {{{r.izquierda, r.arriba}, {r.izquierda, abajo}, {r.derecha, abajo}, {r.derecha, r.arriba}}};
}

// Just past its nearest side.
Punto2 Salida(const RectanguloFachada& r, Punto2 p) {
  const bool derecha = p.x - r.izquierda >= r.derecha - p.x,
             abajo = !r.Abierto() && r.arriba - p.y >= p.y - r.abajo;
  const Punto2 lado{derecha ? r.derecha : r.izquierda, abajo ? r.abajo : r.arriba};
  const Punto2 pelo{derecha ? kPelo : -kPelo, abajo ? -kPelo : kPelo};
  return (std::abs(lado.x - p.x) <= std::abs(lado.y - p.y) ? Punto2{lado.x, p.y} : Punto2{p.x, lado.y}) +
         pelo;
}

// A unit past the corner that sticks out furthest from the way: over the top of one that reaches the ground,
// else on the side where that is the least.
std::optional<Punto2> Rodeo(const RectanguloFachada& r, Punto2 p, Punto2 q) {
  const bool porArriba = r.Abierto() || r.abajo < 0;
  const auto aLaDerecha = [&](Punto2 v) { return ProductoCruz(q - p, v - p) < 0; };
  struct Saliente {
    Punto2 esquina;
    geometria::Cercano pie;
  };
  std::optional<Saliente> lados[2];
  for (const Punto2 esquina : Esquinas(r)) {
    if (porArriba && (esquina.y != r.arriba || aLaDerecha(esquina) == aLaDerecha({r.derecha, -1}))) continue;
    const geometria::Cercano pie = geometria::MasCercanoDeRecta(p, q, esquina);
    if (auto& lado = lados[aLaDerecha(esquina)]; !lado || pie.distancia > lado->pie.distancia)
      lado = {esquina, pie};
  }
  const auto& menor = lados[lados[1] && (!lados[0] || lados[0]->pie.distancia >= lados[1]->pie.distancia)];
  if (!menor) return std::nullopt;
  const Punto2 izquierda = mates::Unitario({p.y - q.y, q.x - p.x});
  return aLaDerecha(menor->esquina) ? menor->esquina - izquierda : menor->esquina + izquierda;
}

// The point of an edge of the outline above or below u.
std::optional<Punto2> EnVertical(Punto2 a, Punto2 b, float u) {
  if (a.x == b.x || u < std::min(a.x, b.x) || u > std::max(a.x, b.x)) return std::nullopt;
  return Punto2{u, a.y + (b.y - a.y) / (b.x - a.x) * (u - a.x)};
}

}  // namespace

void FachadaMap::Inicia(std::span<const Vector3> puntos) {
  origen = puntos[0];
  const Punto2 base = EnPlanta(puntos[1] - origen);
  direccion = mates::Unitario(base);
  largo = static_cast<float>(ProductoEscalar(base, direccion));
  contorno.clear();
  for (const Vector3& p : puntos) contorno.push_back(CoordenadasEnFachada(p));
}

bool FachadaMap::AnadeRectangulo(RectanguloFachada::Tipo tipo, const Vector3& arribaIzquierda,
                                 const Vector3& abajoDerecha) {
  const Punto2 a = CoordenadasEnFachada(arribaIzquierda), b = CoordenadasEnFachada(abajoDerecha);
  const auto estorba = [&](const RectanguloFachada& r) {
    return r.Abierto() && (Tapa(r, {a.x, r.arriba}) || Tapa(r, {b.x, r.arriba}));
  };
  const RectanguloFachada nuevo{tipo, a.x, a.y, b.x, b.y};
  if (nuevo.Abierto() && (a.x >= b.x || std::ranges::any_of(rectangulos, estorba))) return false;
  rectangulos.push_back(nuevo);
  return true;
}

void FachadaMap::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kRectangulo = 24;
  rectangulos.resize(flujo.Cuenta(rectangulos.size(), kRectangulo));
  for (RectanguloFachada& r : rectangulos) {
    flujo.Campos(r.tipo, r.izquierda, r.arriba, r.derecha, r.abajo);
    r.bichos.resize(flujo.Cuenta(r.bichos.size(), sizeof(uint32_t)));
    for (Ref<Bicho>& bicho : r.bichos) SerializaRef(flujo, bicho);
  }
}

// --- To and from the world ---

Punto2 FachadaMap::CoordenadasEnFachada(const Vector3& p) const {
  const auto u = static_cast<float>(ProductoEscalar(EnPlanta(p - origen), direccion));
  return {std::max(0.0f, std::min(u, largo)), p.z - origen.z};
}

Vector3 FachadaMap::PuntoEnPared(Punto2 p) const {
  return origen + Vector3{direccion.x * p.x, direccion.y * p.x, p.y};
}

Vector3 FachadaMap::PuntoDelante(Punto2 p) const {
  return PuntoEnPared(p) + Vector3{direccion.y, -direccion.x, 0} * kSeparacion;
}

// --- What is at a point ---

const RectanguloFachada* FachadaMap::RectanguloEnPunto(Punto2 p) const {
  for (const RectanguloFachada& r : rectangulos)
    if (Tapa(r, p) && p.y >= r.abajo) return &r;
  return nullptr;
}

bool FachadaMap::PuntoEnContorno(const Vector3& p) const {
  return poligono::Contiene(contorno, CoordenadasEnFachada(p));
}

bool FachadaMap::PuntoLibre(const Vector3& p) const {
  return PuntoEnContorno(p) && std::ranges::none_of(rectangulos, [&](const RectanguloFachada& r) {
           return Tapa(r, CoordenadasEnFachada(p));
         });
}

bool FachadaMap::PuntoSobreBorde(const Vector3& punto) const {
  constexpr float kAlcance = 100;
  const Punto2 p = CoordenadasEnFachada(punto);
  const auto borde = ProyectaVertical(p, true);
  return borde && ProductoCruz(contorno[1], p) > 0 && !PuntoEnContorno(punto) &&
         std::abs(p.y - borde->punto.y) < kAlcance;
}

// --- Moving over it ---

std::optional<FachadaMap::Corte> FachadaMap::PrimerRectanguloCortado(Punto2 p, Punto2 q,
                                                                     float distancia) const {
  if (RectanguloEnPunto(p) || RectanguloEnPunto(q)) return std::nullopt;
  std::optional<Corte> primero;
  float menor = 2;
  for (const RectanguloFachada& r : rectangulos) {
    const std::array<Punto2, 4> esquinas = Esquinas(r);
    for (size_t i = 0; i < esquinas.size(); ++i) {
      const Punto2 a = esquinas[i], b = esquinas[(i + 1) % esquinas.size()];
      const auto corte = geometria::CortaSegmentos(p, q, a, b);
      if (!corte || corte->t >= menor) continue;
      menor = corte->t;
      primero = {&r, corte->punto + mates::Unitario({b.y - a.y, a.x - b.x}) * distancia};
    }
  }
  return primero;
}

std::optional<Punto2> FachadaMap::RodeaRectangulos(Punto2 p, Punto2 q) const {
  constexpr int kIntentos = 100;
  std::optional<Punto2> meta = q;
  for (int i = 0; i <= kIntentos && meta; ++i) {
    const auto corte = PrimerRectanguloCortado(p, *meta, 0);
    if (!corte) return meta;
    meta = Rodeo(*corte->rectangulo, p, *meta);
  }
  return std::nullopt;
}

FachadaMap::Tope FachadaMap::DeslizaHorizontal(Punto2 p, bool derecha) const {
  const Punto2 hacia{derecha ? kLejos : -kLejos, 0};
  if (const auto corte = PrimerRectanguloCortado(p, p + hacia, kPelo)) return {corte->punto};
  const size_t n = contorno.size();
  for (size_t i = 1; i < n; ++i) {
    const Punto2 a = contorno[i], b = contorno[(i + 1) % n];
    // One who hangs on the outline is not held by the edge that he is leaving.
    if (ProductoCruz(b - a, hacia) >= 0) continue;
    if (const auto corte = geometria::CortaRayo(a, b, p, hacia))
      return {corte->punto, true, i == 1 || i == n - 1};
  }
  return {p, true};
}

std::optional<FachadaMap::Tope> FachadaMap::DeslizaVertical(Punto2 p, bool arriba) const {
  if (const auto corte = PrimerRectanguloCortado(p, p + Punto2{0, arriba ? kLejos : -kLejos}, kPelo))
    return Tope{corte->punto};
  return ProyectaVertical(p, arriba);
}

std::optional<FachadaMap::Tope> FachadaMap::ProyectaVertical(Punto2 p, bool arriba) const {
  if (!arriba) {
    const auto base = EnVertical(contorno[0], contorno[1], p.x);
    return base ? std::optional(Tope{*base + Punto2{0, medidas::kPrimerTiron}, true}) : std::nullopt;
  }
  for (size_t i = 2; i + 1 < contorno.size(); ++i)
    if (const auto borde = EnVertical(contorno[i], contorno[i + 1], p.x))
      return Tope{*borde, true, false, static_cast<int>(i - 2)};
  return std::nullopt;
}

// --- Putting a point right ---

bool FachadaMap::AjustaAIntervalo(Punto2& p) const {
  for (const RectanguloFachada& r : rectangulos) {
    const float desde = r.izquierda - kPelo, hasta = r.derecha + kPelo;
    if (!r.Abierto() || p.x < std::max(desde, 0.0f) || p.x > hasta) continue;
    p.x = p.x - desde < hasta - p.x ? desde : hasta;
    return true;
  }
  return false;
}

// Places beyond the sides have been drawn onto them already.
FachadaMap::Tope FachadaMap::AjustaAContorno(Punto2 p) const {
  if (const auto base = EnVertical(contorno[0], contorno[1], p.x); base && p.y < base->y) return {*base};
  const auto borde = ProyectaVertical(p, true);
  return borde && p.y >= borde->punto.y ? *borde : Tope{p};
}

FachadaMap::Corregido FachadaMap::CorrigePunto(const Vector3& punto, bool baja) const {
  constexpr float kBrazos = 26.58f;
  const Punto2 p = CoordenadasEnFachada(punto) - Punto2{0, baja ? kBrazos : 0};
  if (!poligono::Contiene(contorno, p)) {
    const Tope tope = AjustaAContorno(p);
    return {PuntoDelante(tope.punto), tope.arista};
  }
  for (const RectanguloFachada& r : rectangulos)
    if (Tapa(r, p)) return {PuntoDelante(Salida(r, p))};
  return {baja ? PuntoDelante(p) : punto};
}
