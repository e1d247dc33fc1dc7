#include "Cuerpo/Animadores/AnimadorSimple.h"

#include "Base/utils/FlujoMemoria.h"

void AnimadorSimple::PideAnimLibre(IdAnimacion id, float primerFrame, float v) {
  velocidad = v;
  PonAnimacion(id, {.ticks = 5}, primerFrame);
}

void AnimadorSimple::Actualiza() {
  if (animacionCambiada) return;
  Avanza(velocidad);
  AvanzaFundido();
}

void AnimadorSimple::Serializa(FlujoMemoria& flujo) {
  Animador::Serializa(flujo);
  flujo.Campo(velocidad);
}
