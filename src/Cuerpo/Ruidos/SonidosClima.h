// The rain and the thunder of the scenario that the player looks at. They follow its weather's clock.
#pragma once

#include <cstdint>

class ControlClima;

class SonidosClima {
 public:
  void Actualiza(int32_t escenario);  // once a tick, with the one that is seen
  void Silencia(bool si);

 private:
  void Truena(const ControlClima& clima) const;
  void Llueve(const ControlClima& clima);

  int32_t activo = -1;
  uint32_t manejadorLluvia = 0;
  float volumen = 0;  // of the rain
  bool callado = false;
  int cuenta = -1;  // the weather's clock when it was last heard
};
