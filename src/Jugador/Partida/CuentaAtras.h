// The countdown that a mission can show: when it is over, a mission event follows.
#pragma once

#include <cstdint>
#include <optional>

class FlujoMemoria;

class CuentaAtras {
 public:
  struct Tiempo {
    int32_t minutos = 0, segundos = 0, decimas = 0;
    bool operator==(const Tiempo&) const = default;
  };

  void Arranca(const Tiempo& tiempo, uint32_t evento);
  std::optional<Tiempo> Queda() const;  // none while it doesn't run

  // Once a tick, of which a tenth takes three. Answers the event when it ends; 0 is none.
  uint32_t Actualiza();

  void Serializa(FlujoMemoria& flujo);

 private:
  bool corre = false;
  int32_t decimas = 0, fase = 0;
  uint32_t evento = 0;
};
