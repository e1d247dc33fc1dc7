// Ladders and grappling hooks that characters hang over the edges of the ground: where they stand for it, and
// what the thing is told.
#pragma once

#include <optional>

#include "Base/utils/Tipos.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
struct BordeSector;

struct LugarBorde {
  PosicionMundo lugar;
  Angulo mirada;  // the heading of whoever stands there: away from the edge
};

// For someone who points at p; none where the edge doesn't take the thing.
std::optional<LugarBorde> PuntoDesplegarEscala(const BordeSector& borde, Punto2 p);
std::optional<LugarBorde> PuntoColgarGancho(const BordeSector& borde, Punto2 p);

// What comes with ESCALA_EN_BORDE and GANCHO_A_BORDE.
struct PuntoEnBorde {
  BordeSector* borde;
  Vector3 punto;
};

// The character, who stands at the edge, lets the ladder down, or throws the hook up or lets it down. False,
// and nothing happens, when the thing is something else or the edge refuses it.
bool DespliegaEscala(const BordeSector& borde, Bicho& quien, Bicho& escala, Punto2 p);
bool CuelgaGancho(const BordeSector& borde, Bicho& quien, Bicho& gancho);
bool CuelgaGanchoSinPrueba(const BordeSector& borde, Bicho& quien, Bicho& gancho);
