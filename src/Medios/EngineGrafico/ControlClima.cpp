#include "Medios/EngineGrafico/ControlClima.h"

#include <array>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"

namespace {

constexpr int kTicksIntensidad = 600;  // from one point to the next

template <size_t n>
using Curva = std::array<float, n>;

constexpr Curva<40> kLluvia{0,    0.6f, 0.5f, 0.6f, 0.5f, 1,    1,    0.9f, 0.7f, 0.6f,
                            0.2f, 0.3f, 0.8f, 0.5f, 0.6f, 0.3f, 0.5f, 0.6f, 0.9f, 0.6f,
                            0.3f, 0.2f, 0.3f, 0.2f, 0.5f, 0.1f, 0.7f, 1,    1,    0.6f,
                            1,    0.5f, 0.2f, 0.4f, 0.3f, 0.7f, 0.6f, 0.4f, 0.5f, 0.6f};
constexpr Curva<80> kVientoLluvia{
    0.4f,  0.7f,  0.6f,  0.4f,  0.6f,  0.9f,  0.6f,  0.8f, 1,     1,     1,     1,     0.6f,  1,
    1,     1,     0.7f,  0.5f,  0.4f,  0.2f,  0.1f,  0.6f, 0.9f,  0.5f,  0.5f,  0.4f,  0.1f,  -0.2f,
    -0.3f, -0.5f, -0.9f, -0.5f, -0.5f, -0.5f, -0.8f, -1,   -0.6f, -0.5f, -0.8f, -0.4f, -0.3f, -0.9f,
    -0.5f, -0.7f, -0.8f, -0.4f, -0.5f, 0.8f,  0.5f,  0.3f, 0.4f,  0.7f,  0.2f,  0.5f,  0.5f,  0.7f,
    0.3f,  0.9f,  0.5f,  0.5f,  0.9f,  0.4f,  0.5f,  0.7f, 0.6f,  0.2f,  0.6f,  0.5f,  0.8f,  0.3f,
    0.9f,  0.5f,  0.6f,  0.2f,  0.1f,  0.5f,  0.4f,  0.7f, 0.8f,  0.5f};

// Snow has the rain's curves but for a few points.
template <size_t n>
constexpr Curva<n> Con(Curva<n> c, std::initializer_list<std::pair<size_t, float>> otros) {
  for (const auto& [i, valor] : otros) c[i] = valor;
  return c;
}
constexpr auto kNieve = Con(kLluvia, {{0, 0.6f}, {1, 0.4f}, {2, 0.6f}, {3, 0.5f}});
constexpr auto kVientoNieve = Con(kVientoLluvia, {{0, 0.3f}, {18, 0.3f}, {25, 0.2f}, {58, 0.3f}});

// From one point to the next in so many ticks; after the last one it goes on with the second.
template <size_t n>
float En(const Curva<n>& c, int ticks, int cadaPunto) {
  const auto paso = static_cast<size_t>(ticks / cadaPunto);
  const float de = c[paso == 0 ? 0 : 1 + (paso - 1) % (n - 1)], a = c[1 + paso % (n - 1)];
  const float parte = static_cast<float>(ticks % cadaPunto) / static_cast<float>(cadaPunto);
  return (1 - parte) * de + parte * a;
}

}  // namespace

ControlClima::ControlClima(TipoClima t, int primerTickLluvia)
    : tipo(t),
      principio(t == TipoClima::Nieve   ? 0
                : primerTickLluvia >= 0 ? primerTickLluvia
                                        : 5250) {}

bool ControlClima::SeVe() { return !configuracion || configuracion->efectosAtmosfericos; }

float ControlClima::Intensidad() const {
  return cuenta > principio
             ? En(tipo == TipoClima::Lluvia ? kLluvia : kNieve, cuenta - principio, kTicksIntensidad)
             : 0;
}

float ControlClima::Viento() const {
  return cuenta > principio
             ? En(tipo == TipoClima::Lluvia ? kVientoLluvia : kVientoNieve, cuenta - principio, 300)
             : 0;
}

std::optional<size_t> ControlClima::PuntoNuevo() const {
  if (cuenta <= principio || (cuenta - principio) % kTicksIntensidad != 0) return std::nullopt;
  return 1 + static_cast<size_t>((cuenta - principio) / kTicksIntensidad) % (kLluvia.size() - 1);
}

void ControlClima::Serializa(FlujoMemoria& flujo) { flujo.Campo(cuenta); }
