// Follows a straight segment from sector to sector, one edge at a time.
#pragma once

#include <cstddef>

#include "Mundo/Suelo/ObstaculoSector.h"
#include "Mundo/Suelo/PosicionMundo.h"

struct BordeSector;

//   RecorridoSegmento r;
//   r.Inicia3D(a, b, sector);
//   while (r.Avanza()) look at r.Actual() and r.Borde();
//   if (!r.Detenido()) b lies in r.Actual()
class RecorridoSegmento {
 public:
  // False, and the walk is stopped, without a sector; Inicia2D also when the sector doesn't hold a.
  bool Inicia3D(const Vector3& a, const Vector3& b, Sector* sector);
  bool Inicia2D(Punto2 a, Punto2 b, Sector* sector);

  // True when it has entered another sector. An end exactly on an edge lies beyond it.
  bool Avanza();
  bool Avanza3D();  // where a sector that lies over others ends, it goes on in the one below
  void Detiene() { detenido = true; }

  bool Detenido() const { return detenido; }  // by the end of the ground, or by Detiene
  // Where the last crossing was, from 0 at a to 1 at b; above 1 at the end.
  float T() const { return t; }
  Sector* Actual() const { return actual; }
  Sector* Anterior() const { return anterior; }  // the same as Actual where the ground ended
  // The edge of Anterior that was crossed last; null before the first crossing.
  BordeSector* Borde() const { return borde; }
  const Vector3& Inicio() const { return inicio; }
  const Vector3& Direccion() const { return direccion; }
  const PosicionMundo& Bajada() const { return bajada; }  // where Avanza3D last came down; no sector if never

  Punto2 PuntoActual() const { return EnPlanta(PuntoActual3D()); }  // the last crossing
  Vector3 PuntoActual3D() const { return En(t); }
  Punto2 PuntoSalida() const;         // where the line leaves the current sector
  Vector3 PuntoPasado() const;        // on the segment, a hair past the crossing
  Vector3 PuntoAntesDeCruce() const;  // on the segment, a hair before it
  Vector3 PuntoAnterior() const;      // the crossing, just inside the sector that was left and on its floor
  // The end b if the current sector holds it, else the crossing inside it.
  Vector3 PuntoFinal(const Vector3& b) const;

  // The first obstacle of the current sector that the rest of the segment meets there; none, and kSinChoque.
  static constexpr float kSinChoque = 1e8f;
  struct Choque {
    float t = kSinChoque;
    ObstaculoSector obstaculo;
  };
  Choque ObstaculoEnTramo(ObstaculoSector propio = {}) const;

 private:
  Vector3 En(float k) const { return inicio + direccion * k; }
  float Pelo() const;

  Vector3 inicio, direccion;
  float t = 0;
  Sector *actual = nullptr, *anterior = nullptr;
  BordeSector* borde = nullptr;
  PosicionMundo bajada;
  size_t pasosRestantes = 0;
  bool detenido = true;
};
