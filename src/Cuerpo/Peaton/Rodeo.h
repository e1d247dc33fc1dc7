// Finds a walker's way around the obstacles of its sector, one corner at a time.
#pragma once

#include "Cuerpo/Peaton/Andares.h"

class MotorPeaton::Rodeo : Unidad {
 public:
  using Unidad::Unidad;

  void Empieza(const Vector3& meta);
  // Aims the motor at the next corner, or at the goal when nothing is in the way or there is no way around.
  void EsquivaObstaculos(const PosicionMundo& desde);
  void Replantea(const PosicionMundo& desde);  // as EsquivaObstaculos, before the last corner is reached

  bool Desviado() const { return puntosRodeo.desvio.has_value(); }
  GiroEnPunto Curva() const;

  void Serializa(FlujoMemoria& flujo);

 private:
  // An obstacle is known by where it stands: one that has moved has to be looked at anew.
  struct Vuelta {
    std::optional<Vector3> obstaculo{};
    bool sentidoRodeo = true;  // goes round the obstacle in the order of its corners
    int32_t esquinaRodeo = -1, esquinaFinalRodeo = -1;
  };
  bool EsquivaVarios(const PosicionMundo& desde);  // false when it has to be done one by one
  void EsquivaUnoAUno(const PosicionMundo& desde);
  enum class Hallazgo { Libre, Desvio, SinSalida };
  Hallazgo Sortea(const ObstaculoSector& obstaculo, const PosicionMundo& desde, Vuelta& nueva);

  PuntosPorAndar puntosRodeo;
  Vuelta vuelta;
};
