// The kinds of sound that a mission can make, and how often each may start.
#pragma once

#include <cstdint>

struct TipoSonidoFisico {
  uint32_t identificador;
  bool repetible;      // another sound of this kind may start while one sounds
  uint32_t intervalo;  // so many milliseconds after the last one started
};

const TipoSonidoFisico* BuscaTipoSonido(uint32_t id);  // null for an unknown one
