// How the world tells of its changes: whoever's path leads through the thing stops, and has to ask again.
#pragma once

#include <cstdint>

class Bicho;
struct Sector;

void AvisaCambioSector(const Sector& sector);
// Only a change of whether one can walk there matters.
void AvisaCambioFlagsSector(const Sector& sector, uint32_t cambiadas);
// These two are told before the door leaves its sector, and the ladder its edges.
void AvisaCambioBichoTransfer(const Bicho& transfer);
void AvisaCambioBichoBorde(const Bicho& escala);
