// The tools of several characters at once, which decide for each of them.
#pragma once

#include <span>
#include <vector>

#include "Jugador/Herramientas/HerramientaAccion.h"
#include "Mundo/Caminos/Movilidad.h"

using Miembros = std::span<Bicho* const>;  // players' characters

struct OrdenMiembro {
  Bicho* miembro;
  Orden orden;
};
using OrdenesGrupo = std::vector<OrdenMiembro>;

// A right click puts any of these tools away.
class HerramientaAccionGrupo {
 public:
  virtual ~HerramientaAccionGrupo() = default;

  virtual Cursor GetCursor(const InfoPuntero& info, Miembros miembros) const = 0;
  virtual OrdenesGrupo ApuntaAPunto(const EventoEnVisor&, Miembros) const { return {}; }
  virtual OrdenesGrupo GeneraOrden(const EventoEnVisor& e, Miembros miembros) const = 0;
};

enum class HerramientaGrupo : int32_t { VeteAPunto = 1, Contextual = 2, Dispara = 3, Conduce = 4, Trepa = 5 };
const HerramientaAccionGrupo& GetHerramientaGrupo(HerramientaGrupo cual);

// Where each character goes when all are sent to one place, the farthest first. Empty when one of them can't
// go there.
struct Puesto {
  Bicho* miembro;
  PosicionMundo lugar;
};
std::vector<Puesto> Formacion(Miembros miembros, const PosicionMundo& destino, Movilidad clase);
