// Where the points of a scenario lie in the one around it, such as the rooms of a house in the town.
#pragma once

#include "Base/utils/Tipos.h"

class ElementoNotacion;

class CorrespondenciaEscenario {
 public:
  static CorrespondenciaEscenario Lee(const ElementoNotacion& escenario);

  bool Tiene() const { return clase != Clase::Ninguna; }
  Vector3 MapeaPunto(const Vector3& p) const;  // (0, 0, 0) when it lies nowhere
  Vector3 PuntoCentral(const Vector3& puntoGiro) const;

 private:
  enum class Clase {
    Ninguna,
    Puntual,  // all of it lies in one point
    General,  // moved, turned and stretched
    Sincrona  // both share their coordinates
  };
  Clase clase = Clase::Ninguna;
  Vector3 interior0, interior1;  // two corners
  Vector3 direccion, dimension;
  Vector3 exterior;  // where the first corner lies, or the one point
};
