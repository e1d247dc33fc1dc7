// Where something can be put down: beside an entity, or near a destination with a place to stand for it.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FormaSimple;

// The ground that a thing has to lie on.
enum class PatronSitio : int32_t { Agua, Seco, Transitable, Cualquiera, Orilla, BordeDelAgua };

// What is put down. Without a shape of its own it has the entity's; with neither it fits nowhere.
struct CosaPorDejar {
  const Bicho* bicho = nullptr;  // never in its own way
  const FormaSimple* forma = nullptr;
};

// A place for a boat that is put into the water: the boat lies alongside whoever does that.
Angulo RumboAlCostado(const Vector3& quien, const Vector3& bote);

// No other entity's body is there; those that are passed through or lighter than the thing don't count.
bool SitioLibreDeBichos(const CosaPorDejar& cosa, const PosicionMundo& lugar, Angulo angulo);

// At that distance from the entity, as near to that direction as there is room.
std::optional<PosicionMundo> BuscaSitioJuntoABicho(PatronSitio patron, const Bicho& junto,
                                                   const CosaPorDejar& cosa, float distancia,
                                                   Angulo direccion);

// The place itself, or one beside it in its sector while another walker stands there, as near as possible to
// that direction.
PosicionMundo SitioDePieJuntoA(const PosicionMundo& lugar, Angulo direccion, const Bicho& quien);

struct SitioYPuesto {
  PosicionMundo sitio;
  PosicionMundo puesto;  // where the one who puts the thing there stands, on his own side if there is room
  Angulo mirada = 0;     // his heading, towards the thing
};
std::optional<SitioYPuesto> SitioYPuestoCerca(PatronSitio patron, const PosicionMundo& destino,
                                              const Bicho& quien, const CosaPorDejar& cosa, float separacion);
// For a thing of that height that isn't there yet.
std::optional<SitioYPuesto> SitioYPuestoCercaConRadio(PatronSitio patron, const PosicionMundo& destino,
                                                      const Bicho& quien, float altura, float separacion);
