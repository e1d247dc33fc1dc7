// What hides pictures behind the scenery: tells, row by row, which of a picture's pixels may be drawn.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <tuple>

#include "Base/utils/Tipos.h"

// What a mask says of one pixel; any other byte counts as hidden.
enum ByteMascara : uint8_t { kVisible = 0, kBorde = 1, kOculto = 2 };

// Where a mask writes the bytes of a row.
using FilaDeMascara = std::array<uint8_t, 4096>;

class MascaraGrafica {
 public:
  enum class Clase { Otra, Piezas, Profundidad };

  virtual ~MascaraGrafica() = default;

  virtual void Vacia() { nivel = 0; }

  // Rows and columns are asked for relative to this rectangle of the background.
  virtual void Posiciona(const Rect& r) = 0;

  // Writes the bytes of pixels x to x + cuenta - 1 of a row. True when the whole row is hidden, whatever was
  // written. At a level above the mask's own, a pixel is 2^difference of the mask's. Ask Cabe first.
  virtual bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivel) = 0;
  // The same for a mask that is drawn at a scale of its own.
  virtual bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float escala) = 0;

  virtual bool TienePiezas() const { return true; }  // false: hides nothing, draw without it
  virtual float Zoom() const { return 1; }
  virtual Clase Tipo() const { return Clase::Otra; }
  virtual int DistanciaFila(int /*fila*/) const { return 0; }

  // A mask of what this one has over a rectangle, positioned there. Depth masks take a threshold; 0
  // keeps the one that they have.
  virtual std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect& r, int umbral) = 0;

  int Nivel() const { return nivel; }

  // Whether rows of so many pixels can be asked for at a level. Nothing wider is drawn through a mask.
  bool Cabe(int cuenta, int nivelPedido) const {
    return int64_t{cuenta} << std::clamp(nivelPedido - nivel, 0, 16) <
           int64_t{std::tuple_size_v<FilaDeMascara>};
  }

 protected:
  int nivel = 0;
};
