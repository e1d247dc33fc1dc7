// Where water and land meet, for somebody in the water or on land, and the nearest place where one may stand.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"
#include "Mundo/Suelo/Sector.h"

class Bicho;

// The sectors around a sector, ring by ring. This uses their second marks, so other searches may run
// meanwhile.
class AnilloSectores {
 public:
  // The first ring is the sector alone. The filter says through which ones it spreads; all, without one.
  explicit AnilloSectores(Sector& centro, FiltroSector filtro = {});
  bool Avanza();  // false when the new ring is empty
  std::span<Sector* const> Sectores() const { return anillo; }

 private:
  FiltroSector filtro;
  MarcaBusqueda marca;
  std::vector<Sector*> anillo, anterior;
};

bool EsSectorPisableSinAlambrada(const Sector& sector);
bool EsSectorTierraPisable(const Sector& sector);  // ground to walk on, the shore included
bool EsAguaJuntoATierra(const Sector& sector);

// The nearest of the sector's edges that lead into a sector which passes the filter; of equals the first.
// Null when there is none.
BordeSector* BordeMasCercanoFiltrado(const PosicionMundo& lugar, const FiltroSector& filtro);
// The edge's point nearest to p; in place of one of its ends, a point 2 units from that.
Punto2 ProyectaEnBorde(Punto2 p, const BordeSector& borde);
// A step across that nearest edge, in a sector that passes the filter.
std::optional<PosicionMundo> PuntoTrasBordeMasCercano(const PosicionMundo& lugar, const FiltroSector& filtro);
// The place itself, if one can stand there without crawling under wire.
std::optional<PosicionMundo> PuntoPisableCercano(const PosicionMundo& lugar);
// Where the line ends, or the ground does, if that sector passes the filter.
std::optional<PosicionMundo> PasoRectoHastaPisable(const PosicionMundo& desde, const Vector3& hasta,
                                                   const FiltroSector& pisable);

// --- Out of the water. Edges are those of the water; null when there is none. ---
BordeSector* BuscaOrillaEnRecta(const PosicionMundo& desde, const Vector3& hasta);
BordeSector* BuscaOrillaDesdeAgua(const PosicionMundo& lugar);  // from the nearest ring that has a shore
bool RectaSaleDelAgua(const PosicionMundo& desde, const Vector3& hasta);

struct PuestoOrilla {
  PosicionMundo lugar;
  Angulo mirada = 0;
};
std::optional<PuestoOrilla> PuntoSalidaAgua(const PosicionMundo& enAgua);
// From where a creature on land jumps in, to get to that place in the water.
std::optional<PuestoOrilla> PuntoZambullida(Bicho& bicho, const PosicionMundo& enAgua);
