// A textured surface that lies in a background picture, such as a stretch of water: for every picture row,
// which of its faces covers which columns, and how the texture runs there.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

struct PlanoFondo {
  // Texture position in texels, along a face's left edge.
  struct Vertice {
    float y = 0, u = 0, v = 0;
  };
  struct Cara {
    Vertice a, b;                    // where the edge begins, and where it bends
    bool doblada = false;            // it bends; else b counts for nothing
    float duFila = 0, dvFila = 0;    // from one row to the next, down to b
    float duFilaB = 0, dvFilaB = 0;  // from b on
    int32_t du = 0, dv = 0;          // from one column to the next, in 16.16

    Vertice En(int fila) const {
      const float y = static_cast<float>(fila);
      if (doblada && y >= b.y) return {y, b.u + (y - b.y) * duFilaB, b.v + (y - b.y) * dvFilaB};
      return {y, a.u + (y - a.y) * duFila, a.v + (y - a.y) * dvFila};
    }
  };
  // A face's columns in one row.
  struct Tramo {
    uint16_t cara;
    int16_t desde, fin;  // fin isn't one of them
  };

  const uint8_t* texeles = nullptr;   // 256 x 256, repeated in both directions
  const uint16_t* colores = nullptr;  // 256
  std::vector<Cara> caras;
  std::vector<Tramo> tramos;    // of all rows, each row's from left to right
  std::vector<uint32_t> filas;  // where each row's begin, and where the last row's end
  int primeraFila = 0;          // the picture row of the first

  std::span<const Tramo> Fila(int y) const {
    if (y < primeraFila) return {};
    const auto i = static_cast<size_t>(int64_t{y} - primeraFila);
    return i + 1 < filas.size() ? std::span(tramos).subspan(filas[i], filas[i + 1] - filas[i])
                                : std::span<const Tramo>();
  }
};
