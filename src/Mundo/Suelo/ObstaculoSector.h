// What walkers have to go around in a sector, and what it leaves free of the sector's edges.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class Bicho;
class FormaSimple;
struct Colocacion;
struct Sector;
struct VolumenEspecial;

// An entity or a volume, or nothing. Sectors forget theirs before they go; a copy is good until the tick
// ends.
class ObstaculoSector {
 public:
  ObstaculoSector() = default;
  explicit ObstaculoSector(Bicho* b) : bicho(b) {}
  explicit ObstaculoSector(VolumenEspecial* v) : objeto(v) {}
  bool operator==(const ObstaculoSector&) const = default;

  bool EsBicho() const { return bicho != nullptr; }
  bool EsObjeto() const { return objeto != nullptr; }
  bool EsValido() const { return bicho || objeto; }
  Bicho* GetBicho() const { return bicho; }
  VolumenEspecial* GetObjeto() const { return objeto; }

  // Null, or -1, for nothing.
  const FormaSimple* GetVolumen() const;
  Sector* GetSector() const;
  Sector* GetSectorAlguno() const;  // for a volume that stands in none, that of its reference point
  int32_t GetIndiceEscenario() const;

  // These are only for obstacles that are something.
  const Vector3& GetPosicion() const;
  const Vector3& GetPosicionActual() const;  // the point that goes with GetSectorAlguno
  Angulo GetAngulo() const;
  Colocacion GetColocacion() const;

 private:
  Bicho* bicho = nullptr;
  VolumenEspecial* objeto = nullptr;
};

// A stretch of an edge that no obstacle covers.
struct TramoBorde {
  struct Extremo {
    Punto2 punto;
    ObstaculoSector obstaculo = {};  // none at the edge's own ends
    // Of a polygon: the side of its outline that crosses here, and the vertex at which that starts.
    Punto2 ladoDesde = {}, ladoHasta = {};
    int32_t vertice = -1;
  };
  Extremo inicio, fin;
  int32_t particion = 0;  // the piece of the sector that it leads into (ParticionSector::clave)
};
