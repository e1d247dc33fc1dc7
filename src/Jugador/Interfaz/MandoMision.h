// A mission played by the pad alone. The stick steers whoever is selected; the pointer and its two buttons do
// the rest, as with a mouse.
#pragma once

#include <optional>

#include "Medios/Input/RatonDeMando.h"

class InterfazJuego;

// Where the stick is held, from -1 to 1 with y downwards; none at rest, where the pad only stands for keys,
// or while input is recorded or played: recordings don't hold it.
std::optional<Punto2> PalancaDeMando();

class MandoMision {
 public:
  explicit MandoMision(InterfazJuego& i) : interfaz(i) {}

  void Recibe(const EventoInput& evento);
  // Once a frame. Whoever drives or dives by the stick isn't led by it here.
  void Actualiza(PuntoEntero2 pantalla, bool conduce);

 private:
  void Gobierna(Punto2 palanca);

  InterfazJuego& interfaz;
  RatonDeMando raton;
  int tick = -1;  // the last tick for which the stick steered somebody
};
