// The saved games of whoever plays, as the menus list them.
#pragma once

#include <string>

#include "Base/Plataforma/Reloj.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Mundo/Perfiles/ProgresoPerfil.h"

std::string TextoTiempo(const TiempoMision& t);

// What the lists say about a game: its mission, when it was saved, and how long it had been played.
ProgresoPerfil::Textos DescribePartida(const NombreMision& mision, const plataforma::Fecha& cuando,
                                       int32_t segundos);

std::vector<EntradaMenu> SlotsParaGrabar();
EstadoFila HayPartidas();
EstadoFila HayJugador();  // without a player there are no places to save to, but for the quick save
