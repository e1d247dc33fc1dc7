// A part of the scenery that the player's tools find under the pointer and act upon: a wall, a fence, a
// facade.
#pragma once

#include <cstdint>
#include <memory>

#include "utils/Tipos.h"

class FlujoMemoria;
class Volumen;

class Area {
 public:
  Area();
  virtual ~Area();

  void Inicia(int32_t escenario);
  void Libera();
  virtual void Serializa(FlujoMemoria& flujo);
  bool Valida() const { return valida; }

  Nombre32 nombre;
  int32_t escenario = 0;
  int32_t tipo = 0;
  uint32_t opciones = 0;
  std::unique_ptr<Volumen> volumen;  // its outline and hit test in a view; may be absent

 protected:
  bool valida = false;
};
