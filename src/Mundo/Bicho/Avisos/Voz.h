// What the player's characters say to him. Without a window nobody listens, and these do nothing.
#pragma once

class Bicho;

enum class TipoVoz {
  Seleccion,
  Movimiento,
  Empezar,
  Negacion,
  OrdenCumplida,
  Herido,
  Muerto,
  MuertoBuceando,
  Esfuerzo,
  NoMasPeso,
  Ninguna
};

void LanzaVozBicho(const Bicho& bicho, TipoVoz tipo);  // unless it has just been said
void LanzaFraseBicho(const Bicho& bicho, int grupo);
