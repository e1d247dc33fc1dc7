/*
 * Remembers a creature together with a place and a mark. The place is a snapshot: it stays as it
 * was recorded until ActualizaPosicion or a new SetBicho. Both the one-argument SetBicho and Vacia
 * end in the two-argument one, which keeps the rule that without a creature the place is empty and
 * the mark is off.
 */
#include "Juego/ReferenciaPosicionBicho.h"

#include "Juego/Bicho.h"
#include "Juego/Escenario.h"
#include "Juego/Referencias.h"
#include "utils/FlujoMemoria.h"

ReferenciaPosicionBicho& ReferenciaPosicionBicho::operator=(const ReferenciaPosicionBicho& otra) {
  if (this == &otra) return *this;
  // Copies the place recorded in the other reference, not where the creature stands now.
  SetBicho(otra.bicho, otra.posicion);
  // Must follow SetBicho, which clears the mark. An empty reference keeps it cleared.
  if (bicho) marca = otra.marca;
  return *this;
}

void ReferenciaPosicionBicho::SetBicho(Bicho* b) {
  if (b)
    SetBicho(b, b->GetLugar());
  else
    Vacia();
}

// Setting a creature always clears the mark, even if it is the same creature as before.
void ReferenciaPosicionBicho::SetBicho(Bicho* b, const PosicionMundo& donde) {
  bicho = b;
  posicion = b ? donde : PosicionMundo();
  marca = false;
}

void ReferenciaPosicionBicho::Vacia() { SetBicho(nullptr, {}); }

// Unlike SetBicho, this renews the place and leaves the mark as it is.
void ReferenciaPosicionBicho::ActualizaPosicion() {
  if (bicho) posicion = bicho->GetLugar();
}

// Gives -1 without a creature, and also if the recorded place lies in no sector. The answer
// follows the recorded place, so it may lag behind the creature.
int ReferenciaPosicionBicho::IndiceEscenario() const {
  return bicho && posicion.sector ? posicion.sector->escenario->indice : -1;
}

void ReferenciaPosicionBicho::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  ::Serializa(flujo, posicion);
  flujo.Campo(marca);
}
