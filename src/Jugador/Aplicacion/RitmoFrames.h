// Keeps the game at its rate: tells when the next frame begins, and on a machine too slow to draw them all,
// which frames go undrawn.
#pragma once

#include <cstdint>

class RitmoFrames {
 public:
  // At most so many frames in a row go undrawn.
  explicit RitmoFrames(int maximoSinPintar = 1);

  // Every frame, in this order. ritmo is in frames a second; only an adaptable frame may go undrawn.
  bool Empieza(float ritmo, bool adaptable);  // whether the frame is to be drawn
  void AnotaDibujo(int64_t cuentas);          // what drawing and showing it took
  int64_t Acaba(bool espera = true);          // the time at which the next one begins

  bool limitado = true;  // false: the next frame begins at once

  float Fps() const { return fps; }
  int64_t Trabajo() const { return trabajo; }  // what the last frame took, without the wait after it
  float DibujosPorSegundo() const { return dibujosPorSegundo; }
  float Periodo() const { return periodo; }  // one frame in so many goes undrawn

 private:
  void Recalcula();

  // The schedule
  int64_t siguiente = 0, empezado = 0, trabajo = 0;

  // Which frames go undrawn, computed anew every 25 frames from what drawing and the rest took
  float periodoMinimo, ritmo = 25, periodo = 25, umbralSalto = 25, dibujosPorSegundo = 25;
  bool activo = false, pintado = true;
  int contadorSalto = 0, contador25 = 0;
  int64_t dibujo = 0;
  float mediaDibujo = 0, mediaResto = 0;

  float fps = 0;
  int64_t marcaFps = 0;
};
