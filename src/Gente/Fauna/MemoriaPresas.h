// Whom a hunter has given up on, and so passes over for a while.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"

class Bicho;
class FlujoMemoria;

class MemoriaPresas {
 public:
  static constexpr int32_t kTicks = 100;

  void Anade(Bicho& bicho);
  bool Contiene(const Bicho& bicho) const;
  void Envejece();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Entrada {
    Ref<Bicho> bicho;
    int32_t cuentaAtras = 0;
  };
  std::vector<Entrada> entradas;
};
