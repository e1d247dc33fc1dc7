// What the units of a walker's motor are made of.
#pragma once

#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Bicho.h"

class MotorPeaton::Unidad {
 public:
  explicit Unidad(MotorPeaton& motor) : m(motor) {}

 protected:
  Bicho& Dueno() const { return *m.dueno; }
  Sector& Suelo() const { return *m.dueno->GetSector(); }  // states that step don't run without one

  MotorPeaton& m;
};
