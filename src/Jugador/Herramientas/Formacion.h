// How a group spreads out around the place that it is sent to.
#pragma once

#include <span>
#include <vector>

#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
using Miembros = std::span<Bicho* const>;  // players' characters

struct Puesto {
  Bicho* miembro;
  PosicionMundo lugar;
};
// Where each character goes when all are sent to one place on foot, or swim there. Empty when one of them
// can't go there.
std::vector<Puesto> Formacion(Miembros miembros, const PosicionMundo& destino, Movilidad clase);
