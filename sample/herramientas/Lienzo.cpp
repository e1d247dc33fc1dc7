#include "Lienzo.h"

#include <algorithm>
#include <cmath>

static constexpr int kSubfilas = 4;

float Azar(int x, int y, uint32_t semilla) {
  uint32_t h =
      static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(y) * 0x85EBCA77u ^ semilla * 0xC2B2AE3Du;
  h = (h ^ h >> 15) * 0x2C1B3C6Du;
  h = (h ^ h >> 12) * 0x297A2D39u;
  return static_cast<float>((h ^ h >> 15) & 0xFFFF) / 65535;
}

float Grano(float x, float y, float tamano, uint32_t semilla) {
  x /= tamano;
  y /= tamano;
  // Painting a map spends much of its time here, and std::floor and std::lerp take long.
  const auto suelo = [](float v) {
    return static_cast<int>(v) - (v < static_cast<float>(static_cast<int>(v)));
  };
  const auto entre = [](float a, float b, float t) { return a + t * (b - a); };
  const int ix = suelo(x), iy = suelo(y);
  const auto suave = [](float t) { return t * t * (3 - 2 * t); };
  const float fx = suave(x - static_cast<float>(ix)), fy = suave(y - static_cast<float>(iy));
  const auto fila = [&](int j) { return entre(Azar(ix, j, semilla), Azar(ix + 1, j, semilla), fx); };
  return entre(fila(iy), fila(iy + 1), fy);
}

void Cobertura::Poligono(std::span<const Punto2> esquinas) {
  std::vector<float> cortes, fila(static_cast<size_t>(ancho));
  for (int y = 0; y < alto; ++y) {
    std::fill(fila.begin(), fila.end(), 0.0f);
    for (int s = 0; s < kSubfilas; ++s) {
      const float sy = static_cast<float>(y) + (static_cast<float>(s) + 0.5f) / kSubfilas;
      cortes.clear();
      for (size_t i = 0; i < esquinas.size(); ++i) {
        const Punto2 a = esquinas[i], b = esquinas[(i + 1) % esquinas.size()];
        if ((a.y <= sy) != (b.y <= sy)) cortes.push_back(a.x + (sy - a.y) * (b.x - a.x) / (b.y - a.y));
      }
      std::sort(cortes.begin(), cortes.end());
      for (size_t i = 0; i + 1 < cortes.size(); i += 2) {
        const float desde = std::max(cortes[i], 0.0f),
                    hasta = std::min(cortes[i + 1], static_cast<float>(ancho));
        for (int x = static_cast<int>(desde); static_cast<float>(x) < hasta; ++x) {
          const float izq = std::max(desde, static_cast<float>(x)),
                      der = std::min(hasta, static_cast<float>(x + 1));
          fila[static_cast<size_t>(x)] += (der - izq) / kSubfilas;
        }
      }
    }
    for (int x = 0; x < ancho; ++x) Mezcla(x, y, std::min(fila[static_cast<size_t>(x)], 1.0f));
  }
}

void Cobertura::Trazo(std::span<const Vector3> p) {
  for (size_t i = 0; i < p.size(); ++i) {
    const Vector3 a = p[i], b = p[std::min(i + 1, p.size() - 1)];
    const float r = std::max(a.z, b.z) + 1, dx = b.x - a.x, dy = b.y - a.y, largo2 = dx * dx + dy * dy;
    const auto limite = [](float v, int maximo) { return std::clamp(static_cast<int>(v), 0, maximo); };
    for (int y = limite(std::min(a.y, b.y) - r, alto); y < limite(std::max(a.y, b.y) + r + 1, alto); ++y)
      for (int x = limite(std::min(a.x, b.x) - r, ancho); x < limite(std::max(a.x, b.x) + r + 1, ancho);
           ++x) {
        const float px = static_cast<float>(x) + 0.5f - a.x, py = static_cast<float>(y) + 0.5f - a.y;
        const float t = largo2 > 0 ? std::clamp((px * dx + py * dy) / largo2, 0.0f, 1.0f) : 0;
        const float lejos = std::hypot(px - t * dx, py - t * dy) - std::lerp(a.z, b.z, t);
        Mezcla(x, y, std::clamp(0.5f - lejos, 0.0f, 1.0f));
      }
  }
}

void Cobertura::Foco(Punto2 centro, Punto2 radios) {
  for (int y = 0; y < alto; ++y)
    for (int x = 0; x < ancho; ++x) {
      const float dx = (static_cast<float>(x) + 0.5f - centro.x) / radios.x,
                  dy = (static_cast<float>(y) + 0.5f - centro.y) / radios.y;
      const float cerca = std::max(0.0f, 1 - dx * dx - dy * dy);
      Mezcla(x, y, cerca * cerca);
    }
}

// Three passes of a plain average come near to a bell curve.
void Cobertura::Suaviza(float radio) {
  const int r = std::max(1, static_cast<int>(std::lround(radio / 1.8f)));
  const auto pasa = [&](int largo, int lineas, int paso, int salto) {
    std::vector<float> linea(static_cast<size_t>(largo));
    for (int l = 0; l < lineas; ++l) {
      float* const p = partes.data() + static_cast<size_t>(l) * salto;
      for (int i = 0; i < largo; ++i) linea[static_cast<size_t>(i)] = p[static_cast<size_t>(i) * paso];
      const auto en = [&](int i) { return linea[static_cast<size_t>(std::clamp(i, 0, largo - 1))]; };
      double suma = 0;
      for (int i = -r; i <= r; ++i) suma += en(i);
      for (int i = 0; i < largo; ++i) {
        p[static_cast<size_t>(i) * paso] = static_cast<float>(suma / (2 * r + 1));
        suma += en(i + r + 1) - en(i - r);
      }
    }
  };
  for (int vez = 0; vez < 3; ++vez) {
    pasa(ancho, alto, 1, ancho);
    pasa(alto, ancho, ancho, 1);
  }
}
