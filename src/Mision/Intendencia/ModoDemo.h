// A mission that is won can play on for a while as a demonstration before it ends.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;

class ModoDemo {
 public:
  void Lee(const ElementoNotacion& seccion);
  void Serializa(FlujoMemoria& flujo);
  bool Hay() const { return hay; }

  EventoMision Arranca();  // the one to fire now
  void Cuenta();           // once a tick
  bool Corre() const { return corre; }
  bool HaTerminado() const { return terminado; }

 private:
  bool hay = false, corre = false, terminado = false;
  int32_t ticks = 0, quedan = 0;
  EventoMision evento{};
};
