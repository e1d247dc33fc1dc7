// The voices of the player's characters, as the interface plays them.
#pragma once

#include "Cuerpo/Ruidos/TablaVoces.h"

// Each role of the squad has the voice of its name; the crowd shares one.
class Voces {
 public:
  Voces();
  void Di(const Bicho& bicho, TipoVoz tipo, bool enGrupo);

  TablaVoces tabla;
  FrasesBicho frases;
};
