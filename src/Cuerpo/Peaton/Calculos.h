// Measures and sums that the units of a walker's motor share. Nobody outside this folder needs them.
#pragma once

#include <optional>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

inline constexpr Escalones kEscalonesPeaton{10, 10};
inline constexpr float kGravedad = 3;
inline constexpr float kAlturaSinCaida = 3;  // so far above the floor is on it
inline constexpr float kLlegada = 2;         // a point so near has been reached

constexpr Angulo Grados(uint32_t grados) { return static_cast<Angulo>((uint64_t{grados} << 32) / 360); }
using mates::kMediaVuelta;

constexpr Angulo ErrorRumbo(Angulo a, Angulo b) { return std::min({a - b, b - a, kMediaVuelta - 1}); }
// The short way round; clockwise when both are as long.
constexpr Angulo GiroHacia(Angulo desde, Angulo hasta, Angulo paso) {
  return hasta - desde < kMediaVuelta ? paso : -paso;
}

constexpr float Cuadrado(float x) { return x * x; }
constexpr float Distancia2(Punto2 a, Punto2 b) { return LongitudCuadrada(b - a); }
constexpr Vector3 AAltura(Punto2 p, float z) { return {p.x, p.y, z}; }
inline Punto2 VectorDe(Angulo rumbo) {
  return {static_cast<float>(mates::CosenoDe(rumbo)), static_cast<float>(mates::SenoDe(rumbo))};
}

// The heading of whoever faces the edge from its own sector.
inline Angulo RumboHaciaFuera(const BordeSector& borde) {
  return geometria::Rumbo({borde.direccion.y, -borde.direccion.x});
}

// The t at which q + t * d is nearest to p; 0 for a line without direction.
inline float ParametroProyeccion(Punto2 p, Punto2 q, Punto2 d) {
  const double t = ProductoEscalar(p - q, d) / ProductoEscalar(d, d);
  return std::abs(t) < std::numeric_limits<float>::max() ? static_cast<float>(t) : 0;
}

// A number of the entity's own, so that two on one spot don't take the same way out.
inline Angulo RumboPropio(std::string_view token) {
  return token.empty()
             ? 0
             : mates::DeGrados(static_cast<double>(token.size()) * static_cast<int8_t>(token[0]) * 13);
}

// Where a walker is going, and the point beside the way that it has to pass first.
struct PuntosPorAndar {
  std::optional<Vector3> desvio;
  Vector3 meta;
  Vector3 Primero() const { return desvio.value_or(meta); }
};
