// Mission events: four characters by which the world and the mission's rules tell each other what has
// happened.
#pragma once

#include "Base/utils/Tipos.h"

class Bicho;
class Ente;

// A mission may name any four letters; saved games and messages hold them as a number.
enum class EventoMision : uint32_t { Ninguno };

constexpr EventoMision EventoDe(std::string_view letras) { return EventoMision{Id4(letras)}; }

bool LanzaEvento(EventoMision evento);  // whether it was delivered: the mission may hold it back
// From now on the entity gets the message EVENTO_MISION when that event happens. The world has to be
// complete; saved games remember it.
bool SuscribeBichoAEvento(EventoMision evento, Bicho& bicho);
void SuscribeBichoAEvento(EventoMision evento, Ente& ente);
