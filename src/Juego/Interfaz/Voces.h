// What the player's characters say to him. Without a window nobody listens, and these do nothing.
#pragma once

#include "Juego/Ruidos/TablaVoces.h"

void LanzaVozBicho(const Bicho& bicho, TipoVoz tipo);  // unless it has just been said
void LanzaFraseBicho(const Bicho& bicho, int grupo);

// The interface's. Each role of the squad has the voice of its name; the crowd shares one.
class Voces {
 public:
  Voces();
  void Di(const Bicho& bicho, TipoVoz tipo, bool enGrupo);

  TablaVoces tabla;
  FrasesBicho frases;
};
