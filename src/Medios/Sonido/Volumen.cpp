#include "Medios/Sonido/Volumen.h"

#include <algorithm>
#include <cmath>

#include "Base/Plataforma/Mezclador.h"

int VolumenADecibelios(float volumen) {
  if (!(volumen >= 0.01f)) return plataforma::kSilencio;
  return volumen >= 1 ? 0 : static_cast<int>(1000 * std::log2(volumen));
}

float DecibeliosAVolumen(int valor) {
  return std::exp2(static_cast<float>(std::clamp(valor, plataforma::kSilencio, 0)) / 1000);
}

int PanADecibelios(float pan) {
  if (std::isnan(pan)) return 0;
  const int otroLado = VolumenADecibelios(1 - std::abs(pan));
  return pan < 0 ? otroLado : -otroLado;
}
