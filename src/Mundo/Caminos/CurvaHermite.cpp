#include "Mundo/Caminos/CurvaHermite.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Mundo/Caminos/Medidas.h"

namespace {

// Finer steps would get lost in the rounding of a parameter near 1, which then never gets there.
float PasoUtil(float paso) { return paso >= 1e-6f ? paso : 1e-6f; }

}  // namespace

void CurvaHermite::Define(Punto2 inicio, Punto2 fin, Punto2 tangenteInicio, Punto2 tangenteFin) {
  a = inicio * 2 - fin * 2 + tangenteInicio + tangenteFin;
  b = fin * 3 - inicio * 3 - tangenteInicio * 2 - tangenteFin;
  c = tangenteInicio;
  d = inicio;
  muestras = static_cast<uint32_t>(std::max(1, mates::AEntero(Distancia(inicio, fin) * densidad)));
  definida = true;
  longitud = -1;
}

CurvaHermite::Lugar CurvaHermite::PuntoEnParametroEncadenado(float t, const CurvaHermite* siguiente) const {
  if (t >= 0 && t <= 1) return {.t = t};
  if (!siguiente) return {.t = t > 1 ? 1.0f : 0.0f, .enTope = true};
  const float exceso = t > 1 ? t - 1 : -t;
  return {.t = Longitud(2) * exceso / siguiente->Longitud(0.25f), .enSiguiente = true};
}

// Strides ahead until it has gone too far, then closes in by halves.
CurvaHermite::Lugar CurvaHermite::AvanzaDistancia(float t, float distancia,
                                                  const CurvaHermite* siguiente) const {
  constexpr int kIntentos = 4000;
  constexpr float kTolerancia = 0.01f;
  if (t < 0 || t > 1 || distancia < 0) return {.t = t};
  const Punto2 desde = PuntoEnParametro(t);
  const float buscada = distancia * distancia;
  float incremento = 0.1f, avance = 0.1f;
  bool pasado = false;
  for (int i = 0; i < kIntentos; ++i) {
    const Lugar lugar = PuntoEnParametroEncadenado(t + avance, siguiente);
    const float hallada =
        LongitudCuadrada((lugar.enSiguiente ? siguiente : this)->PuntoEnParametro(lugar.t) - desde);
    if (hallada <= buscada + kTolerancia && (hallada >= buscada - kTolerancia || lugar.enTope)) return lugar;
    const bool lejos = hallada > buscada;
    if (lejos || pasado) incremento /= 2;
    avance += lejos ? -incremento : incremento;
    pasado = lejos;
  }
  return {.t = t};
}

float CurvaHermite::Longitud(float paso) const {
  if (!definida) return FLT_MAX;
  paso = PasoUtil(paso);
  if (longitud >= 0 && pasoLongitud == paso) return longitud;
  Punto2 anterior = d;
  float suma = 0;
  for (float t = paso; t <= 1; t += paso) {
    const Punto2 punto = PuntoEnParametro(t);
    suma += Distancia(anterior, punto);
    anterior = punto;
  }
  pasoLongitud = paso;
  return longitud = suma + Distancia(anterior, PuntoEnParametro(1));
}

CurvaHermite::Cercano CurvaHermite::ParametroMasCercano(Punto2 p, float paso) const {
  Cercano mejor{0, d, FLT_MAX};
  for (float t = 0; t < 1; t += PasoUtil(paso)) {
    const Punto2 punto = PuntoEnParametro(t);
    if (const float cuadrada = LongitudCuadrada(punto - p); cuadrada < mejor.distanciaCuadrada)
      mejor = {t, punto, cuadrada};
  }
  return mejor;
}

float CurvaHermite::DistanciaAPunto(Punto2 p, float paso) const {
  return std::sqrt(ParametroMasCercano(p, paso).distanciaCuadrada);
}

float CurvaHermite::ParametroADistancia(float distancia, float paso) const {
  if (distancia <= 0) return 0;
  for (float t = PasoUtil(paso); t <= 1; t += PasoUtil(paso))
    if (Distancia(d, PuntoEnParametro(t)) >= distancia) return t;
  return 1;
}
