#include "Jugador/Aplicacion/PruebaVelocidad.h"

#include "Base/Plataforma/Reloj.h"

namespace {

constexpr int kFrames = 500, kFramesDeArranque = 50;
constexpr int64_t kMs = plataforma::kFrecuencia / 1000;
constexpr int64_t kRapida = 39 * kMs, kMedia = 49 * kMs;

}  // namespace

int PruebaVelocidad::Anota(int64_t cuentas) {
  if (frames > kFramesDeArranque) suma += cuentas;
  if (++frames < kFrames) return 0;
  const int64_t media = suma / (kFrames - kFramesDeArranque);
  return media < kRapida ? 3 : media < kMedia ? 2 : 1;
}
