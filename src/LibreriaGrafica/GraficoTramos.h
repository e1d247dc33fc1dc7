// Pictures of run-length rows: the row formats, the walk over a row, and what such pictures have in common.
#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <vector>

#include "LibreriaGrafica/Grafico.h"

enum class ClaseTramo : uint8_t {
  Transparente,
  Borde,
  Lleno
};  // Borde: half of it is what lies under the picture

// A row is a sequence of runs, each one count byte and, unless it is transparent, that many pixels. The
// classes of runs follow each other in a fixed cycle that begins with a transparent one; a run of 0 passes a
// class over.
template <class P, bool conBordes>
struct FormatoTramos {
  using Pixel = P;  // a palette index or a colour
  static constexpr unsigned kCiclo = conBordes ? 4 : 2;
  static constexpr ClaseTramo Clase(unsigned turno) {
    if (turno == 0) return ClaseTramo::Transparente;
    return conBordes && turno != 2 ? ClaseTramo::Borde : ClaseTramo::Lleno;
  }
};
using Tramos8 = FormatoTramos<uint8_t, true>;
using Tramos16 = FormatoTramos<uint16_t, false>;
using Tramos16ConBordes = FormatoTramos<uint16_t, true>;

// Stands on one run after the other. Sigue reads a count byte, so it is not for the run in which the row
// ends.
template <class Formato>
class LectorTramos {
 public:
  explicit LectorTramos(const uint8_t* fila) : pixeles(fila + 1), fin(*fila) {}

  void Sigue() {
    if (turno != 0) pixeles += (fin - desde) * sizeof(typename Formato::Pixel);
    turno = (turno + 1) % Formato::kCiclo;
    desde = fin;
    fin += *pixeles++;
  }

  ClaseTramo Clase() const { return Formato::Clase(turno); }
  int Desde() const { return desde; }  // the run has the columns Desde to Fin - 1
  int Fin() const { return fin; }
  const uint8_t* Pixeles() const { return pixeles; }

 private:
  const uint8_t* pixeles;
  int desde = 0, fin;
  unsigned turno = 0;
};

template <class Formato>
class GraficoTramos : public Grafico {
 public:
  using Pixel = typename Formato::Pixel;

  // From a file: a little-endian offset into the runs for each row, then the runs. A row that leaves its data
  // is transparent. False, and an empty picture, when the size or the table is impossible.
  bool Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
             std::span<const uint8_t> tramos);

  // Made by the program: empty at first, then one row after the other from the top.
  void Empieza(int anchoPixeles);
  void AnadeFila(const Pixel* pixeles, const ClaseTramo* clases);

  bool EsTransparente(int x, int fila) const override;

  LectorTramos<Formato> AbreFila(int fila) const { return LectorTramos<Formato>(datos.data() + filas[fila]); }

  std::span<const uint32_t> TablaFilas() const { return filas; }
  std::span<const uint8_t> Datos() const { return datos; }

 private:
  std::vector<uint32_t> filas;  // where each row begins in datos
  std::vector<uint8_t> datos;
};
