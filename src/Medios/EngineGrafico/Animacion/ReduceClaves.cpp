#include "Medios/EngineGrafico/Animacion/ReduceClaves.h"

#include <cmath>

#include "Base/utils/Matematica.h"

namespace {

// Keys are as exact as those of the newer files, which hold 16-bit numbers.
float Redondea(float v, float unidades) {
  return static_cast<float>(static_cast<int16_t>(mates::AEntero(v * unidades))) / unidades;
}
Vector3 Redondea(const Vector3& p) { return {Redondea(p.x, 256), Redondea(p.y, 256), Redondea(p.z, 256)}; }
Cuaternion Redondea(const Cuaternion& q) {
  return {Redondea(q.x, 32767), Redondea(q.y, 32767), Redondea(q.z, 32767), Redondea(q.w, 32767)};
}

bool Cerca(const Vector3& a, const Vector3& b) {
  const Vector3 d = a - b;
  return std::abs(d.x) < 0.0625f && std::abs(d.y) < 0.0625f && std::abs(d.z) < 0.0625f;
}

bool Cerca(const Cuaternion& a, const Cuaternion& b) {
  if (std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z) + std::abs(a.w - b.w) < 0.0007f)
    return true;
  // The scalar part of the turn from one to the other.
  const auto largo = [](const Cuaternion& q) {
    return std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  };
  return std::abs((b.Conjugado() * a).w) >= 0.99999f * largo(a) * largo(b);
}

template <class T>
std::vector<Clave<T>> Claves(std::span<const MuestraAnimacion> muestras, T MuestraAnimacion::*campo,
                             bool reduce) {
  std::vector<Clave<T>> claves;
  const auto anade = [&](size_t i) {
    claves.push_back({static_cast<float>(mates::AEntero(muestras[i].tiempo)), Redondea(muestras[i].*campo)});
  };
  // Whether all samples between two others lie where blending these puts them.
  const auto sobran = [&](size_t a, size_t b) {
    const T desde = Redondea(muestras[a].*campo), hasta = Redondea(muestras[b].*campo);
    for (size_t i = a + 1; i < b; ++i) {
      const float t = (muestras[i].tiempo - muestras[a].tiempo) / (muestras[b].tiempo - muestras[a].tiempo);
      if (!Cerca(Interpola(desde, hasta, t), muestras[i].*campo)) return false;
    }
    return true;
  };
  constexpr size_t kMasLejos = 256;  // keeps damaged files from taking for ever
  size_t ultima = 0;
  for (size_t i = 0; i < muestras.size(); ++i) {
    const bool extremo = i == 0 || i + 1 == muestras.size();
    if (!extremo && reduce && i + 1 - ultima < kMasLejos && sobran(ultima, i + 1)) continue;
    anade(i);
    ultima = i;
  }
  return claves;
}

}  // namespace

CanalAnimacion3d HazClaves(std::span<const MuestraAnimacion> muestras, bool reduce) {
  return {Claves(muestras, &MuestraAnimacion::posicion, reduce),
          Claves(muestras, &MuestraAnimacion::rotacion, reduce)};
}
