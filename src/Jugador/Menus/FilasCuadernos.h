// The rows by which the menus of a running game open its notebook and its album.
#pragma once

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"

inline constexpr FilaMenu kFilaLibreta = {
    .texto = {"F010", "Notebook"},
    .nota = {"N028", "Objectives, clues, the map, and what is known about things."},
    .falta = {"N029", "There is none here."},
    .elige = [](PantallaConMenu&, int) { gestorAplicacion->PideLibreta(); },
    .estado = [] { return Si(partida->GetVentanas()->Libreta().NumPaginas() > 0); }};
inline constexpr FilaMenu kFilaAlbum = {
    .texto = {"F011", "Album"},
    .nota = {"N030", "The pieces you have found."},
    .falta = {"N031", "There is nothing to collect here."},
    .elige = [](PantallaConMenu&, int) { gestorAplicacion->PideColeccionario(); },
    .estado = [] { return Si(partida->coleccionario.TienePaginas()); }};
