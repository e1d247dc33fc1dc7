// The options of a path request: which means of passage the route may use, and how the search runs.
#pragma once

#include <cstdint>
#include <string>

enum FlagCamino : uint32_t {
  FL_USA_TRANSFERS = 0x1,  // doors that lead to another place
  FL_USA_ESCALAS = 0x2,
  FL_USA_BARRAS = 0x4,
  FL_USA_ENCARAMARSE = 0x8,
  FL_USA_VALLAS = 0x10,
  FL_USA_VALLAS_ESPECIALES = 0x20,
  FL_USA_PUERTAS_INTERIORES = 0x40,
  FL_USA_SECTORES_FUERA_MAPA = 0x80,
  FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS = 0x100,  // crawling, when there is no other way
  FL_USA_SALTO_DE_ACANTILADOS = 0x200,
  FL_USA_SALTO_DE_ACANTILADOS_A_AGUA = 0x400,
  FL_NO_USA_AUTOTRANSFERS = 0x800,
  FL_USA_TRANSFERS_O_AUTOTRANSFERS_SOLO_SI_NECESARIO = 0x1000,
  FL_USA_MODO_3D = 0x2000,                              // heights count, as under water
  FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS = 0x4000,  // those that need no key, pick or switch
};

// The names of the options that are set, each followed by a blank or by the end of its line.
std::string TextoFlagsBusqueda(uint32_t flags, bool porLineas);
