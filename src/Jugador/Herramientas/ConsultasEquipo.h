// What the panels, the tools and the viewers ask about the player's characters.
#pragma once

#include <string_view>

#include "Mundo/Ordenes/VerboOrden.h"

class Bicho;
struct Sector;

// Whether he passes on the player's orders to people near him.
bool EsMiembroControlable(const Bicho& bicho);
bool MiembroDisponible(const Bicho& bicho);  // a player's character that leans out of nothing
bool HayMiembroCerca(const Bicho& bicho, float distanciaCuadrada);  // another such member, in its scenario
bool EstaEnDistanciaDeControl(const Bicho& bicho);                  // this player's orders reach it now
// Whether the character has the action that carries out this order.
bool SabeHacer(const Bicho& bicho, VerboOrden verbo);
bool AtontaConLosPunos(const Bicho& bicho);  // the spy, for one, doesn't

// From where his next order takes him: whoever is on a ladder gets off it first. Null where that isn't known.
const Sector* SueloDePartida(const Bicho& actor);

// Whether there is no way for him from there: to the thing, or to the piece of ground. On a run some leap
// fences, or off cliffs.
bool SinPasoHasta(const Bicho& actor, const Bicho& cosa);
bool SinPasoHasta(const Bicho& actor, const Sector& suelo, bool corre = true);

// The name of the picture of his face; empty outside the squad.
std::string_view NombreSeleccion(const Bicho& bicho);
