#include "Medios/EngineGrafico/Efectos/EfectosParticulas.h"

namespace {

using Mezcla = PlantillaParticula::Mezcla;
constexpr int kUnaVez = ParametrosCanal::kUnaVez;
constexpr Rgb kNegro{};

// The rows below: position, velocity, radius, particles in all and a tick, pause, spread,
// {at birth, at death, life, acceleration, damping, blend}.
// clang-format off

ParametrosCanal Sangre(int n, const Vector3& p, const Vector3& v, EfectoSangre::Tipo tipo) {
  if (tipo == EfectoSangre::Tipo::Chorro)
    return {p, v, 3, n, n / 3 + 1, kUnaVez, {2, 2, 1},
            {{{120, 5, 0}, 1}, {{60, 2, 0}, 1}, 25, {0, 0, -0.1f}, {0.9f, 0.9f, 1}, Mezcla::Opaca}};
  return {p, v, 5, n, 2, kUnaVez, {1, 1, 1},
          {{{120, 4, 0}, 1.8f, 25}, {{80, 1, 0}, 6, 0}, 50, {0, 0, 0.12f}, {0.9f, 0.9f, 0.8f}, Mezcla::Alfa}};
}

ParametrosCanal Burbujas(int n, const Vector3& p, const Vector3& v, int pausa, bool superficie) {
  return {p, v, 0, n, 1, pausa, superficie ? Vector3{2, 2, 0} : Vector3{1, 1, 0.25f},
          {{{0, 128, 128}, 1}, {kNegro, 2.5f}, 50, {0, 0, superficie ? 0 : 0.1f}, {0.9f, 0.9f, 0.95f}}};
}

ParametrosCanal Chispas(int n, const Vector3& p, const Vector3& v) {
  const auto lado = static_cast<float>(n / 3);
  return {p, v, n / 4, 5 * n, 4, 0, {lado, lado, 0.5f},
          {{{224, 178, 128}, 1.6f}, {{48, 30, 8}, 1}, 5 * n / 4, {0, 0, -0.6f}, {0.98f, 0.98f, 0.95f}}};
}

ParametrosCanal Chapoteo(int n, const Vector3& p, const Vector3& v, EfectoChapoteo::Tipo tipo) {
  switch (tipo) {
    using enum EfectoChapoteo::Tipo;
    case Normal:
      return {p, v, 3, n, n / 3 + 1, kUnaVez, {5, 5, 1},
              {{{112, 112, 112}, 1.6f}, {kNegro, 1}, 15, {0, 0, -0.6f}, {0.98f, 0.98f, 0.95f}}};
    case Suave:
      return {p, v, 3, n, n / 3 + 1, kUnaVez, {4, 4, 1},
              {{{48, 48, 48}, 1.6f}, {kNegro, 1}, 15, {0, 0, -0.1f}, {0.98f, 0.98f, 0.95f}}};
    case Estela:
      return {p, {}, 3, 6 * n, 4, 1, {4, 4, 0},
              {{{48, 48, 48}, 2}, {kNegro, 1}, 6 * n / 4, {}, {0.98f, 0.98f, 0}}};
    case EstelaEmbarcacion:
      return {p, {}, 6, 4 * n, 6, 0, {1.6f, 1.6f, 0},
              {{{48, 54, 60}, 2.5f}, {kNegro, 1.5f}, 4 * n / 6, {}, {0.95f, 0.95f, 0}}};
    case Ducha:
      return {p, v, 2, 3 * n, 5, 0, {3, 3, 1},
              {{{48, 54, 54}, 1.5f}, {kNegro, 1}, 3 * n / 5, {0, 0, -0.3f}, {0.95f, 0.95f, 0.98f}}};
    case EstelaEmbarcacionGorda: break;
  }
  return {p, {}, 25, 4 * n, 15, 0, {1.6f, 1.6f, 0},
          {{{48, 54, 60}, 3}, {{24, 27, 30}, 3.5f}, 4 * n / 15, {}, {1, 1, 0}}};
}

ParametrosCanal Soplete(int n, const Vector3& p, const Vector3& v) {
  const float lado = 0.05f * static_cast<float>(n);
  return {p, v, n / 10, n, 2, 0, {lado, lado, 0.5f},
          {{{128, 112, 96}, 1.8f}, {{0, 0, 128}, 1.5f}, n / 2, {0, 0, 0.3f}, {0.98f, 0.98f, 1}}};
}

ParametrosCanal Humillo(int n, const Vector3& p, const Vector3& v) {
  return {p, v, 2, n, 2, 0, {0.4f, 0.4f, 0.4f},
          {{{60, 60, 60}, 1.2f}, {{4, 4, 4}, 2}, n / 2, {}, {0.94f, 0.94f, 1}}};
}

// clang-format on

}  // namespace

EfectoSangre::EfectoSangre(int n, const Vector3& p, const Vector3& v, Tipo tipo)
    : GEEfecto({Sangre(n, p, v, tipo)}, true) {}

EfectoBurbujas::EfectoBurbujas(int n, const Vector3& p, const Vector3& v, int pausa, bool superficie)
    : GEEfecto({Burbujas(n, p, v, pausa, superficie)}) {}

void EfectoBurbujas::PonColores(Rgb alNacer, Rgb alMorir) {
  PlantillaParticula& p = canales[0].parametros.plantilla;
  p.alNacer.color = alNacer;
  p.alMorir.color = alMorir;
}

EfectoChispas::EfectoChispas(int n, const Vector3& p, const Vector3& v) : GEEfecto({Chispas(n, p, v)}) {}

EfectoChapoteo::EfectoChapoteo(int n, const Vector3& p, const Vector3& v, Tipo tipo)
    : GEEfecto({Chapoteo(n, p, v, tipo)}, tipo == Tipo::Normal || tipo == Tipo::Suave) {}

EfectoSoplete::EfectoSoplete(int n, const Vector3& origen, const Vector3& vector)
    : GEEfecto(std::vector(3, Soplete(n, origen, vector))) {}

void EfectoSoplete::Actualiza() {
  const ParametrosCanal& boca = canales[0].parametros;
  for (size_t i = 1; i < canales.size(); ++i)
    canales[i].parametros.posicion = boca.posicion + boca.velocidad * (static_cast<float>(i) / 3);
  GEEfecto::Actualiza();
}

EfectoHumillo::EfectoHumillo(int n, const Vector3& p, const Vector3& v) : GEEfecto({Humillo(n, p, v)}) {}
