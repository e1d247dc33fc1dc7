// What the program tells its player at once, over whatever screen he looks at. Without a window nobody reads
// it.
#pragma once

#include <string>

void AvisaJugador(std::string texto);
