// What lies in front of a character, and where he would stand to climb it.
#pragma once

#include <array>
#include <optional>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class DatosFachada;

// Opens 120 degrees wide for its first 20 units, and 40 from there on.
class Cuna {
 public:
  Cuna(Punto2 origen, Angulo frente);

  bool PuntoEnCuna(Punto2 p) const;
  // Whether some of the segment lies in the wedge, within that distance.
  bool SegmentoEnCuna(Punto2 a, Punto2 b, float alcance) const;
  bool VallaEnCuna(const Bicho& valla, float alcance) const;
  bool FachadaEnCuna(const DatosFachada& fachada, float alcance) const;

 private:
  struct Lado {
    Punto2 hombro;     // the point on this side at which the wedge narrows
    Punto2 direccion;  // the direction in which this side goes on from there
  };
  Punto2 origen;
  std::array<Lado, 2> lados;  // left, right
};

bool AlturaCercana(const Vector3& p, const Bicho& bicho);

// So far from a place in that direction, or the first ground beyond where one can walk; no sector if none.
PosicionMundo PuntoDeApoyo(const PosicionMundo& desde, Punto2 direccion, float distancia);

// Where one who is at p stands, so far off it, on its two sides; no sector on a side that is closed.
struct RegistroAproximacionValla {
  PosicionMundo derecha, izquierda;
};
std::optional<RegistroAproximacionValla> AproximacionAValla(Punto2 p, const Bicho& valla, float distancia);

// Where a character stands at the foot of a facade, and on the roof behind the nearest fence on its top; no
// sector where there is no such place.
struct RegistroAproximacionFachada {
  PosicionMundo base, valla;
};
RegistroAproximacionFachada AproximacionAFachada(const Vector3& p, const DatosFachada& fachada,
                                                 float distancia);
