// The menus that there are.
#pragma once

#include "Jugador/Menus/TablaMenu.h"

extern const TablaMenu kMenuPrincipal, kMenuMisiones, kMenuTutoriales, kMenuJugadores, kMenuCreditos,
    kMenuCondecoraciones;
extern const TablaMenu kMenuEnJuego, kMenuGrabar;
extern const TablaMenu kMenuConexion, kMenuEnJuegoRed;
// Outside a mission and in it.
extern const TablaMenu kMenuCargar, kMenuOpciones, kMenuVideo, kMenuSonido, kMenuJuego;

// What the keys for it do over the menu of a mission, too.
void GrabaRapida(PantallaConMenu& pantalla, int);
void CargaRapida(PantallaConMenu& pantalla);

// Ask first, since what isn't saved is lost by it. Whoever thinks better of it plays on.
void PreguntaSiReinicia(PantallaConMenu& pantalla, int);
void PreguntaSiTermina(PantallaConMenu& pantalla, int);

void AbreMenusRed(PantallaConMenu& pantalla);  // where a network start from the command line goes on
// Asks whether the network game is to end for all, and the program with it.
void PreguntaSiAbandona(PantallaConMenu& pantalla, bool conPrograma);
// Asks whether all its players are to go back, to the saved game or to the mission's beginning; after a
// defeat, by which nobody loses anything, they do at once.
void PreguntaSiRecomienza(PantallaConMenu& pantalla, bool guardada);
