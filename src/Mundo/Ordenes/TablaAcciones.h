// Which action carries out which order.
#pragma once

#include <cstdint>
#include <string_view>

#include "Mundo/Ordenes/VerboOrden.h"

// Each is the class of that name with AU before it. The numbers are fixed.
enum class IdAccion : int32_t {
  Ninguna,
#define ACCION(nombre, id) nombre = id,
#include "Mundo/Ordenes/IdsAccion.inc"
#undef ACCION
};

IdAccion TablaVerboAccion(VerboOrden verbo);   // Ninguna for those that the behaviour carries out itself
std::string_view TablaIdsAccion(IdAccion id);  // its class; empty for a number that is no action
