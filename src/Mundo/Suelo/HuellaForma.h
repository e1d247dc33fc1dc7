// Which sectors a placed shape stands on, whether it may, and where lines meet a sector's floor.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"
#include "Mundo/Suelo/Sector.h"

class FormaSimple;

// --- From the shape's own sector over those that it overlaps. A filter mustn't search the ground itself. ---

// All of them pass the filter, and it touches no step higher than escalon and, unless conBordes, not the end
// of the ground.
bool SectoresBajoForma(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo,
                       const FiltroSector& filtro, float escalon, bool conBordes);
// All of them have the options exigidas and none of the prohibidas, and no step lies between them.
bool FormaCabeEnSectores(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo,
                         uint32_t exigidas, uint32_t prohibidas);

struct HuellaForma {
  std::vector<Sector*> sectores;  // its own first; none for a point
  bool tocaBorde = false;         // the end of the ground
};
HuellaForma RecogeSectoresBajoForma(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo);
HuellaForma RecogeSectoresBajoPoligono(std::span<const Punto2> poligono, Sector* sector);
// None when it touches a step or the end of the ground.
std::optional<std::vector<Sector*>> SectoresLibresBajoForma(const FormaSimple& forma,
                                                            const PosicionMundo& lugar, Angulo angulo);
// The nearest edge within the shape's radius that parts what passes the filter from what doesn't, or is a
// step down of escalon or more. Null when there is none.
BordeSector* BordeBloqueanteMasCercano(const FormaSimple& forma, const PosicionMundo& lugar,
                                       const FiltroSector& filtro, float escalon);

// --- One sector ---
bool CirculoTocaSector(const Sector& sector, Punto2 centro, float radio);
bool PoligonoTocaSector(const Sector& sector, std::span<const Punto2> poligono);
bool BordeCruzaPoligono(const BordeSector& borde, std::span<const Punto2> poligono);

// Where the endless line p + t * direccion meets the plane of the floor; none when it runs along it.
struct CorteSuelo {
  float t = 0;
  Vector3 punto;
};
std::optional<CorteSuelo> InterseccionRectaPlanoSector(const Vector3& p, const Vector3& direccion,
                                                       const Sector& sector);
// Where that line meets the floor, if it does so inside the sector.
std::optional<CorteSuelo> InterseccionRectaSector(const Vector3& p, const Vector3& direccion,
                                                  const Sector& sector);
// Where a ray from outside enters the sector; no edge when it doesn't, or below the floor.
Sector::Salida EntradaSegmentoSector(const Vector3& inicio, const Vector3& direccion, const Sector& sector);
