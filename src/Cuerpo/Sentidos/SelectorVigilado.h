// Whose vision cone the player is shown.
#pragma once

#include <cstdint>

#include "Base/utils/ListaCircular.h"

class Bicho;
class FlujoMemoria;

class SelectorVigilado {
 public:
  enum Prioridad : int32_t { kDelJugador = 1, kDeUnSuceso = 2 };

  void Elige(Bicho& bicho, int32_t conPrioridad);
  // Unless the one chosen has as much, and still looks.
  void EligeSiPrioridad(Bicho& bicho, int32_t conPrioridad);
  void Anula() { mostrado = false; }  // shows no cone any more, but the choice stands
  Bicho* Actual() const { return mostrado ? elegido.Get() : nullptr; }
  void Serializa(FlujoMemoria& flujo);

 private:
  Ref<Bicho> elegido;
  int32_t prioridad = 0;
  bool mostrado = false;
};
