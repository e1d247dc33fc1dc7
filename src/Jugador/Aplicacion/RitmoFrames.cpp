#include "Jugador/Aplicacion/RitmoFrames.h"

#include <algorithm>

#include "Base/Plataforma/Reloj.h"

namespace {

constexpr int kFramesPorCalculo = 25;
constexpr float kPeriodoMinimo = 25.0f / 24;

float Media(float media, float nuevo) { return media == 0 ? nuevo : (media + nuevo) * 0.5f; }

}  // namespace

RitmoFrames::RitmoFrames(int maximoSinPintar)
    : periodoMinimo(std::max(kPeriodoMinimo, 1 + 1.0f / std::max(maximoSinPintar, 1))) {}

bool RitmoFrames::Empieza(float r, bool adaptable) {
  ritmo = r;
  empezado = plataforma::Cuenta();
  dibujo = 0;
  if (adaptable && !activo) {
    contadorSalto = 0;
    dibujosPorSegundo = periodo = umbralSalto = ritmo;
  }
  activo = adaptable;
  pintado = true;
  if (activo && periodo < ritmo && ++contadorSalto == static_cast<int>(umbralSalto)) {
    umbralSalto += periodo;
    pintado = false;
  }
  return pintado;
}

void RitmoFrames::AnotaDibujo(int64_t cuentas) { dibujo = cuentas; }

int64_t RitmoFrames::Acaba(bool espera) {
  constexpr float kMsPorCuenta = 1000.0f / plataforma::kFrecuencia;
  const int64_t ahora = plataforma::Cuenta();
  trabajo = ahora - empezado;
  if (pintado) {
    mediaDibujo = Media(mediaDibujo, static_cast<float>(dibujo) * kMsPorCuenta);
    mediaResto = Media(mediaResto, static_cast<float>(trabajo - dibujo) * kMsPorCuenta);
  }
  if (++contador25 % kFramesPorCalculo == 0) {
    if (activo) Recalcula();
    fps = static_cast<float>(kFramesPorCalculo * plataforma::kFrecuencia) /
          static_cast<float>(ahora - marcaFps + 1);
    marcaFps = ahora;
  }

  // The schedule is absolute, so that late awakenings don't add up. What a single long frame lost is not made
  // up for; while frames go undrawn it is, that is what they go undrawn for.
  const auto duracion = static_cast<int64_t>(plataforma::kFrecuencia / ritmo);
  siguiente += duracion;
  const int64_t margen = activo ? plataforma::kFrecuencia : duracion;
  if (!limitado || !espera || ahora - siguiente > margen) siguiente = ahora;
  return siguiente;
}

void RitmoFrames::Recalcula() {
  dibujosPorSegundo = (1000 - std::max(mediaResto, 1.0f) * ritmo) / std::max(mediaDibujo, 1.0f);
  const float faltan = ritmo - dibujosPorSegundo;
  periodo = faltan >= 1 ? std::max(ritmo / faltan, periodoMinimo) : ritmo;
  contadorSalto = 0;
  umbralSalto = periodo;
}
