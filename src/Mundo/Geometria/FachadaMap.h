// The face of a facade laid flat: its outline, and the windows and doors that climbers have to go around.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Mundo/Bicho/Bicho.h"

struct RectanguloFachada {
  enum Tipo : int32_t { kPuerta, kNormal, kBajo };
  bool Abierto() const { return tipo != kNormal; }  // it reaches the ground, whatever its lower side says

  Tipo tipo = kNormal;
  float izquierda = 0, arriba = 0, derecha = 0, abajo = 0;
  std::vector<Ref<Bicho>> bichos = {};  // the window or door itself
};

// A Punto2 is a place on the face: along the base from its left end, and above that end. A Vector3 is in the
// world. The edges of the top are numbered from the right, from 0 on; -1 is none.
class FachadaMap {
 public:
  static constexpr float kSeparacion = 12;  // the distance of a climber from the wall

  // Base left, base right, then the top from right to left.
  void Inicia(std::span<const Vector3> puntos);
  // False for an open one that is turned around, or begins or ends within another.
  bool AnadeRectangulo(RectanguloFachada::Tipo tipo, const Vector3& arribaIzquierda,
                       const Vector3& abajoDerecha);
  void Serializa(FlujoMemoria& flujo);  // the rectangles

  Punto2 CoordenadasEnFachada(const Vector3& p) const;
  Vector3 PuntoEnPared(Punto2 p) const;
  Vector3 PuntoDelante(Punto2 p) const;  // where a climber is
  std::span<const Punto2> Contorno() const { return contorno; }

  const RectanguloFachada* RectanguloEnPunto(Punto2 p) const;
  bool PuntoEnContorno(const Vector3& p) const;
  bool PuntoLibre(const Vector3& p) const;       // inside the outline and no rectangle
  bool PuntoSobreBorde(const Vector3& p) const;  // a little above the top

  // None for a way that starts or ends in one. The point is so far before it.
  struct Corte {
    const RectanguloFachada* rectangulo;
    Punto2 punto;
  };
  std::optional<Corte> PrimerRectanguloCortado(Punto2 p, Punto2 q, float distancia) const;
  // Where to head for first on the way to q: q itself when nothing is between. None when there is no way.
  std::optional<Punto2> RodeaRectangulos(Punto2 p, Punto2 q) const;

  // How far one gets in a straight line.
  struct Tope {
    Punto2 punto;
    bool enContorno = false;  // no rectangle stopped it
    bool enLado = false;
    int arista = -1;
  };
  Tope DeslizaHorizontal(Punto2 p, bool derecha) const;
  std::optional<Tope> DeslizaVertical(Punto2 p, bool arriba) const;
  std::optional<Tope> ProyectaVertical(Punto2 p, bool arriba) const;  // through the rectangles

  // Out of what open rectangles block of the base; false if it wasn't in.
  bool AjustaAIntervalo(Punto2& p) const;

  // A free point stays what it is; any other, and all when lowered from the hands to the body, come to lie in
  // front of the nearest free one.
  struct Corregido {
    Vector3 punto;
    int arista = -1;
  };
  Corregido CorrigePunto(const Vector3& p, bool baja) const;

  std::vector<RectanguloFachada> rectangulos;

 private:
  Tope AjustaAContorno(Punto2 p) const;

  Vector3 origen;
  Punto2 direccion;  // the direction of the base, a unit long
  float largo = 0;
  std::vector<Punto2> contorno;
};
