// A piece of the scenery's outline in a camera's picture: which pixels of a rectangle it hides.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Medios/LibreriaGrafica/MascaraGrafica.h"

class PiezaMascara {
 public:
  // Columns from the rectangle's left side on. Those between the runs of a row are visible.
  struct Tramo {
    uint16_t desde, fin;
    ByteMascara valor;
  };

  PiezaMascara() = default;  // hides nothing

  // From a file. A row that leaves its data is visible; none when the size or the table is impossible.
  // Runs: a table of row offsets, then count bytes that take turns: visible, edge, hidden, edge.
  static std::optional<PiezaMascara> DeTramos(const Rect& rect, std::span<const uint8_t> datos);
  // Groups of eight rows: a table of offsets, then each group as blocks of 8 x 8 pixels, or as hidden spans
  // that move from row to row.
  static std::optional<PiezaMascara> DeDelta(const Rect& rect, std::span<const uint8_t> datos);

  const Rect& Sitio() const { return rect; }  // in the picture
  std::span<const Tramo> Fila(int y) const {
    return std::span(tramos).subspan(filas[y], filas[y + 1] - filas[y]);
  }

  bool activa = true;  // the scenery can be changed by switching pieces

 private:
  // Takes the bytes of the next row.
  void AnadeFila(std::span<const uint8_t> bytes);

  Rect rect;
  std::vector<uint32_t> filas{0};  // where the runs of each row begin, and where the last row's end
  std::vector<Tramo> tramos;
};
