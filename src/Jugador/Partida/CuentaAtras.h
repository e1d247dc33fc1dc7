// The countdown that a mission can show: when it is over, a mission event follows.
#pragma once

#include <cstdint>
#include <optional>

#include "Mundo/Bicho/EventosMision.h"

class FlujoMemoria;

class CuentaAtras {
 public:
  struct Tiempo {
    int32_t minutos = 0, segundos = 0, decimas = 0;
    bool operator==(const Tiempo&) const = default;
  };

  void Arranca(const Tiempo& tiempo, EventoMision evento);
  std::optional<Tiempo> Queda() const;  // none while it doesn't run

  // Once a tick; a tenth of a second takes three ticks. Answers the event as the countdown ends; none
  // until then.
  EventoMision Actualiza();

  void Serializa(FlujoMemoria& flujo);

 private:
  bool corre = false;
  int32_t decimas = 0, fase = 0;
  EventoMision evento{};
};
