// How the world tells of its changes: whoever's path leads through the thing stops, and has to ask again.
#pragma once

#include <cstdint>

class Bicho;
struct Sector;

void AvisaCambioSector(const Sector& sector);
void AvisaCambioFlagsSector(const Sector& sector, uint32_t cambiadas);  // only being walkable matters
// While the door is still its sector's, and the ladder still on its edges.
void AvisaCambioBichoTransfer(const Bicho& transfer);
void AvisaCambioBichoBorde(const Bicho& escala);
