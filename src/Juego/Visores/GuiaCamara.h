// In some zones of a 3D scenario the camera that follows a character takes the view that was chosen for the
// zone.
#pragma once

#include <utility>

#include "utils/Tipos.h"

// Goes to a value in a number of steps, gently at both ends.
class SuavizadorValor {
 public:
  SuavizadorValor(bool sonGrados, float menorPaso) : enCirculo(sonGrados), pasoMinimo(menorPaso) {}

  void Fija(float hasta, int enPasos);
  float Paso(float ahora);
  bool HaTerminado() const { return terminado; }

 private:
  bool enCirculo;  // by the shorter way around
  float pasoMinimo;
  float objetivo = 0, paso = 0, pasoMaximo = 0, aceleracion = 0, umbral = 0, frenado = 0;
  int pasos = 0, previstos = 1;
  bool terminado = true;
};

// The same for a point of the picture, which moves as the view turns.
class SuavizadorPunto {
 public:
  void Fija(int enPasos) { pasos = 0, previstos = enPasos; }
  Punto2 Paso(Punto2 ahora, Punto2 objetivo);

 private:
  Punto2 paso;
  int pasos = 0, previstos = 1;
};

// How a zone wants to be seen.
struct VistaGuiada {
  int escenario = 0, zona = 0;
  bool sigueBicho = false;  // else it looks at its own point
  float giro = 0, inclinacion = 0, zoom = 1;
  Vector3 punto;
};

class GuiaCamara {
 public:
  struct Camara {
    float giro = 0, inclinacion = 0, zoom = 1;  // in degrees
    Punto2 centro;
  };

  // Once a tick, with the zone in which the character stands; null outside of all. Whether the camera is led.
  bool Actualiza(const VistaGuiada* zona, const Camara& ahora, Punto2 objetivo);
  // Where it goes in this tick.
  Camara Paso(const Camara& ahora, Punto2 objetivo);

 private:
  SuavizadorValor giro{true, 1}, inclinacion{true, 1}, zoom{false, 0.006f};
  SuavizadorPunto punto;
  std::pair<int, int> zonaActual{0, -1};  // scenario and zone
  bool activa = false;
};
