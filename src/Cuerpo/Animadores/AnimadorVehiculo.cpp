#include "Cuerpo/Animadores/AnimadorVehiculo.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/DefinicionAnimacion.h"

void AnimadorVehiculo::PideAnimLibre(IdAnimacion id, float primerFrame, float v) {
  if (id == kSinAnimacion) return;
  velocidad = v;
  libre = true;
  PonAnimacion(id, {}, primerFrame);
}

void AnimadorVehiculo::SetVelocidadAnimLibre(float v) { velocidad = std::max(v, 0.0f); }

void AnimadorVehiculo::QuitaAnimLibre() {
  libre = false;
  PonAnimacion(ANIM_QUIETO);
}

void AnimadorVehiculo::Actualiza() {
  constexpr float kCiclosPorUnidad = 0.02f;
  if (!std::exchange(arrancado, true)) QuitaAnimLibre();
  if (animacionCambiada) return;
  Avanza(libre ? velocidad : FramesAnimacion() * kCiclosPorUnidad * Longitud(EnPlanta(Recorrido())));
  AvanzaFundido();
  if (libre && ActualEs(DefinicionAnimacion::kPonerYOlvidar) && EstaTerminada()) QuitaAnimLibre();
}

void AnimadorVehiculo::Serializa(FlujoMemoria& flujo) {
  Animador::Serializa(flujo);
  flujo.Campos(arrancado, libre, velocidad);
}
