#include "Jugador/Visores/AnimacionesCamara.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

// --- Travelling ---

Travelling::Travelling(Bicho& b, bool siempre, float porTick, float mayor)
    : objetivo(&b), conBicho(true), sinFin(siempre), aceleracion(porTick), maxima(mayor) {}

Punto2 Travelling::Paso(Punto2 centro) {
  constexpr float kCerca = 3, kNada = 0.001f;
  Punto2 d = destino - centro;
  const float distancia = Longitud(d);
  llegado = true;
  if (distancia > kCerca) {
    velocidad = std::min(velocidad + aceleracion, maxima);
    if (distancia >= velocidad) {
      d = d * (velocidad / distancia);
      llegado = false;
    }
  }
  if (std::abs(d.x) < kNada) d.x = 0;
  if (std::abs(d.y) < kNada) d.y = 0;
  return d;
}

void Travelling::Espera() {
  espera = 10;
  velocidad = 0;
}

void Travelling::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(conBicho, sinFin);
  SerializaRef(flujo, objetivo);
  flujo.Campos(destino, espera, aceleracion, maxima, velocidad);
  for (const float f : {destino.x, destino.y, aceleracion, maxima, velocidad})
    if (!std::isfinite(f)) flujo.Falla("a travel leads nowhere");
}

// --- Zoom ---

float AnimacionZoom::Paso() {
  zoom = acerca ? zoom * factor : zoom / factor;
  terminada = pasos ? (*pasos)-- <= 0 : acerca ? zoom >= objetivo : zoom <= objetivo;
  return terminada ? objetivo : zoom;
}

float AnimacionZoom::PasoGrabado() {
  constexpr int kTicksEspera = 6;
  if (espera > 0) {
    terminada = --*espera == 0 && acerca;
    return acerca ? objetivo : zoom;
  }
  const float ahora = Paso();
  if (!espera && acerca == terminada) {
    espera = kTicksEspera;
    terminada = false;
  }
  return ahora;
}

// --- Angles ---

namespace {

// The last step before the end doesn't count as arrived: the next one finds nothing left to do.
Angulo Gira(Angulo ahora, Angulo destino, float velocidad, bool& hecho) {
  constexpr double kCerca = 3;
  const auto falta = static_cast<int32_t>(destino - ahora);
  const double grados = std::abs(falta / mates::kUnidadesPorGrado);
  hecho = grados <= kCerca;
  if (hecho || grados < velocidad) return destino;
  const Angulo paso = mates::DeGrados(velocidad);
  return falta >= 0 ? ahora + paso : ahora - paso;
}

}  // namespace

int GradosEnteros(Angulo a) { return static_cast<int>(std::lround(a / mates::kUnidadesPorGrado)) % 360; }

AngulosCamara SiguienteAngulo(std::span<const AngulosCamara> angulos, AngulosCamara ahora) {
  const auto lejos = [ahora](const AngulosCamara& a) {
    return std::abs(mates::ARadianes(a.giro - ahora.giro)) +
           std::abs(mates::ARadianes(a.inclinacion - ahora.inclinacion));
  };
  const auto i = static_cast<size_t>(std::ranges::min_element(angulos, {}, lejos) - angulos.begin());
  return angulos[angulos[i] == ahora ? (i + 1) % angulos.size() : i];
}

AngulosCamara AnguloVecino(std::span<const AngulosCamara> angulos, Angulo giro, int sentido) {
  const auto pasado = [giro](const AngulosCamara& a) { return GradosEnteros(giro - a.giro); };
  const auto anterior = std::ranges::min_element(angulos, {}, pasado);
  if (pasado(*anterior) != 0) return sentido < 0 ? *anterior : *std::ranges::max_element(angulos, {}, pasado);
  const auto n = std::ssize(angulos);
  return angulos[static_cast<size_t>((anterior - angulos.begin() + sentido + n) % n)];
}

AngulosCamara AnimacionAngulo::Paso(AngulosCamara ahora) {
  velocidad = std::min(velocidad + aceleracion, maxima);
  if (!giroHecho) ahora.giro = Gira(ahora.giro, destino.giro, velocidad, giroHecho);
  if (!inclinacionHecha)
    ahora.inclinacion = Gira(ahora.inclinacion, destino.inclinacion, velocidad, inclinacionHecha);
  return ahora;
}
