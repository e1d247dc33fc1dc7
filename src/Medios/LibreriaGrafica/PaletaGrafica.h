// The colours of 8-bit pictures, made ready as rows of 5-6-5 pixels: one row a shade or effect level.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "Medios/LibreriaGrafica/Pixel565.h"

class TransformacionColor;

// Makes a palette's rows when they are first drawn with. The base class shades: of 32 rows, row 16 has the
// plain colours, lower ones go toward black and higher ones toward white.
class FiltroPaleta {
 public:
  virtual ~FiltroPaleta() = default;
  virtual Rgb Transforma(unsigned fila, unsigned filas, Rgb color) const;

  // Rows made under another version are out of date.
  uint32_t Version() const { return version; }

  static const FiltroPaleta& Defecto();

 protected:
  void Cambia() { ++version; }

 private:
  uint32_t version = 1;
};

// Which bits of a 5-6-5 pixel the colours of a row may use. k555 keeps the lowest green bit clear, so that
// all channels have 32 steps and greys stay grey.
enum class FormatoPixel : uint16_t { k565 = 0xFFFF, k555 = 0xFFDF };

class PaletaGrafica {
 public:
  // Black colours, rows not made yet, the default filter. Without colours the palette is left empty: false.
  bool Reserva(unsigned numColores, unsigned numFilas);
  void PonNumFilas(unsigned n);                          // forgets all rows, unless n is their number already
  void PonFiltro(const FiltroPaleta* f) { filtro = f; }  // null: rows only change by the calls below

  bool Vacia() const { return colores.empty(); }
  unsigned NumColores() const { return static_cast<unsigned>(colores.size()); }
  unsigned NumFilas() const { return static_cast<unsigned>(sellos.size()); }
  std::span<Rgb> Colores() { return colores; }
  std::span<const Rgb> Colores() const { return colores; }

  // A row to draw with, made anew first when its filter has changed; the last row when there are fewer. Null
  // when there are none.
  const uint16_t* Fila(unsigned fila);

  // These set a row by hand; it keeps that until the filter changes. A negative count reaches to the last
  // colour.
  void PonEntrada(unsigned fila, unsigned columna, uint16_t pixel);
  void CalculaFilaRGB(unsigned fila, float fr, float fg, float fb, FormatoPixel formato = FormatoPixel::k565,
                      unsigned primero = 0, int cuenta = -1);
  void CalculaFilaTransformada(unsigned fila, float factor, const TransformacionColor& t,
                               FormatoPixel formato = FormatoPixel::k565, unsigned primero = 0,
                               int cuenta = -1);
  // parte of the fixed colour, the rest of each colour's own.
  void CalculaFilaMezcla(unsigned fila, Rgb fijo, float parte, FormatoPixel formato = FormatoPixel::k565,
                         unsigned primero = 0, int cuenta = -1);

 private:
  template <class F>
  void CalculaFila(unsigned fila, FormatoPixel formato, unsigned primero, int cuenta, F convierte);
  uint16_t* Pixeles(unsigned fila) { return tabla.data() + fila * Paso(); }
  size_t Paso() const { return colores.size() < 256 ? 256 : colores.size(); }
  void Sella(unsigned fila) { sellos[fila] = filtro ? filtro->Version() : 0; }

  std::vector<Rgb> colores;
  std::vector<uint16_t> tabla;   // rows of Paso() pixels
  std::vector<uint32_t> sellos;  // of each row, the filter version it was made under
  const FiltroPaleta* filtro = &FiltroPaleta::Defecto();
};
