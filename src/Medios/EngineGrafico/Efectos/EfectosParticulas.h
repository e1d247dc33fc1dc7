// The kinds of effects whose particles are coloured squares. n says how large one is: mostly its particles.
#pragma once

#include "Medios/EngineGrafico/Efectos/GEEfecto.h"

class EfectoSangre final : public GEEfecto {
 public:
  enum class Tipo { Chorro, Nube };  // in the air, and in the water
  EfectoSangre(int n, const Vector3& posicion, const Vector3& velocidad, Tipo tipo);
};

class EfectoBurbujas final : public GEEfecto {
 public:
  // On the surface they spread; below it they rise.
  EfectoBurbujas(int n, const Vector3& posicion, const Vector3& velocidad, int pausa, bool superficie);
  void PonColores(Rgb alNacer, Rgb alMorir);
};

class EfectoChispas final : public GEEfecto {
 public:
  EfectoChispas(int n, const Vector3& posicion, const Vector3& velocidad);
};

class EfectoChapoteo final : public GEEfecto {
 public:
  // The first two end by themselves; wakes stay where they were left.
  enum class Tipo { Normal, Suave, Estela, EstelaEmbarcacion, Ducha, EstelaEmbarcacionGorda };
  EfectoChapoteo(int n, const Vector3& posicion, const Vector3& velocidad, Tipo tipo);
};

// The flame of a torch, which reaches as far as its velocity.
class EfectoSoplete final : public GEEfecto {
 public:
  EfectoSoplete(int n, const Vector3& origen, const Vector3& vector);
  void Actualiza() override;
};

class EfectoHumillo final : public GEEfecto {
 public:
  EfectoHumillo(int n, const Vector3& posicion, const Vector3& velocidad);
};
