// Geometry on the ground: where lines meet, what lies near what, and what touches a rectangle or a circle.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "Base/utils/Tipos.h"
#include "Mundo/Suelo/Cuadricula.h"

namespace geometria {

// --- Where two lines meet; none when they are parallel. t runs along the first line and s along the second,
// from 0 to 1 between the two points that give the line, or once per length of its direction. ---
struct Corte {
  Punto2 punto;
  float t = 0, s = 0;
};
std::optional<Corte> CortaRectas(Punto2 a, Punto2 b, Punto2 c, Punto2 e);
std::optional<Corte> CortaSegmentos(Punto2 a, Punto2 b, Punto2 c, Punto2 e);
// The segment from a to b with the endless line, or with the ray, that starts at c.
std::optional<Corte> CortaRecta(Punto2 a, Punto2 b, Punto2 c, Punto2 direccion);
std::optional<Corte> CortaRayo(Punto2 a, Punto2 b, Punto2 c, Punto2 direccion);
// The ray from o with the endless line through c.
std::optional<Corte> CortaRayoConRecta(Punto2 o, Punto2 rayo, Punto2 c, Punto2 direccion);

// --- The point of the segment from a to b, or of the endless line through them, that is nearest to p ---
struct Cercano {
  Punto2 punto;
  float t = 0;  // along a b
  float distancia = 0;
  bool enExtremo = false;  // p lies beyond an end of the segment
};
Cercano MasCercanoDeSegmento(Punto2 a, Punto2 b, Punto2 p);
Cercano MasCercanoDeRecta(Punto2 a, Punto2 b, Punto2 p);

// The nearest point of the segment, moved so far to its left.
Punto2 ProyectaPuntoEnSegmento(Punto2 p, Punto2 a, Punto2 b, float izquierda = 0);

Punto2 PuntoADistancia(Punto2 p, float distancia, Angulo direccion);
inline Punto2 Direccion(Angulo a) { return PuntoADistancia({}, 1, a); }
inline Angulo Rumbo(Punto2 v) { return mates::AnguloDe(v.x, v.y); }
inline Angulo Rumbo(const Vector3& desde, const Vector3& hasta) { return Rumbo(EnPlanta(hasta - desde)); }
constexpr Angulo Separacion(Angulo a, Angulo b) { return std::min(a - b, b - a); }  // the shorter way round

// The two points so far from p, towards the line from q on and away from it; none for a p that isn't beside
// the segment from q to q + direccion.
std::optional<std::array<Punto2, 2>> PuntosLaterales(Punto2 p, float distancia, Punto2 q, Punto2 direccion);

// --- Planes z = a * x + b * y + c ---
struct Plano {
  float a = 0, b = 0, c = 0;
};
// None if upright.
std::optional<Plano> PlanoPorTresPuntos(const Vector3& p, const Vector3& q, const Vector3& r);
Punto2 InclinacionesDePlano(const Plano& plano);  // the tilt along x and along y, in radians

// --- Rectangles, with their outlines ---
bool PoligonoSolapaRectangulo(const Limites& r, std::span<const Punto2> vertices);
bool SegmentoSolapaRectangulo(const Limites& r, Punto2 a, Punto2 b);

enum class Lado { Abajo, Arriba, Derecha, Izquierda, Ninguno };
// The side by which the endless line through p leaves.
Lado LadoSalidaRectangulo(const Limites& r, Punto2 p, Punto2 direccion);

// --- Circles. Lines that only graze a circle don't meet it. ---
// How often the segment crosses it, or that it lies inside.
enum class CorteCirculo { Ninguno, Uno, Dos, Dentro };
struct Cuerda {
  CorteCirculo corte = CorteCirculo::Ninguno;
  float entra = 0, sale = 0;  // along the endless line, from 0 to 1 on the segment
};
Cuerda SegmentoCirculo(Punto2 centro, float radio, Punto2 p, Punto2 direccion);
bool CirculoTocaPoligono(Punto2 centro, float radio, std::span<const Punto2> vertices);

}  // namespace geometria
