// The kinds of sound that a mission can make, and how often each may start.
#pragma once

#include <cstdint>

struct TipoSonidoFisico {
  uint32_t identificador;
  bool repetible;      // another one may start while it sounds,
  uint32_t intervalo;  // after so many milliseconds
};

const TipoSonidoFisico* BuscaTipoSonido(uint32_t id);  // null for an unknown one
