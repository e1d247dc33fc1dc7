// The tool of several characters who have drawn their pistols: each fires if he can hit.
#pragma once

#include <vector>

#include "Jugador/Herramientas/Formacion.h"
#include "Jugador/Herramientas/HerramientaAccion.h"

struct OrdenMiembro {
  Bicho* miembro;
  Orden orden;
};
using OrdenesGrupo = std::vector<OrdenMiembro>;

class HerramientaGrupoDisparaABichoRaw final {
 public:
  static Cursor GetCursor(const InfoPuntero& info, Miembros miembros);
  static OrdenesGrupo ApuntaAPunto(const EventoEnVisor& e, Miembros miembros);
  static OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros);
};
