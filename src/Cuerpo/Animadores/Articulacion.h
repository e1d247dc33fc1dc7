// A joint of an animal's body, which bends as the animal turns.
#pragma once

#include <string>

class ElementoNotacion;
class FlujoMemoria;

// In radians, and per tick.
class Articulacion {
 public:
  // Its three keys end in its name, and their values are in degrees.
  void Lee(const ElementoNotacion& definicion, const std::string& nombre);
  void Serializa(FlujoMemoria& flujo);

  void Sigue(float giro);  // bends with the animal's turn
  void Avanza();           // towards objetivo

  float objetivo = 0, actual = 0;

 private:
  float aceleracion = 0, maxima = 0, giroDeMaxima = 0;  // giroDeMaxima: the turn in which it bends most
};
