// Pictures with transparent parts: each row is a list of runs, and only their pixels are stored.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Medios/LibreriaGrafica/Grafico.h"

class LectorBytes;

// Through an edge, half of what lies under the picture shows.
enum class ClaseTramo : uint8_t { Transparente, Borde, Lleno };

// The columns desde to fin - 1 of a row.
struct TramoFila {
  uint32_t desde : 15;
  uint32_t esBorde : 1;
  uint32_t fin : 16;
  uint32_t pixel;  // where the first one is among the picture's pixels
};

// Pixel is a palette index or a colour.
template <class Pixel>
class GraficoTramos : public Grafico {
 public:
  // Made by the program: empty at first, then one row after the other from the top. Keeps its memory.
  void Empieza(int anchoPixeles);
  void AnadeFila(const Pixel* colores, const ClaseTramo* clases);

  bool EsTransparente(int x, int fila) const override;

  // From left to right. What lies between them is transparent.
  std::span<const TramoFila> Fila(int y) const { return {tramos.data() + filas[y], filas[y + 1] - filas[y]}; }
  const Pixel* Pixeles(const TramoFila& t) const { return pixeles.data() + t.pixel; }

 protected:
  // From a file: for each row a little-endian offset into the data, where its runs are, each a count byte
  // and, unless it is transparent, its pixels. The classes of runs take turns: transparent and full or,
  // conBordes, transparent, edge, full and edge. A row that leaves its data is transparent. False, and an
  // empty picture, when the size or the table is impossible.
  bool Descomprime(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
                   std::span<const uint8_t> datos, bool conBordes);

 private:
  bool DescomprimeFila(LectorBytes& lector, bool conBordes);

  std::vector<uint32_t> filas;  // where the runs of each row begin, and where the last row's end
  std::vector<TramoFila> tramos;
  std::vector<Pixel> pixeles;
};
