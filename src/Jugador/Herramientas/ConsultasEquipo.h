// What the panels, the tools and the viewers ask about the player's characters.
#pragma once

#include <string_view>

#include "Mundo/Ordenes/VerboOrden.h"

class Bicho;

bool EsMiembroControlable(const Bicho& bicho);  // those who pass on the player's orders to people near them
bool MiembroDisponible(const Bicho& bicho);     // a player's character that leans out of nothing
bool HayMiembroCerca(const Bicho& bicho, float distanciaCuadrada);  // another such member, in its scenario
bool EstaEnDistanciaDeControl(const Bicho& bicho);                  // this player's orders reach it now
bool SabeHacer(const Bicho& bicho, VerboOrden verbo);               // it has the action that carries that out

std::string_view NombreSeleccion(const Bicho& bicho);  // the picture of its face; empty outside the squad
