// Whether a character can use a door, a window or a ladder now, and how.
#pragma once

#include "Jugador/Visores/Cursor.h"
#include "Mundo/Ordenes/VerboOrden.h"

class Bicho;

// All take a player's character, and are false for a thing of another kind.

// --- To go through ---
bool PuedeAbrirPuerta(const Bicho& puerta, const Bicho& personaje);
bool EsDemasiadoBaja(const Bicho& puerta, const Bicho& personaje);  // he would get in on his belly
bool PuedeAbrirPuertaSector(const Bicho& puerta, const Bicho& personaje);
bool PuedeDerribarPuerta(const Bicho& puerta, const Bicho& personaje);
bool PuedeSaltarPorVentana(const Bicho& ventana, const Bicho& personaje);
bool PuedeColarsePorVentana(const Bicho& ventana, const Bicho& personaje);

// How he would go through; NULO where he can't.
VerboOrden VerboPuerta(const Bicho& puerta, const Bicho& personaje);
VerboOrden VerboPuertaSector(const Bicho& puerta, const Bicho& personaje);
VerboOrden VerboVentana(const Bicho& ventana, const Bicho& personaje, bool deprisa);
VerboOrden VerboCaja(const Bicho& caja);  // breaks into a safe or a box that is locked

Cursor CursorPuerta(const Bicho& puerta, const Bicho& personaje);
Cursor CursorPuertaSector(const Bicho& puerta, const Bicho& personaje);

// --- To look through: any of the four kinds that lead somewhere ---
bool PuedeAsomarse(const Bicho& paso, const Bicho& personaje);
VerboOrden VerboAsomo(const Bicho& paso, const Bicho& personaje);
bool CuelgaAnteVentanas(const Bicho& personaje);  // from a ladder, a rope, a cable or a facade
