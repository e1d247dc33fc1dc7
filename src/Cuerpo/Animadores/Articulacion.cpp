#include "Cuerpo/Animadores/Articulacion.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"

namespace {

constexpr float kUnGrado = static_cast<float>(mates::kPi / 180);

}  // namespace

void Articulacion::Lee(const ElementoNotacion& definicion, const std::string& nombre) {
  aceleracion = definicion.GetReal("ACEL_TORSION_" + nombre) * kUnGrado;
  maxima = definicion.GetReal("MAX_TORSION_" + nombre) * kUnGrado;
  giroDeMaxima = definicion.GetReal("MAX_VEL_ANG_TORSION_" + nombre) * kUnGrado;
}

void Articulacion::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(objetivo, actual, aceleracion, maxima, giroDeMaxima);
}

void Articulacion::Sigue(float giro) {
  objetivo = maxima * (giro == 0 ? giro : giro / std::max(std::abs(giro), giroDeMaxima));
}

void Articulacion::Avanza() {
  const float falta = objetivo - actual, tamano = std::abs(falta);
  actual += std::copysign(tamano > aceleracion ? aceleracion : std::min(tamano, kUnGrado), falta);
}
