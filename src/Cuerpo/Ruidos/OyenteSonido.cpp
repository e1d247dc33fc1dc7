#include "Cuerpo/Ruidos/OyenteSonido.h"

#include "Base/utils/Distancia.h"

namespace {

constexpr float kAlcance = 800;  // in points of the picture
constexpr float kCaidaDeCerca = 0.0008125f;

// Of the segment from p to q, the point nearest to (0, 0).
Punto2 MasCercano(Punto2 p, Punto2 q) {
  const Punto2 tramo = q - p;
  const double largo2 = LongitudCuadrada(tramo);
  const double t = largo2 > 0 ? std::clamp(-ProductoEscalar(p, tramo) / largo2, 0.0, 1.0) : 0;
  return p + tramo * static_cast<float>(t);
}

}  // namespace

OyenteSonido::Oido OyenteSonido::Oye(std::span<const Vector3> linea) const {
  if (linea.empty()) return {};
  Punto2 anterior = vista.Proyecta(linea[0]) - centro, d = anterior;
  for (const Vector3& punto : linea.subspan(1)) {
    const Punto2 siguiente = vista.Proyecta(punto) - centro, otro = MasCercano(anterior, siguiente);
    if (LongitudCuadrada(otro) < LongitudCuadrada(d)) d = otro;
    anterior = siguiente;
  }
  const float distancia = Longitud(d);
  if (!(distancia <= kAlcance)) return {};
  const float perdido = zoom > 1 ? std::min(distancia * zoom * kCaidaDeCerca, 1.0f) : distancia / kAlcance;
  return {(1 - perdido) * FactorVolumen(), d.x * zoom / kAlcance};
}
