// Paying out a rope that is made fast somewhere, and tripping over somebody else's.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Garfio : Unidad {
 public:
  using Unidad::Unidad;

  void Empieza(const PosicionMundo& meta, const PosicionMundo& amarre);
  void Sujeta();  // stands still, with the rope in its hands
  void ActualizaIr();
  void ActualizaRetroceder();
  void ActualizaTropezar();

  void Serializa(FlujoMemoria& flujo);

 private:
  enum class Paso { Sigue, Llega, Impedido };
  Paso PasoHacia(const Vector3& meta);
  bool CuerdaLibre() const;
  void Anda(EstadoPeaton estado, AnimAvance como);

  PosicionMundo puntoGarfio;  // where the rope is made fast
};
