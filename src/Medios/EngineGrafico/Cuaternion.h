// Rotations of model parts: quaternions to blend and to combine, matrices to turn points.
#pragma once

#include <array>

#include "Base/utils/Tipos.h"

struct Cuaternion {
  float x = 0, y = 0, z = 0, w = 1;
  bool operator==(const Cuaternion&) const = default;

  static Cuaternion DeEje(const Vector3& eje, double radianes);  // around a unit vector
  Cuaternion Conjugado() const { return {-x, -y, -z, w}; }
};

// A part's rotation in the world is that of the part times that of its parent, in this order.
constexpr Cuaternion operator*(const Cuaternion& a, const Cuaternion& b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
          a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

// From a (t = 0) to b (t = 1) by the shorter way; near ones on a straight line.
Cuaternion Interpola(const Cuaternion& a, const Cuaternion& b, float t);

constexpr Vector3 Interpola(const Vector3& a, const Vector3& b, float t) {
  return {(1 - t) * a.x + t * b.x, (1 - t) * a.y + t * b.y, (1 - t) * a.z + t * b.z};
}

struct Matriz3 {
  std::array<Vector3, 3> filas{Vector3{1, 0, 0}, Vector3{0, 1, 0}, Vector3{0, 0, 1}};

  Matriz3() = default;
  constexpr Matriz3(const Vector3& a, const Vector3& b, const Vector3& c) : filas{a, b, c} {}
  explicit Matriz3(const Cuaternion& q);

  constexpr Vector3 operator*(const Vector3& v) const {
    const auto fila = [&v](const Vector3& f) { return f.x * v.x + f.y * v.y + f.z * v.z; };
    return {fila(filas[0]), fila(filas[1]), fila(filas[2])};
  }
  Matriz3 operator*(const Matriz3& m) const;
};
