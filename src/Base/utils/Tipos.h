// Small value types shared by the whole program: points, angles, names of 32 characters, four-character ids.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <string_view>

struct Vector3 {
  float x = 0, y = 0, z = 0;
  bool operator==(const Vector3&) const = default;
};

struct Punto2 {
  float x = 0, y = 0;
  bool operator==(const Punto2&) const = default;
};

constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(Vector3 v, float e) { return {v.x * e, v.y * e, v.z * e}; }
constexpr float LongitudCuadrada(Vector3 v) { return v.x * v.x + v.y * v.y + v.z * v.z; }

constexpr Punto2 operator+(Punto2 a, Punto2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Punto2 operator-(Punto2 a, Punto2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Punto2 operator*(Punto2 v, float e) { return {v.x * e, v.y * e}; }
constexpr float LongitudCuadrada(Punto2 v) { return v.x * v.x + v.y * v.y; }

// Products of floats are exact in a double, so the sign of these is never wrong. ProductoCruz is positive
// when b points to the left of a.
constexpr double ProductoCruz(Punto2 a, Punto2 b) {
  return static_cast<double>(a.x) * b.y - static_cast<double>(a.y) * b.x;
}
constexpr double ProductoEscalar(Punto2 a, Punto2 b) {
  return static_cast<double>(a.x) * b.x + static_cast<double>(a.y) * b.y;
}
constexpr Punto2 EnPlanta(Vector3 v) { return {v.x, v.y}; }

struct PuntoEntero2 {
  int32_t x = 0, y = 0;
  bool operator==(const PuntoEntero2&) const = default;
};

// Half-open: covers x to x + ancho - 1 and y to y + alto - 1.
struct Rect {
  int32_t x = 0, y = 0, ancho = 0, alto = 0;
  constexpr bool Contiene(PuntoEntero2 p) const {
    const auto dentro = [](int64_t valor, int64_t desde, int64_t largo) {
      return valor >= desde && valor < desde + largo;
    };
    return dentro(p.x, x, ancho) && dentro(p.y, y, alto);
  }
  bool operator==(const Rect&) const = default;
};

constexpr bool SeSolapan(const Rect& a, const Rect& b) {
  const auto cruza = [](int64_t a0, int64_t an, int64_t b0, int64_t bn) {
    return a0 < b0 + bn && b0 < a0 + an;
  };
  return cruza(a.x, a.ancho, b.x, b.ancho) && cruza(a.y, a.alto, b.y, b.alto);
}

constexpr Rect Union(const Rect& a, const Rect& b) {
  const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.ancho, b.x + b.ancho) - x, std::max(a.y + a.alto, b.y + b.alto) - y};
}

// An angle of which 2^32 make a full turn: it wraps around by itself. Read a difference as int32_t.
using Angulo = uint32_t;

// Texts, sounds and noise kinds are named by four characters, the first in the high byte. An accented letter
// counts as a negative number and so fills the bytes before it.
constexpr uint32_t Id4(std::string_view t) {
  uint32_t id = 0;
  for (size_t i = 0; i < 4; ++i)
    id = id << 8 | static_cast<uint32_t>(static_cast<int8_t>(i < t.size() ? t[i] : 0));
  return id;
}

// ASCII letters only, whatever the locale: data names are single-byte texts.
constexpr char Mayuscula(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }

constexpr bool IgualSinCaja(std::string_view a, std::string_view b) {
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i)
    if (Mayuscula(a[i]) != Mayuscula(b[i])) return false;
  return true;
}

// A name field of 32 characters, always terminated: tokens, resource names, keys. Longer texts are cut at 31.
class Nombre32 {
 public:
  constexpr Nombre32() = default;
  constexpr Nombre32(std::string_view t) { *this = t; }
  constexpr Nombre32(const char* t) : Nombre32(std::string_view(t)) {}

  constexpr Nombre32& operator=(std::string_view t) {
    letras = {};
    for (size_t i = 0; i < t.size() && i < letras.size() - 1 && t[i]; ++i) letras[i] = t[i];
    return *this;
  }
  constexpr Nombre32& operator=(const char* t) { return *this = std::string_view(t); }

  constexpr std::string_view Vista() const { return std::string_view(letras.data()); }
  constexpr operator std::string_view() const { return Vista(); }
  constexpr const char* c_str() const { return letras.data(); }
  constexpr bool Vacio() const { return letras[0] == 0; }

  constexpr bool operator==(const Nombre32& otro) const { return letras == otro.letras; }
  constexpr bool operator==(std::string_view t) const { return Vista() == t; }
  constexpr bool operator==(const char* t) const { return Vista() == t; }

 private:
  std::array<char, 32> letras{};
};
