#include "Medios/LibreriaGrafica/TransformacionColor.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

float CurvaColor::Evalua(float v) const {
  const float entero = std::floor(v);
  for (size_t i = 1; i < puntos.size(); ++i) {
    const Punto &a = puntos[i - 1], &b = puntos[i];
    if (b.x < entero) continue;
    // Two points above each other are a step.
    const float y = a.x == b.x ? b.y : a.y + (b.y - a.y) * (v - a.x) / (b.x - a.x);
    return std::clamp(y, 0.0f, 255.0f);
  }
  return std::clamp(v, 0.0f, 255.0f);
}

void TransformacionColor::Inicia(std::vector<CurvaColor> nuevas, Tipo t) {
  activa = true;
  tipo = t;
  curvas = std::move(nuevas);
}

void TransformacionColor::IniciaTinte(Rgb color, Tipo t) {
  Inicia({}, t);
  tinte = color;
}

Rgb TransformacionColor::Aplica(Rgb color, float factor) const {
  if (!activa) return color;
  std::array<float, 3> canal = {float(color.r), float(color.g), float(color.b)};
  const std::array<float, 3> tono = {float(tinte.r), float(tinte.g), float(tinte.b)};
  const float suma = canal[0] + canal[1] + canal[2];

  const auto aplicaCurvas = [&](float brillo) {
    for (const CurvaColor& curva : curvas)
      for (unsigned i = 0; i < 3; ++i)
        if (curva.canales >> i & 1) canal[i] = brillo * curva.Evalua(canal[i]);
  };
  switch (tipo) {
    case Tipo::Curvas: aplicaCurvas(factor); break;
    case Tipo::GrisYCurvas:
      canal.fill(suma * factor * 0.33333334f);
      aplicaCurvas(1);
      break;
    case Tipo::TinteABlanco: {
      const float g = suma * 0.0026143792f;  // 1 at half brightness
      for (unsigned i = 0; i < 3; ++i)
        canal[i] = factor * (g > 1 ? (g - 1) * 255 + (2 - g) * tono[i] : g * tono[i]);
      break;
    }
    case Tipo::Tinte:
      for (unsigned i = 0; i < 3; ++i) canal[i] = factor * suma * 0.0013071896f * tono[i];
      break;
  }
  const auto byte = [](float v) { return static_cast<uint8_t>(std::clamp(v, 0.0f, 255.0f)); };
  return {byte(canal[0]), byte(canal[1]), byte(canal[2])};
}
