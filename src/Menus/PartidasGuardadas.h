// The saved games of whoever plays, as the menus list them.
#pragma once

#include <string>

#include "Juego/Perfiles/ProgresoPerfil.h"
#include "Menus/TablaMenu.h"

std::string TextoTiempo(const TiempoMision& t);

std::vector<EntradaMenu> SlotsParaGrabar();
EstadoFila HayPartidas();
EstadoFila HayJugador();  // without one there are no places to save to, but for the quick save
