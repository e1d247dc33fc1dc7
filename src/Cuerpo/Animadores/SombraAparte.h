// A shadow that stays on the ground while its model is in the air or on a wall: the same pose, drawn again.
#pragma once

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"

struct Animador::SombraAparte {
  ItemEscena item;
  GEObjetoEsqueleto* esqueleto = nullptr;  // its only part
};
