// A cubic curve on the ground from one point to another, with the tangents at its ends: rails, and the sweep
// of a searchlight. Its parameter runs from 0 to 1.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class CurvaHermite {
 public:
  // densidad: samples for each unit of the straight line between its ends.
  explicit CurvaHermite(float densidadMuestras = 1) : densidad(densidadMuestras) {}
  void Define(Punto2 inicio, Punto2 fin, Punto2 tangenteInicio, Punto2 tangenteFin);

  Punto2 PuntoEnParametro(float t) const { return ((a * t + b) * t + c) * t + d; }
  Punto2 TangenteEnParametro(float t) const { return (a * (3 * t) + b * 2) * t + c; }

  uint32_t Muestras() const { return muestras; }  // at least one
  float Paso() const { return 1.0f / static_cast<float>(muestras); }
  Punto2 PuntoEnIndice(uint32_t i) const { return PuntoEnParametro(static_cast<float>(i) * Paso()); }

  // A parameter beyond an end goes on along the next curve, or without one stays at that end.
  struct Lugar {
    float t = 0;
    bool enSiguiente = false, enTope = false;
  };
  Lugar PuntoEnParametroEncadenado(float t, const CurvaHermite* siguiente) const;
  // The place ahead of t at that distance as the crow flies; t itself when there is none.
  Lugar AvanzaDistancia(float t, float distancia, const CurvaHermite* siguiente = nullptr) const;

  // --- These look at the curve every paso of its parameter ---
  float Longitud(float paso) const;  // the largest float while it isn't defined
  struct Cercano {
    float t = 0;
    Punto2 punto;
    float distanciaCuadrada = 0;
  };
  Cercano ParametroMasCercano(Punto2 p, float paso) const;  // never the very end
  float DistanciaAPunto(Punto2 p, float paso) const;
  float ParametroADistancia(float distancia, float paso) const;  // from its start, as the crow flies

 private:
  Punto2 a, b, c, d;
  float densidad;
  uint32_t muestras = 1;
  bool definida = false;
  // The length measured last, and the paso that it was measured with.
  mutable float longitud = -1, pasoLongitud = 0;
};
