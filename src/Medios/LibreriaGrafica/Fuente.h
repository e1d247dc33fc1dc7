// A bitmap font: measures texts and draws characters.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "Base/utils/Tipos.h"

class AreaDibujo;

// Texts are single bytes in which a TAB and three digits set the colour and a line feed begins a new line.
class Fuente {
 public:
  // The name's ending chooses: ".FNM" glyphs in the text's colour, ".FNC" glyphs in colours of their own,
  // ".BFT" double-byte characters. Null for any other. A font whose file is missing or damaged has no glyphs.
  static std::unique_ptr<Fuente> Crea(std::string_view nombre);
  Fuente() = default;
  Fuente(const Fuente&) = delete;
  virtual ~Fuente() = default;

  // Takes the glyphs from a whole file; false leaves the font without any.
  virtual bool Lee(std::span<const uint8_t> bytes) = 0;

  struct Glifo {
    int ancho = 0, alto = 0;
    int arriba = 0;  // rows from its top down to the text's y
  };
  // What a character takes up; nothing for one without a glyph.
  virtual Glifo GetGlifo(unsigned codigo) const = 0;
  virtual void PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                             unsigned modo) const = 0;

  // The byte begins a character of two.
  virtual bool EsByteInicial(uint8_t /*c*/) const { return false; }

  int Espaciado() const { return espaciado; }  // pixels after every character
  int AltoLinea() const { return altoLinea; }
  int BaseComun() const { return baseComun; }  // Glifo::arriba where all glyphs share one, else kSinBase
  bool TieneMinusculas() const { return minusculas; }  // without them, texts are shown in upper case
  static constexpr int kSinBase = -100000;

  // For double-byte fonts, whose glyphs are drawn at half their size below a height of 32.
  void PonTamano(int alto) { altoLinea = baseComun = alto; }

  // Moves all glyphs up or down so that texts hang from their y, wherever the file has its line.
  virtual void CuelgaDeY() = 0;

  // Of the widest line, with the spacing after its last character.
  int AnchoTexto(std::string_view texto) const;
  int AltoTexto(std::string_view texto) const;                 // of the tallest character
  Rect MideTexto(int x, int y, std::string_view texto) const;  // what the text covers when drawn at x, y

 protected:
  // Sizes in a file beyond this are damage.
  static constexpr int kMaximo = 4096;

  int espaciado = 2, altoLinea = 32, baseComun = 32;
  bool minusculas = false;
};
