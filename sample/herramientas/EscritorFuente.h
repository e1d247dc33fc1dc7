// Glyphs as the font tools draw them, and their way into ".FNM" and ".FNC" files.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "Medios/LibreriaGrafica/Pixel565.h"

class ElementoNotacion;

// How much ink each pixel has, from 0 to 255. All glyphs of a font have the same height.
struct GlifoDibujado {
  GlifoDibujado() = default;
  GlifoDibujado(int w, int h) : ancho(w), alto(h), tinta(static_cast<size_t>(w) * h) {}
  uint8_t& En(int x, int y) { return tinta[static_cast<size_t>(y) * ancho + x]; }
  uint8_t Mira(int x, int y) const {  // none outside
    return x < 0 || y < 0 || x >= ancho || y >= alto ? 0 : tinta[static_cast<size_t>(y) * ancho + x];
  }
  // Adds another one's ink, moved by so much.
  void Pega(const GlifoDibujado& otro, int dx, int dy);

  int ancho = 0, alto = 0;
  std::vector<uint8_t> tinta;
};

// A letter in a source text: the character itself, or its code.
uint8_t CodigoLetra(const ElementoNotacion& nombre);

class FuenteDibujada {
 public:
  std::map<uint8_t, GlifoDibujado> glifos;

  // Adds the accented letters and writes the file, as a font's entry in a source text says: NOMBRE, LINEA
  // (height of a line), ESPACIADO (pixels between letters, else 1), AIRE (rows between a letter and its
  // accent, else 1) and COLORES (at the letters' top and bottom), which make it a font with colours.
  void Escribe(const ElementoNotacion& datos, const std::filesystem::path& carpeta);

 private:
  void Acentua(int aire);
  void PonMinusculasDeFuera();
  std::string FNM() const;
  std::string FNC(Rgb arriba, Rgb abajo) const;
  // imagen(glyph) gives what the file keeps of one, behind the data block's head.
  template <class F>
  std::string Fichero(const std::string& cabeza, const F& imagen) const;

  int espaciado = 1, altoLinea = 0;
};
