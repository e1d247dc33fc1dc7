// Where a creature has to stand to handle an entity.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// What it comes for; with the entity's PuntoManejo that decides the place. The numbers are fixed.
enum class ModoAproximacion : int32_t {
  Montar = 0,
  General = 2,
  Configurado = 4,
  Pasajero = 5,
  Coger = 7,
};

// None when nobody can go up to the entity in that way, or there is no room at it. Whoever comes to get
// into a cabin has a seat reserved.
std::optional<PosicionMundo> CalculaMetaManejo(Bicho& bicho, Bicho& objetivo, ModoAproximacion modo,
                                               Movilidad movilidad);

// Where somebody on land gets into a boat: as near to it as he would get out. None when it lies further off.
std::optional<PosicionMundo> EmbarqueDesdeTierra(const Bicho& quien, const Bicho& barca);
// Where he would swim to it.
std::optional<PosicionMundo> EmbarqueDesdeElAgua(const Bicho& quien, const Bicho& barca);

// The way to somebody who sits in a cabin leads to the cabin.
Bicho& AccesoA(Bicho& objetivo, ModoAproximacion modo);

// More than half a unit from the floor under it, unless its handling point says that it belongs there.
bool FueraDeSuSuelo(const Bicho& objetivo);
