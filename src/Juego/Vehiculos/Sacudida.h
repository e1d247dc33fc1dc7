// How a hull rocks, and its barrel recoils, in the ticks after its gun has fired or a blast has reached it.
#pragma once

#include <array>
#include <cstdint>

#include "utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

// It leans over quickly, comes back, and swings out: three stages.
class Sacudida {
 public:
  void Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);

  Punto2 Inclinacion(int32_t tick, Punto2 direccion) const;  // pitch and roll, in degrees
  float Retroceso(int32_t tick) const;
  int32_t Etapa(int32_t tick) const;  // 3 once it is over

 private:
  struct Eje {
    float maximo = 0, parte = 0;  // what it heads for, and how much of that it reaches
    float vaivenInicial = 0, vaivenFinal = 0;
  };
  float Inclinacion(const Eje& eje, int32_t tick) const;

  std::array<int32_t, 3> finales{};
  Eje cabeceo, alabeo;
  float pasoVaiven = 0;  // radians a tick
  std::array<int32_t, 2> finalesRetroceso{};
  float retrocesoMaximo = 0, parteRetroceso = 0;
};
