// Whom or what a soldier's attention is on, and the little geometry that goes with it.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;

// Either part may be missing. The place is where the creature was last noticed, and outlasts it.
struct Blanco {
  static Blanco De(Bicho& bicho);  // the creature, at the place where it is now
  static Blanco En(const PosicionMundo& lugar) { return {nullptr, lugar}; }

  PosicionMundo LugarDelDueno() const;  // where to go for the creature, which isn't where its dummy is
  bool EnJuego() const;                 // there is a creature, and it is neither dead nor dying
  void Refresca();                      // moves the place to where the creature is now
  ReferenciaPosicionBicho Referencia() const;
  void Serializa(FlujoMemoria& flujo);

  Ref<Bicho> bicho;
  PosicionMundo lugar;
  bool porDummy = false;       // the place is that of the creature's dummy
  Ref<Bicho> informador = {};  // who has told of the creature
};

// Remembers a creature's last two places, to tell where it is heading.
class SeguimientoPosicion {
 public:
  void Actualiza(const Blanco& blanco);  // only the first call of a tick counts
  // Where the creature will be after twenty more steps like its last one, or as far as the ground lets it
  // get. Nowhere before any call.
  PosicionMundo GetPosAdelantada() const;
  void Serializa(FlujoMemoria& flujo);

 private:
  Blanco ultimo;
  Vector3 paso;
  int32_t tick = -1;
};

// The place is in the scenario of the creature, or of what it sits in.
bool EnMiEscenario(const Bicho& bicho, const PosicionMundo& lugar);
bool MasCercaQue(const Bicho& bicho, const PosicionMundo& lugar, float distancia);
bool Encara(const Bicho& bicho, const Vector3& punto);  // the creature faces the point, to within 5 degrees
// A point so far from the place, or less far where a wall is in the way. The first goes in that direction,
// the second behind the place as the creature sees it, and before it if distancia is negative.
PosicionMundo LugarHacia(const PosicionMundo& lugar, Angulo rumbo, float distancia);
PosicionMundo LugarMasAlla(const Bicho& bicho, const PosicionMundo& lugar, float distancia);
