// The ways in which a camera moves by itself over several ticks. Each works out one tick's step; whoever owns
// it moves the camera.
#pragma once

#include <optional>
#include <span>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class FlujoMemoria;

// Travels to a point of the picture, gathering speed.
class Travelling {
 public:
  Travelling() = default;
  Travelling(Punto2 hasta, float porTick, float mayor)
      : destino(hasta), aceleracion(porTick), maxima(mayor) {}
  // Travels to an entity; siempre: and goes after it until somebody ends that.
  Travelling(Bicho& b, bool siempre, float porTick, float mayor);

  // How far the middle of the view goes from here.
  Punto2 Paso(Punto2 centro);
  bool HaLlegado() const { return llegado && !sinFin; }

  bool SigueBicho() const { return conBicho; }
  bool SigueSiempre() const { return sinFin; }
  const Ref<Bicho>& Objetivo() const { return objetivo; }
  Bicho* GetBicho() const { return objetivo; }  // null when the entity is gone
  void PonDestino(Punto2 p) { destino = p; }

  // The player moved the view: it stays there for a moment.
  void Espera();
  bool EstaEsperando() { return espera > 0 && --espera > 0; }

  void Serializa(FlujoMemoria& flujo);

 private:
  Ref<Bicho> objetivo;
  bool conBicho = false, sinFin = false, llegado = false;
  Punto2 destino;
  float aceleracion = 0, maxima = 0, velocidad = 0;
  int32_t espera = 0;
};

// Goes from one zoom to a nearer or farther one, by the same factor each tick.
class AnimacionZoom {
 public:
  // Without a number of steps it goes on until it gets there.
  AnimacionZoom(bool alAcercarse, float desde, float hasta, float factorPorTick,
                std::optional<int> numPasos = {})
      : acerca(alAcercarse), zoom(desde), objetivo(hasta), factor(factorPorTick), pasos(numPasos) {}

  float Paso();  // the next zoom
  // As Paso, but while input is recorded or played. A recording can't wait for the disk, which isn't as fast
  // twice: the zoom rests for a fixed time where the picture changes.
  float PasoGrabado();
  bool HaTerminado() const { return terminada; }
  bool Acerca() const { return acerca; }
  float GetObjetivo() const { return objetivo; }

 private:
  bool acerca, terminada = false;
  float zoom, objetivo, factor;
  std::optional<int> pasos, espera;
};

struct AngulosCamara {
  Angulo giro = 0, inclinacion = 0;
  bool operator==(const AngulosCamara&) const = default;
};

// Among a scenario's angles, of which there is at least one.
// The one after those that it has, or else the nearest.
AngulosCamara SiguienteAngulo(std::span<const AngulosCamara> angulos, AngulosCamara ahora);
// The next one to that side (1 or -1), by their turn alone.
AngulosCamara AnguloVecino(std::span<const AngulosCamara> angulos, Angulo giro, int sentido);

int GradosEnteros(Angulo a);  // the nearest, 0 to 359

// Turns and tilts a view, gathering speed.
class AnimacionAngulo {
 public:
  AnimacionAngulo(AngulosCamara hasta, float gradosPorTick, float mayor)
      : destino(hasta), aceleracion(gradosPorTick), maxima(mayor) {}

  AngulosCamara Paso(AngulosCamara ahora);
  bool HaTerminado() const { return giroHecho && inclinacionHecha; }

 private:
  AngulosCamara destino;
  float aceleracion, maxima, velocidad = 0;
  bool giroHecho = false, inclinacionHecha = false;
};
