// The foam that a tank's tracks churn up in the water.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "Juego/Animadores/EfectoParticulas.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

// Only its points are saved; the foam is only seen.
class EstelaCadenas {
 public:
  void Lee(const ElementoNotacion& tanque);
  void Serializa(FlujoMemoria& flujo);
  void Actualiza(const Bicho& tanque);  // once a tick
  void Quita() { efecto.reset(); }

 private:
  struct Fuente {
    Vector3 avanzando, retrocediendo;  // in the tank's frame
    bool izquierda = false;
  };

  std::vector<Fuente> fuentes;
  std::unique_ptr<EfectoParticulas> efecto;
  int32_t escenario = -1;
  bool atras = false;
};
