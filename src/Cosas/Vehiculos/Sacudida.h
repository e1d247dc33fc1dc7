// How a hull rocks, and its barrel recoils, in the ticks after its gun has fired or a blast has reached it.
#pragma once

#include <array>
#include <cstdint>

#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

class Sacudida {
 public:
  enum class Etapa { SeVuelca, Vuelve, Oscila, Acabada };

  // The further off the blast, the shorter this is.
  static Punto2 DireccionDeExplosion(const Bicho& casco, const Vector3& punto);

  void Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);

  Punto2 Inclinacion(int32_t tick, Punto2 direccion) const;  // pitch and roll, in degrees
  // How far the hull's middle rises, as it rocks on its edge.
  float Alzada(Punto2 inclinacion) const;
  float Retroceso(int32_t tick) const;
  Etapa EtapaEn(int32_t tick) const;

 private:
  struct Eje {
    float maximo = 0, parte = 0;  // maximo: the lean that it heads for. parte: how much of that it reaches.
    float vaivenInicial = 0, vaivenFinal = 0;
  };
  float Inclinacion(const Eje& eje, int32_t tick) const;

  std::array<int32_t, 3> finales{};
  Eje cabeceo, alabeo;
  Punto2 bordeAlSubir, bordeAlBajar;  // how far the edge lies that it tips over, for pitch and for roll
  float pasoVaiven = 0;               // radians a tick
  std::array<int32_t, 2> finalesRetroceso{};
  float retrocesoMaximo = 0, parteRetroceso = 0;
};
