#include "Medios/EngineGrafico/Cuaternion.h"

#include <cmath>

#include "Base/utils/Matematica.h"

Cuaternion Cuaternion::DeEje(const Vector3& eje, double radianes) {
  const float s = static_cast<float>(mates::Seno(radianes / 2)),
              c = static_cast<float>(mates::Coseno(radianes / 2));
  return {eje.x * s, eje.y * s, eje.z * s, c};
}

Cuaternion Interpola(const Cuaternion& a, const Cuaternion& b, float t) {
  const float producto = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w, c = std::abs(producto);
  float pa = 1 - t, pb = t;
  if (1 - c >= 0.05f) {
    const double seno = std::sqrt(1 - static_cast<double>(c) * c), angulo = mates::ArcoTangente2(seno, c);
    pa = static_cast<float>(mates::Seno(angulo * pa) / seno);
    pb = static_cast<float>(mates::Seno(angulo * pb) / seno);
  }
  if (producto < 0) pa = -pa;
  return {pa * a.x + pb * b.x, pa * a.y + pb * b.y, pa * a.z + pb * b.z, pa * a.w + pb * b.w};
}

Matriz3::Matriz3(const Cuaternion& q) {
  const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
  const float xw = q.x * q.w, yw = q.y * q.w, zw = q.z * q.w;
  filas = {Vector3{1 - 2 * (yy + zz), 2 * (xy + zw), 2 * (xz - yw)},
           Vector3{2 * (xy - zw), 1 - 2 * (xx + zz), 2 * (yz + xw)},
           Vector3{2 * (xz + yw), 2 * (yz - xw), 1 - 2 * (xx + yy)}};
}

Matriz3 Matriz3::operator*(const Matriz3& m) const {
  const auto fila = [&m](const Vector3& f) {
    return Vector3{f.x * m.filas[0].x + f.y * m.filas[1].x + f.z * m.filas[2].x,
                   f.x * m.filas[0].y + f.y * m.filas[1].y + f.z * m.filas[2].y,
                   f.x * m.filas[0].z + f.y * m.filas[1].z + f.z * m.filas[2].z};
  };
  return {fila(filas[0]), fila(filas[1]), fila(filas[2])};
}
