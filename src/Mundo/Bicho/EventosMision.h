// Mission events: four characters by which the world and the mission's rules tell each other what has
// happened.
#pragma once

#include <cstdint>

class Bicho;
class Ente;

bool LanzaEvento(uint32_t evento);  // whether it was delivered: the mission may hold it back
// From now on the entity gets the message EVENTO_MISION when that event happens. The world has to be
// complete; saved games remember it.
bool SuscribeBichoAEvento(uint32_t evento, Bicho& bicho);
void SuscribeBichoAEvento(uint32_t evento, Ente& ente);
