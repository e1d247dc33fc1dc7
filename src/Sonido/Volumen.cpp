#include "Sonido/Volumen.h"

#include <cmath>

#include "Plataforma/Mezclador.h"

int VolumenADecibelios(float volumen) {
  if (!(volumen >= 0.01f)) return plataforma::kSilencio;
  return volumen >= 1 ? 0 : static_cast<int>(1000 * std::log2(volumen));
}
