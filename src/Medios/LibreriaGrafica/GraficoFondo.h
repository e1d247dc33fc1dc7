// Background pictures: a row shows pixels of the picture's own, surfaces that lie in it, or both.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Medios/LibreriaGrafica/Grafico.h"
#include "Medios/LibreriaGrafica/PlanoFondo.h"

class LectorBytes;

class GraficoFondo : public Grafico {
 public:
  struct Tramo {
    uint16_t desde, fin;
    uint8_t clase;
    uint32_t pixel;  // where its own pixels begin
  };

  std::span<const Tramo> Fila(int y) const { return {tramos.data() + filas[y], filas[y + 1] - filas[y]}; }
  const uint8_t* Pixeles(const Tramo& t) const { return pixeles.data() + t.pixel; }

  // What lies in the picture. Where surfaces overlap, the first one shows. Not owned.
  std::vector<const PlanoFondo*> planos;

 protected:
  // From a file: for each row a little-endian offset into the data, where its runs are: a class byte and a
  // count byte or, conPixeles, a class byte, a count of 16 bits and, unless the class has its high bit set, a
  // palette index for each pixel. A row that leaves its data is transparent. False, and an empty picture,
  // when the size or the table is impossible.
  bool Descomprime(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
                   std::span<const uint8_t> datos, bool conPixeles);

 private:
  bool DescomprimeFila(LectorBytes& lector, bool conPixeles);

  std::vector<uint32_t> filas;  // where the runs of each row begin, and where the last row's end
  std::vector<Tramo> tramos;
  std::vector<uint8_t> pixeles;
};
