// The menus that there are.
#pragma once

#include "Menus/TablaMenu.h"

extern const TablaMenu kMenuPrincipal, kMenuMisiones, kMenuTutoriales, kMenuCargar, kMenuJugadores,
    kMenuCreditos;
extern const TablaMenu kMenuOpciones, kMenuVideo, kMenuJuego;
