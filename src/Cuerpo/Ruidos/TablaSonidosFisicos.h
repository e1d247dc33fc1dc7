// How often a sound of each kind may start.
#pragma once

#include "Cuerpo/Ruidos/TipoSonido.h"

struct TipoSonidoFisico {
  TipoSonido tipo;
  bool repetible;      // another sound of this kind may start while one sounds
  uint32_t intervalo;  // so many milliseconds after the last one started
};

const TipoSonidoFisico* BuscaTipoSonido(TipoSonido tipo);  // null for an unknown one
