// In some zones of a 3D scenario the camera that follows a character takes the view that was chosen for the
// zone.
#pragma once

#include <utility>

#include "Base/utils/Tipos.h"

class FlujoMemoria;

// Goes to a value in a number of steps, gently at both ends.
class SuavizadorValor {
 public:
  SuavizadorValor(bool sonGrados, float menorPaso) : enCirculo(sonGrados), pasoMinimo(menorPaso) {}

  void Fija(float hasta, int enPasos);
  float Paso(float ahora);
  bool HaTerminado() const { return terminado; }
  void Serializa(FlujoMemoria& flujo);

 private:
  bool enCirculo;  // the value is an angle, and goes the shorter way around
  float pasoMinimo;
  float objetivo = 0, paso = 0, pasoMaximo = 0, aceleracion = 0, umbral = 0, frenado = 0;
  int pasos = 0, previstos = 1;
  bool terminado = true;
};

// As SuavizadorValor, for a point of the picture: there the goal moves as the view turns.
class SuavizadorPunto {
 public:
  void Fija(int enPasos) { pasos = 0, previstos = enPasos, terminado = false; }
  Punto2 Paso(Punto2 ahora, Punto2 objetivo);
  bool HaTerminado() const { return terminado; }
  void Serializa(FlujoMemoria& flujo);

 private:
  Punto2 paso;
  int pasos = 0, previstos = 1;
  bool terminado = true;
};

struct VistaGuiada {
  float giro = 0, inclinacion = 0, zoom = 1;  // in degrees
};

// How a zone wants to be seen.
struct ZonaGuiada {
  int escenario = 0, zona = 0;
  bool sigueBicho = false;  // the character is kept in the middle; else a point that the zone names
  VistaGuiada vista;
};

class GuiaCamara {
 public:
  // Once a tick, with the zone in which the character stands. Whether the camera is led.
  bool Actualiza(const ZonaGuiada& zona, const VistaGuiada& ahora);
  // This tick's steps of a camera that is led: its angles and zoom, and then, by those, its middle.
  VistaGuiada Paso(const VistaGuiada& ahora);
  Punto2 PasoCentro(Punto2 ahora, Punto2 objetivo) { return centro.Paso(ahora, objetivo); }
  void Serializa(FlujoMemoria& flujo);

 private:
  bool HaTerminado() const;

  SuavizadorValor giro{true, 1}, inclinacion{true, 1}, zoom{false, 0.006f};
  SuavizadorPunto centro;
  std::pair<int, int> zonaActual{0, -1};  // scenario and zone
};
