// The slide with which a runner stops, and the glide of a swimmer.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Frenada : Unidad {
 public:
  using Unidad::Unidad;

  bool DebeFrenarAlParar() const;  // after the step that is proposed
  float Distancia() const;         // the way that a slide takes

  void Empieza();  // begins the slide, wherever it ends
  // Begins the slide at the proposed step, to end at the point that the walker is heading for.
  void EmpiezaAlLlegar();
  void FrenaCarrera();
  void FrenaAlLlegar();

  // Any slide: the proposal gets that speed in its own direction, and each step is slower than the last.
  void Lanza(float velocidad, int32_t ticks);
  bool SigueDeslizando();  // counts a tick; false when there was none left
  Punto2 Frenado(float cuanto) const { return m.velocidad - direccionDeslizamiento * cuanto; }
  ::PasoRecto Resbala() const;  // the last step once more
  void Termina();
  static constexpr float kRoceEnTierra = 0.16f, kRoceEnAgua = 0.12f;

  void Serializa(FlujoMemoria& flujo);

 private:
  void Entra(EstadoPeaton enTierra);

  PosicionMundo puntoParada;
  Punto2 direccionDeslizamiento;
  int32_t ticksDeslizamiento = 0;
};
