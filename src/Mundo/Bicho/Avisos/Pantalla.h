// What the mission tells the screen that its player looks at, which may tell a story that waits for just
// that. It is no part of the simulation: where no screen is, nothing happens.
#pragma once

#include <string_view>

#include "Mundo/Bicho/EventosMision.h"

void AvisaPantalla(std::string_view mensaje);
void AvisaPantallaEvento(EventoMision evento);
void AvisaBriefings(EventoMision evento);  // which may begin one, or an interlude

// The one question. Only what is drawn or heard may depend on the answer.
bool HayBriefing();
