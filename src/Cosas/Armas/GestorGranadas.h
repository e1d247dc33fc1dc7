// The grenades that soldiers have thrown, which are no entities: a place and a countdown each.
#pragma once

#include <vector>

#include "Mundo/Bicho/Bicho.h"

class GestorGranadas {
 public:
  void Anade(const PosicionMundo& lugar, int32_t ticks, Bicho* origen) {
    pendientes.push_back({lugar, ticks, origen});
  }
  void Actualiza();  // once a tick, before the explosions
  // Every tick of a throw at that place: whoever idles there runs clear of it, but for the thrower.
  static void Ahuyenta(const PosicionMundo& lugar, const Bicho& lanzador);
  void Serializa(FlujoMemoria& flujo);

 private:
  struct GranadaPendiente {
    PosicionMundo lugar;
    int32_t ticks = 0;
    Ref<Bicho> origen;
  };
  std::vector<GranadaPendiente> pendientes;
};
