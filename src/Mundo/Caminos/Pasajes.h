// The two ends of the things that a route leads through: ladders, doors and fences.
#pragma once

#include <optional>

#include "Mundo/Caminos/Trayecto.h"

class Bicho;
struct DatosEscala;
struct DatosPuertaSector;

struct Pasaje {
  PosicionMundo entrada, salida;
  const DatosEscala* escala = nullptr;  // null when the passage is no ladder
};

// The passage of a step over a ladder, a transfer or a fence. None when the thing isn't there, or leads
// nowhere.
std::optional<Pasaje> PasajeDePaso(const PasoTrayecto& paso);

// The door between two rooms that stands in the sector, and its data; null when there is none.
Bicho* PuertaInterior(const Sector& sector);
const DatosPuertaSector* DatosPuertaInterior(const Sector& sector);
// A door's point in the room of desde for entrada, and in the other room for salida; none for a room that
// isn't at the door.
std::optional<Pasaje> PasajeDePuerta(const Sector& sectorPuerta, const Sector* desde);
