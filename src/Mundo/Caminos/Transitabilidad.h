// Where a creature may stand and which edges it may cross, and how a place where it may not is put right.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FormaSimple;
class RequisitosSector;
struct BordeSector;
struct Colocacion;

// The class's own requirements count for whatever the given ones, if any, leave unsaid. False for null.
bool SectorValidoParaMovilidad(Movilidad clase, const Sector* sector,
                               const RequisitosSector* requisitos = nullptr, bool admiteIntransitable = false,
                               bool admiteFueraMapa = false);

// Whether the creature may stand there in the posture that it has now. False for null.
bool PuedePisarSector(const Sector* sector, const Bicho& bicho, Movilidad clase, uint32_t flags);
bool EsSectorOrillaPisable(const Sector& sector);

// The place itself, or one near it where the creature may stand, outside all obstacles.
std::optional<PosicionMundo> CorrigePosicionEnSectorPisable(const PosicionMundo& pedida, const Bicho& bicho,
                                                            Movilidad clase, uint32_t flags);

// A free place just outside the shape for a circle whose centre is inside it.
std::optional<PosicionMundo> SalidaDeObstaculo(const PosicionMundo& desde, float radio,
                                               const FormaSimple& forma, const Colocacion& donde,
                                               float margen, Movilidad clase,
                                               const RequisitosSector* requisitos = nullptr);

// Up by so much, or down for a negative one.
bool EscalonAdmisible(float desnivel, Movilidad clase);

// --- From the sector of an edge into its neighbour, which it must have ---
bool EscalonPermitido(Movilidad clase, const BordeSector& borde);
// soloBajadas: edges that lead down pass whatever their height, and no others. todos: the requirements with
// what AnadeRequisitosPorMovilidad adds to them, which a search does once and not for each edge.
bool PasoPorBordePermitido(Movilidad clase, const BordeSector& borde, const RequisitosSector& todos,
                           bool admiteIntransitable, bool admiteFueraMapa, bool soloBajadas = false);
// A step from the shore into the water, or back.
bool EsTransicionOrillaAgua(const Sector& desde, const Sector& hasta);
