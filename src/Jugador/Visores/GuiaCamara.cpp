#include "Jugador/Visores/GuiaCamara.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"

namespace {

// The same turn, from -180 to 180.
float MedioGiro(float grados) { return grados > 180 ? grados - 360 : grados <= -180 ? grados + 360 : grados; }

// Slower and slower in the last stretch.
float Frena(float paso, float falta, float frenado) {
  return falta > frenado ? paso : paso * (falta / frenado * 0.9f + 0.1f);
}

void SerializaPasos(FlujoMemoria& flujo, int& pasos, int& previstos, bool& terminado) {
  flujo.Campos(pasos, previstos, terminado);
  if (pasos < 0 || pasos > 1 << 30 || previstos < 1) flujo.Falla("a camera's guide is damaged");
}

}  // namespace

void SuavizadorValor::Fija(float hasta, int enPasos) {
  objetivo = hasta;
  previstos = enPasos;
  pasos = 0;
  terminado = false;
}

float SuavizadorValor::Paso(float ahora) {
  const float d = enCirculo ? MedioGiro(objetivo - ahora) : objetivo - ahora, falta = std::abs(d);
  if (pasos++ == 0) {
    pasoMaximo = std::max(falta / static_cast<float>(previstos), pasoMinimo);
    aceleracion = std::max({std::abs(paso), std::abs(paso - pasoMaximo), pasoMaximo}) / 3;
    umbral = falta * 0.01f;
    frenado = falta / 6;
  }
  if (falta <= umbral) {
    terminado = true;
    return ahora;
  }
  const float mayor = Frena(pasoMaximo, falta, frenado);
  if (falta < mayor) return objetivo;
  paso = std::clamp(std::clamp(d, -mayor, mayor), paso - aceleracion, paso + aceleracion);
  return enCirculo ? MedioGiro(ahora + paso) : ahora + paso;
}

void SuavizadorValor::Serializa(FlujoMemoria& flujo) {
  SerializaPasos(flujo, pasos, previstos, terminado);
  flujo.Campos(objetivo, paso, pasoMaximo, aceleracion, umbral, frenado);
  if (!std::isfinite(objetivo + paso + pasoMaximo + aceleracion + umbral + frenado) || pasoMaximo < 0 ||
      aceleracion < 0)
    flujo.Falla("a camera's guide is damaged");
}

void SuavizadorPunto::Serializa(FlujoMemoria& flujo) {
  SerializaPasos(flujo, pasos, previstos, terminado);
  flujo.Campo(paso);
  if (!std::isfinite(paso.x + paso.y)) flujo.Falla("a camera's guide is damaged");
}

Punto2 SuavizadorPunto::Paso(Punto2 ahora, Punto2 objetivo) {
  constexpr float kCerca = 0.5f;
  const Punto2 d = objetivo - ahora;
  const float falta = Longitud(d);
  terminado = falta < kCerca;
  if (terminado) return objetivo;
  const float mayor = falta / static_cast<float>(std::max(previstos - pasos++, 1));
  const Punto2 cambio = d * (mayor / falta) - paso;
  const float brusco = Longitud(cambio), aceleracion = mayor / 3;
  paso = paso + (brusco > aceleracion ? cambio * (aceleracion / brusco) : cambio);
  return ahora + paso;
}

bool GuiaCamara::HaTerminado() const {
  return giro.HaTerminado() && inclinacion.HaTerminado() && zoom.HaTerminado() && centro.HaTerminado();
}

bool GuiaCamara::Actualiza(const ZonaGuiada& zona, const VistaGuiada& ahora) {
  const std::pair cual{zona.escenario, zona.zona};
  if (cual == zonaActual && !zona.sigueBicho) return !HaTerminado();
  zonaActual = cual;
  const VistaGuiada& quiere = zona.vista;
  const int pasos = std::clamp(static_cast<int>(MedioGiro(quiere.giro - ahora.giro) * 0.2f), 10, 30);
  giro.Fija(quiere.giro, pasos);
  inclinacion.Fija(quiere.inclinacion, pasos);
  zoom.Fija(quiere.zoom, pasos);
  centro.Fija(pasos);
  return true;
}

VistaGuiada GuiaCamara::Paso(const VistaGuiada& ahora) {
  return {giro.Paso(ahora.giro), inclinacion.Paso(ahora.inclinacion), zoom.Paso(ahora.zoom)};
}

void GuiaCamara::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(zonaActual.first, zonaActual.second);
  for (SuavizadorValor* const valor : {&giro, &inclinacion, &zoom}) valor->Serializa(flujo);
  centro.Serializa(flujo);
}
