// What the tools and the panels ask about those who get into vehicles, and ride in them.
#pragma once

#include <optional>

#include "Jugador/Herramientas/HerramientaAccion.h"

bool PuedeMontar(const Bicho& cosa, const Bicho& actor);
bool PuedeServirArma(const Bicho& cosa, const Bicho& actor);  // a static gun
VerboOrden VerboParaMontar(const Bicho& cosa);

Bicho* VehiculoDe(const Bicho& actor);  // the vehicle that he rides in, or works from a seat in its interior
bool PuedeApearse(const Bicho& actor);
bool EsConductor(const Bicho& actor);
Bicho* ConductorDe(const Bicho& pasajero);  // whoever drives what he rides in; null while nobody does
bool ConduceArmado(const Bicho& actor);     // he drives something with a gun that he can aim meanwhile
bool TieneEscotilla(const Bicho& actor);    // whether there is a hatch over his seat
// Whether the arrow keys drive; none unless he drives a vehicle.
std::optional<bool> ConduceConTeclado(const Bicho& actor);

// The wheel for a driver and the gun for the others; the driver has the gun while its key is held. Null for
// whoever has nothing to do there.
const HerramientaAccion* HerramientaABordo(const Bicho& actor);
// Whether a click there gets him off his lift and on: on the floor up to which that has brought him. From the
// foot every click rides up.
bool DejaElAscensor(const InfoPuntero& info, const Bicho& actor);
