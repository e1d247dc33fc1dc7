// A shadow that stays on the ground while its model is in the air or on a wall: the same pose, drawn again.
#pragma once

#include "EngineGrafico/GEObjetoEsqueleto.h"
#include "Juego/Animadores/Animador.h"
#include "Juego/Animadores/ItemEscena.h"

struct Animador::SombraAparte {
  ItemEscena item;
  GEObjetoEsqueleto* esqueleto = nullptr;  // its only part
};
